#include "sheets/Presentation.h"

#include "common/Program.h"
#include "objects/ObjectView.h"
#include "objects/buttons/SendVelk.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"

#include <gtest/gtest.h>

#include <QTest>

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

namespace {

/// Sheets with a button each, at the same place.
class PresentationAtWorkTest : public testing::Test
{
protected:
    PresentationAtWorkTest()
    {
        Program::mode().set(ProgramMode::Run);
        addSheet(u"Hall"_s);
        sheets.resize(300, 200);
        sheets.setProject(&project);
        sheets.show();
        QObject::connect(&sheets, &SheetWindows::objectPressed, [this] { ++pressed; });
        presentation.setDelay(10);
        presentation.start();
    }
    ~PresentationAtWorkTest() override { Program::mode().set(ProgramMode::Design); }

    void addSheet(const QString &name)
    {
        auto *const button = new SendVelk;
        button->setBounds(toTwips(QRect(0, 0, 100, 100)));
        project.addSheet(name)->add(button);
    }
    QString shown() const { return sheets.current()->Caption(); }
    void mouse(QEvent::Type type)
    {
        const QPoint at(50, 50);
        qt_handleMouseEvent(sheets.windowHandle(), at, sheets.mapToGlobal(at),
            type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton, Qt::LeftButton, type,
            {}, int(Clock::monotonic()));
        QCoreApplication::processEvents();
    }
    void click()
    {
        QCoreApplication::processEvents();
        mouse(QEvent::MouseButtonPress);
        mouse(QEvent::MouseButtonRelease);
    }

    ManualClock clock;
    Project project;
    SheetWindows sheets;
    Presentation presentation{sheets};
    int pressed = 0;
};

} // namespace

TEST_F(PresentationAtWorkTest, WhoeverPressesAtItsTurnMeansTheSheetBefore)
{
    addSheet(u"Kitchen"_s);
    clock.advance(10'100);
    ASSERT_EQ(shown(), u"Kitchen");
    click();
    clock.advance(350);
    click();
    EXPECT_EQ(pressed, 0) << "the second half of a double click neither";
    clock.advance(1000);
    click();
    EXPECT_EQ(pressed, 1);

    clock.advance(10'000);
    ASSERT_EQ(shown(), u"Hall");
    sheets.childAt(50, 50)->setFocus();
    QTest::keyClick(sheets.windowHandle(), Qt::Key_Space);
    EXPECT_EQ(pressed, 1);
    clock.advance(1000);
    QTest::keyClick(sheets.windowHandle(), Qt::Key_Space);
    EXPECT_EQ(pressed, 2);
}

TEST_F(PresentationAtWorkTest, ASingleSheetTakesEachPress)
{
    clock.advance(10'000);
    click();
    EXPECT_EQ(pressed, 1);
}

TEST_F(PresentationAtWorkTest, AHeldLampStaysInView)
{
    addSheet(u"Kitchen"_s);
    QCoreApplication::processEvents();
    clock.advance(5000);
    mouse(QEvent::MouseButtonPress);
    clock.advance(15'000);
    EXPECT_EQ(shown(), u"Hall");
    mouse(QEvent::MouseButtonRelease);
    clock.advance(9000);
    EXPECT_EQ(shown(), u"Hall");
    clock.advance(1000);
    EXPECT_EQ(shown(), u"Kitchen");
}
