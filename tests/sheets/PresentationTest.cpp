#include "sheets/Presentation.h"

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
