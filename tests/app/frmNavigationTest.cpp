#include "../OwnHome.h"

#include "app/run/frmNavigation.h"

#include "app/MDIForm1.h"
#include "common/IniFile.h"
#include "project/Project.h"
#include "sheets/Presentation.h"
#include "sheets/SheetWindows.h"
#include "toolkit/MyButton.h"

#include <QScreen>
#include <QTest>

using namespace Qt::StringLiterals;

namespace {

class FloatingToolbar : public testing::Test
{
protected:
    FloatingToolbar()
    {
        auto project = std::make_unique<Project>();
        project->addSheet(u"Cellar"_s);
        project->addSheet(u"Hall"_s);
        project->settings()->enable_navigationtoolbar = true;
        window.setProject(std::move(project));
        window.show();
        toolbar.toggle();
    }

    MyButton *button(int i) { return toolbar.findChild<MyButton *>(u"Command1_%1"_s.arg(i)); }
    QString shown() { return window.sheetWindows().current()->Caption(); }

    ManualClock clock;
    OwnHome home;
    QTemporaryDir folder;
    MDIForm1 window{folder.path()};
    Presentation presentation{window.sheetWindows()};
    frmNavigation toolbar{window, presentation};
};

} // namespace

TEST_F(FloatingToolbar, StepsThroughTheSheetsAndPresentsThem)
{
    EXPECT_EQ(toolbar.size(), QSize(150, 40)) << "without the presentation";
    EXPECT_EQ(toolbar.y(), window.centralWidget()->mapToGlobal(QPoint()).y()) << "below the bell";
    QTest::mouseClick(button(2), Qt::LeftButton);
    EXPECT_EQ(shown(), u"Hall");
    QTest::mouseClick(button(2), Qt::LeftButton);
    EXPECT_EQ(shown(), u"Cellar");
    QTest::mouseClick(button(0), Qt::LeftButton);
    EXPECT_EQ(shown(), u"Hall");

    toolbar.toggle();
    EXPECT_FALSE(toolbar.isVisible());
    window.project()->settings()->enable_navigationtoolbar = false;
    window.project()->settings()->enable_presentationtoolbar = true;
    window.project()->settings()->enable_delaypresentation = 5;
    toolbar.toggle();
    EXPECT_EQ(toolbar.size(), QSize(50, 40));
    QTest::mouseClick(button(3), Qt::LeftButton);
    EXPECT_TRUE(presentation.isRunning());
    EXPECT_TRUE(button(3)->ToggleValue());
    window.sheetWindows().presentationRequested(false);
    EXPECT_FALSE(button(3)->ToggleValue());
}

TEST_F(FloatingToolbar, MovesWhileItIsHeldAndLiesAlongTheEdge)
{
    const QRect desktop = toolbar.screen()->virtualGeometry();
    const QPoint grip(10, 10);
    const auto moveBy = [&](const QPoint &way) {
        emit button(1)->moved(Qt::LeftButton, {}, grip + way);
    };
    QTest::mousePress(button(1), Qt::LeftButton, {}, grip);
    moveBy({9, 0});
    clock.advance(700);
    const QPoint before = toolbar.pos();
    moveBy({30, 0});
    EXPECT_EQ(toolbar.pos(), before) << "it went too far for a hold";
    QTest::mouseRelease(button(1), Qt::LeftButton, {}, grip);

    QTest::mousePress(button(2), Qt::LeftButton, {}, grip);
    clock.advance(700);
    moveBy({desktop.right() - toolbar.x(), 30});
    QTest::mouseRelease(button(2), Qt::LeftButton, {}, grip);
    EXPECT_EQ(shown(), u"Cellar") << "that was no click";
    EXPECT_EQ(toolbar.geometry(), QRect(desktop.right() - 49, before.y() + 30, 50, 120));

    toolbar.toggle();
    EXPECT_EQ(
        ReadIni(ProgramIniFile(), u"FloatToolbar"_s, u"LEFT"_s).toInt(), toTwips(toolbar.x()));
}
