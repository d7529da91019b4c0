/*
 * Opens a console with two panes over a main window and checks where it stands, what of it can be
 * seen and reached, and when it refreshes. The fixture describes a skin for the three faces and
 * opens the console, so its tests begin with an open window. Buttons get mouse events and time
 * moves by a manual clock. The tests compare place() where the room taken by panes must not count,
 * and geometry() or the size where it must.
 */
#include "ConsolesTest.h"

#include "common/IniFile.h"
#include "connection/ClassQBL.h"
#include "consoles/ConsoleWindow.h"
#include "toolkit/MyButton.h"

#include <QScreen>
#include <QTest>

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;

namespace {

/// 200 by 100 pixels, with a pane that slides out to the right and one that comes and goes below.
class Console : public ConsoleWindow
{
public:
    // The list keeps the default slide button, pressed as 23 in the tests; the 0 at the end gives
    // the program pane none.
    explicit Console(QWidget *mainWindow)
        : ConsoleWindow(u"frmTest"_s, u"//synoptic/console/main"_s, u"frmTest_1"_s, mainWindow),
          list(*addPane(u"list"_s, u"//synoptic/console/list"_s, ConsolePane::Right)),
          program(*addPane(u"program"_s, u"//synoptic/console/program"_s, ConsolePane::Right, 0))
    {
    }

    ConsolePane &list;
    ConsolePane &program;
    std::vector<int> clicks;
    int refreshes = 0;
    int ticks = 0;

protected:
    void refresh() override { ++refreshes; }
    void tick() override { ++ticks; }
    void click(ConsoleFace &, int code, int) override { clicks.push_back(code); }
};

class ConsoleWindowTest : public ConsolesTest
{
protected:
    ConsoleWindowTest()
    {
        addPicture(u"main.gif"_s, {200, 100});
        addPicture(u"pane.gif"_s, {120, 80});
        const auto window = [](const QByteArray &name, const QByteArray &picture,
                                const QByteArray &position, const QByteArray &controls) {
            return "<" + name + "><BACKGROUND><PICTURE TYPE=\"5\">" + picture
                + "</PICTURE></BACKGROUND><POSITION>" + position + "</POSITION><OBJECT_LIST>"
                + controls + "</OBJECT_LIST></" + name + ">";
        };
        // The closed list lies at 100 and is 120 wide, so 20 pixels stick out beyond the 200 of
        // the main picture, and button 23 begins just there. Opened at 200 it reaches to 320. The
        // program pane begins at 100, right below the main picture, and ends at 180.
        describe("<console>"
            + window("main", "main.gif", {}, button(1, 170, 10) + button(45, 10, 10))
            + window("list", "pane.gif",
                R"(<LEFT_HIDDEN TYPE="6">100</LEFT_HIDDEN><TOP_HIDDEN TYPE="7">10</TOP_HIDDEN>
                <LEFT_EXPOSED TYPE="6">200</LEFT_EXPOSED><TOP_EXPOSED TYPE="7">10</TOP_EXPOSED>)",
                button(50, 10, 10) + button(23, 100, 30))
            + window("program", "pane.gif", R"(<TOP_EXPOSED TYPE="7">100</TOP_EXPOSED>)",
                button(0, 50, 5) + button(1, 5, 5) + button(57, 50, 5))
            + "</console>");
        mainWindow.setGeometry(100, 100, 500, 400);
        mainWindow.show();
        console.open();
    }

    void press(ConsoleFace &face, int code)
    {
        QTest::mouseClick(face.control<MyButton>(code), Qt::LeftButton);
    }

    /// By the mouse, until the window's corner would lie there.
    void drag(const QPoint &corner)
    {
        // The pointer ends at corner + grip on the screen, which puts the window's corner at the
        // wanted spot: for {100, 30} it goes to {150, 90}.
        const QPoint grip(50, 60);
        QTest::mousePress(&console, Qt::LeftButton, {}, grip);
        // The platform without a screen sends no moves of its own.
        QMouseEvent move(QEvent::MouseMove, grip, corner + grip, Qt::NoButton, Qt::LeftButton, {});
        QCoreApplication::sendEvent(&console, &move);
        QTest::mouseRelease(&console, Qt::LeftButton, {}, grip);
    }

    // Members end in reverse order: the console before the main window it was given, and the clock
    // after both.
    ManualClock clock;
    QWidget mainWindow;
    Console console{&mainWindow};
};

/// What is known of the console's place at the moment when it goes.
class StoredPlace : public QObject
{
public:
    explicit StoredPlace(QObject &console) { console.installEventFilter(this); }
    int whenHidden = 0;

protected:
    bool eventFilter(QObject *, QEvent *event) override
    {
        // A filter gets the event ahead of the console, so this reads what was stored before the
        // console could react to being hidden.
        if (event->type() == QEvent::Hide)
            whenHidden = ReadIni(ProjectIniFile(), u"frmTest_1"_s, u"LEFT"_s).toInt();
        return false;
    }
};

} // namespace

TEST_F(ConsoleWindowTest, TheMainWindowGetsTheKeyboardUnlessItIsMinimised)
{
    for (const bool isMinimised : {false, true}) {
        console.open();
        // Activation goes through the event loop, so it has to run after opening and again after
        // closing before the active window can be compared.
        QCoreApplication::processEvents();
        mainWindow.setWindowState(isMinimised ? Qt::WindowMinimized : Qt::WindowNoState);
        console.CloseMe();
        QCoreApplication::processEvents();
        EXPECT_EQ(mainWindow.isActiveWindow(), !isMinimised);
    }
}

TEST_F(ConsolesTest, AGridHasRowsBeforeItsSkinCountsThem)
{
    describe(R"(<list><OBJECT_LIST><OBJECT_1><ID_OBJECT>5</ID_OBJECT><PROPERTY_OBJECT_1>
        <GRID_PARAMETER><CELL ID_VALUE="41"><ROW1>7</ROW1><ROW2>7</ROW2></CELL></GRID_PARAMETER>
        </PROPERTY_OBJECT_1></OBJECT_1></OBJECT_LIST></list>)");
    ConsoleFace face(u"list"_s, u"//synoptic/list"_s, nullptr);
    face.LoadSkin();
    const auto *const grid = face.control<SkinnedGrid>(5);
    ASSERT_TRUE(grid);
    // The skin names row 7 but gives no number of rows. Without the 100 taken instead, the cell
    // would lie outside the grid.
    EXPECT_EQ(grid->Rows(), 100);
    EXPECT_EQ(grid->rowOf(41), 7);
}

TEST_F(ConsoleWindowTest, StandsStillWhileItsPanesComeAndGo)
{
    const QRect place = console.place();
    EXPECT_EQ(place.center(), mainWindow.geometry().center());
    EXPECT_EQ(console.width(), 220) << "the button of the list is seen";
    press(console.list, 23);
    EXPECT_TRUE(console.list.isExposed());
    EXPECT_EQ(console.size(), QSize(320, 100));
    console.program.show();
    EXPECT_EQ(console.height(), 180);
    EXPECT_EQ(console.place(), place);
    // It has no slide button, and many skins have decoration without a code.
    const auto *const day = console.program.control<MyButton>(57);
    // Button 0 lies at the same spot as 57, and its code equals the 0 that stands for no slide
    // button. Pressing it must neither slide the pane away nor cover 57, which the second round
    // finds out after the first press.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(console.childAt(day->mapTo(&console, day->rect().center())), day);
        press(console.program, 0);
    }
    EXPECT_TRUE(day->isVisible());
    press(console.program, 1);
    EXPECT_EQ(console.height(), 100);
    EXPECT_TRUE(console.isVisible()) << "only the pane was closed";
    press(console.face(), 45);
    // Buttons that slide or close a pane are reported to the console as well, in the order they
    // were pressed.
    EXPECT_THAT(console.clicks, ElementsAre(23, 0, 0, 1, 45));
}

/// Screen readers read whatever isn't hidden.
TEST_F(ConsoleWindowTest, OnlyTheHandleOfAClosedPaneIsThere)
{
    const auto seen = [&](int code) { return console.list.control<MyButton>(code)->isVisible(); };
    EXPECT_TRUE(seen(23));
    EXPECT_FALSE(seen(50));
    press(console.list, 23);
    EXPECT_TRUE(seen(50));
    // Qt passes the focus on to another widget when the one holding it is hidden, so the console
    // has to take it itself when the pane closes.
    console.list.control<MyButton>(50)->setFocus();
    console.list.setExposed(false);
    EXPECT_EQ(console.focusWidget(), &console) << "no other button is pressed by mistake";
    // Hidden while the pane is closed, the button must stay so when the pane opens: opening shows
    // again what closing hid, not what the console hid.
    console.list.setShown(50, false);
    press(console.list, 23);
    EXPECT_FALSE(seen(50)) << "the console has hidden it";
}

TEST_F(ConsoleWindowTest, StaysOnTheScreenAndComesBackToItsPlace)
{
    const QRect screen = console.screen()->geometry();
    // The corner would lie 50 pixels from the lower right end of the screen, too close for a
    // window 220 wide and 100 high, so it has to be held back.
    drag(screen.bottomRight() - QPoint(50, 50));
    EXPECT_TRUE(screen.contains(console.geometry()));
    const QRect place = console.place();
    press(console.list, 23);
    EXPECT_TRUE(screen.contains(console.geometry())) << "the list opens on the screen";
    console.program.show();
    EXPECT_TRUE(screen.contains(console.geometry()));
    console.program.hide();
    // The list is still open, so the console still stands aside to make room for it. Once the list
    // is closed too, it returns to where it was dragged.
    EXPECT_NE(console.place(), place);
    press(console.list, 23);
    EXPECT_EQ(console.place(), place);

    // Opened again so that the console is away from its place when it closes. The remembered place
    // must be stored, in twips, and not the one it was moved to; the next console starts from it
    // with its list closed.
    press(console.list, 23);
    const StoredPlace stored(console);
    console.CloseMe();
    EXPECT_EQ(stored.whenHidden, toTwips(place.left())) << "a slow disk is waited for before";
    Console next(&mainWindow);
    next.open();
    EXPECT_EQ(next.place(), place);
    EXPECT_FALSE(next.list.isExposed());
}

TEST_F(ConsoleWindowTest, BothEndsAreReachedWhereTheScreenIsTooLow)
{
    const QRect screen = console.screen()->geometry();
    const int beyond = 130;
    // The face is now 130 pixels higher than the screen, so the top of the window may lie between
    // -130 and 0. Dragging to -100 is allowed, -160 stops when the lower ends meet, and 30 stops
    // at 0.
    console.face().resize(200, screen.height() + beyond);
    console.open();
    EXPECT_EQ(console.y(), 0);
    drag({100, -beyond + 30});
    EXPECT_EQ(console.y(), -beyond + 30);
    drag({100, -beyond - 30});
    EXPECT_EQ(console.geometry().bottom(), screen.bottom());
    drag({100, 30});
    EXPECT_EQ(console.y(), 0);

    // The pane begins a whole screen below the window's top, so the window has to move up by at
    // least the 80 pixels of the pane to show it.
    console.program.setOffset({0, screen.height()});
    console.program.show();
    EXPECT_TRUE(screen.contains(console.program.geometry().translated(console.pos())));
    console.open();
    EXPECT_EQ(console.y(), 0) << "its title is seen again";
}

TEST_F(ConsoleWindowTest, IsUsedWithTheKeyboard)
{
    const auto focused = [&] {
        const auto *button = qobject_cast<const MyButton *>(console.focusWidget());
        return button ? button->code() : 0;
    };
    EXPECT_EQ(focused(), 0) << "Enter closes nothing by accident";
    std::vector<int> codes;
    // Three buttons can be reached. Four steps pass them whichever comes first, so the checks ask
    // which codes were met and not in what order.
    for (int i = 0; i < 4; ++i) {
        QTest::keyClick(console.focusWidget(), Qt::Key_Tab);
        codes.push_back(focused());
    }
    EXPECT_THAT(codes, testing::Not(testing::Contains(50))) << "it lies behind the console";
    EXPECT_THAT(codes, testing::IsSupersetOf({1, 45, 23}));

    const int opener = focused();
    // The program pane also has button 1, which closes it, and button 0; the focus must go to 57
    // instead.
    console.program.show();
    EXPECT_EQ(focused(), 57) << "goes on where something has opened";
    // Escape closes one thing at a time: first the pane, with the focus going back to the button
    // that had it before, then the console.
    QTest::keyClick(console.focusWidget(), Qt::Key_Escape);
    EXPECT_FALSE(console.program.isVisible());
    EXPECT_EQ(focused(), opener);
    EXPECT_TRUE(console.isVisible());
    QTest::keyClick(console.focusWidget(), Qt::Key_Escape);
    EXPECT_FALSE(console.isVisible());
}

TEST_F(ConsoleWindowTest, IsFreshWhileItIsSeen)
{
    console.refreshes = 0;
    // Three seconds bring three refreshes and three ticks, one of each a second.
    clock.advance(3000);
    EXPECT_EQ(console.refreshes, 3);
    EXPECT_EQ(console.ticks, 3);
    Connector qbl;
    for (int i = 0; i < 3; ++i)
        qbl->RX_VelkCmd("MON", "127.0.0.1", "20000", {}, "*1*1*11##", {});
    // The next regular refresh is due after a full second, so the fourth one seen after 200 ms
    // comes from the frames.
    clock.advance(200);
    EXPECT_EQ(console.refreshes, 4) << "once for frames that arrive together";
    console.close();
    // A closed console must not refresh, though the clock runs on for three more seconds.
    clock.advance(3000);
    EXPECT_EQ(console.refreshes, 4);
}
