#include "sheets/Presentation.h"

#include "objects/ObjectView.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(PresentationTest, TheNextSheetWaitsForTheEndOfTheScreenSaver)
{
    ManualClock clock;
    Project project;
    for (const QString &name : {u"Hall"_s, u"Kitchen"_s, u"Garden"_s})
        project.addSheet(name);
    SheetWindows sheets;
    sheets.setProject(&project);
    Presentation presentation(sheets);
    const auto shown = [&] { return sheets.current()->Caption(); };
    presentation.setDelay(10);
    presentation.start();

    presentation.pause(true);
    clock.advance(35'000);
    EXPECT_EQ(shown(), u"Hall");
    presentation.pause(false);
    EXPECT_EQ(shown(), u"Kitchen");
    presentation.pause(true);
    clock.advance(3000);
    presentation.pause(false);
    EXPECT_EQ(shown(), u"Kitchen");
    clock.advance(7000);
    EXPECT_EQ(shown(), u"Garden");
}

TEST(PresentationTest, NoSheetChangesUnderAMouseThatHasJustReachedSomething)
{
    ManualClock clock;
    Project project;
    for (const QString &name : {u"Hall"_s, u"Kitchen"_s})
        project.addSheet(name);
    SheetWindows sheets;
    sheets.setProject(&project);
    Presentation presentation(sheets);
    presentation.setDelay(10);
    presentation.start();
    const auto hover = [&](int x) {
        QCursor::setPos(x, 300);
        emit sheets.objectHovered(nullptr, {});
    };
    clock.advance(9000);
    hover(300);
    clock.advance(9000);
    EXPECT_EQ(sheets.current()->Caption(), u"Hall");
    hover(302); // It only trembles, perhaps between two objects.
    clock.advance(1000);
    EXPECT_EQ(sheets.current()->Caption(), u"Kitchen");
}
