#include "events/EventWindow.h"

#include "../MessageTest.h"
#include "EventTest.h"
#include "common/IniFile.h"
#include "events/EventTexts.h"
#include "events/EventView.h"
#include "events/frmChangeStato.h"

#include <QAbstractItemModelTester>
#include <QAccessible>
#include <QAction>
#include <QApplication>
#include <QClipboard>
#include <QHeaderView>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QScreen>
#include <QScrollBar>
#include <QSignalSpy>
#include <QTest>
#include <QTimer>
#include <QToolButton>

using ::testing::ElementsAre;

namespace {

/// The event window over fifty alarms. The time is turned by hand.
class EventWindowTest : public EventTest
{
protected:
    EventWindowTest()
    {
        for (int number = 1; number <= 50; ++number)
            database->insert(alarm(number, QString::number(number)));
        window.emplace(*database, folder.path(), nullptr);
        window->ShowDisplay(EventWindow::Alarms);
    }
    ~EventWindowTest() override { DialogAnswers::message = nullptr; }

    EventView &list(const QString &name) { return *window->findChild<EventView *>(name); }
    void choose(const QString &tool) { window->findChild<QAction *>(tool)->trigger(); }
    void pass()
    {
        QCoreApplication::processEvents();
        clock.advance(500);
        QCoreApplication::processEvents();
    }

    ManualClock clock;
    std::optional<EventWindow> window;
};

} // namespace

TEST_F(EventWindowTest, AlarmsComeAndGoWithoutAJump)
{
    EventView &alarms = list(u"grdAllarmi"_s);
    const QAbstractItemModelTester tester(&alarms.events());
    alarms.setCurrentIndex(alarms.events().index(30, 0));
    alarms.scrollTo(alarms.currentIndex(), QAbstractItemView::PositionAtTop);
    const qint64 current = alarms.events().id(alarms.currentIndex());
    const qint64 top = alarms.events().id(alarms.indexAt({5, 5}));
    for (const int over : {3, 10, 49})
        database->insert(endOf(over));
    database->insert(alarm(60, u"60"_s));
    pass();
    EXPECT_EQ(alarms.events().rowCount(), 48);
    EXPECT_EQ(alarms.events().id(alarms.currentIndex()), current);
    EXPECT_EQ(alarms.events().id(alarms.indexAt({5, 5})), top);
    EXPECT_TRUE(alarms.selectionModel()->isSelected(alarms.currentIndex()));
    window->ShowDisplay(EventWindow::Alarms);
    EXPECT_EQ(alarms.events().id(alarms.currentIndex()), current) << "when it is asked for again";
    EXPECT_EQ(alarms.events().id(alarms.indexAt({5, 5})), 51) << "the new one is in view";

    alarms.scrollToBottom();
    window->hide();
    database->insert(alarm(70, u"70"_s));
    window->ShowDisplay(EventWindow::Alarms);
    EXPECT_EQ(alarms.events().id(alarms.indexAt({5, 5})), 52);
    EXPECT_EQ(alarms.events().id(alarms.currentIndex()), 52);
    database->insert(endOf(70));
    pass();

    // A column's head dropped above the list, but not its border.
    QHeaderView &header = *alarms.header();
    const int origin = int(alarms.events().columns().indexOf(169));
    const auto lift = [&](int fromLeft) {
        const int x = header.sectionViewportPosition(origin) + fromLeft;
        QTest::mousePress(header.viewport(), Qt::LeftButton, {}, {x, 8});
        QTest::mouseMove(header.viewport(), {x - 150, 8});
        QTest::mouseRelease(header.viewport(), Qt::LeftButton, {}, {x - 150, -10});
    };
    const QList<int> columns = alarms.shownColumns();
    lift(header.sectionSize(origin) - 1);
    EXPECT_EQ(alarms.events().groupedBy(), 0);
    lift(20);
    EXPECT_EQ(alarms.events().groupedBy(), 169);
    EXPECT_EQ(alarms.shownColumns(), columns);
    EXPECT_EQ(alarms.events().sortedBy(), 156);
    EXPECT_EQ(alarms.events().rowCount(), 48);
    database->insert(endOf(1));
    database->insert(alarm(61, u"0"_s));
    database->insert(endOf(2));
    pass();
    EXPECT_EQ(alarms.events().rowCount(), 47);
    const QString second = alarms.events().index(1, 0).data().toString();
    EXPECT_EQ(second, EventText(169) + u": 4"_s) << "before 11";

    alarms.collapseAll();
    database->insert(alarm(62, u"11"_s));
    pass();
    const QModelIndex group = alarms.events().parent(alarms.events().find(54));
    EXPECT_EQ(group.data().toString(), EventText(169) + u": 11"_s);
    EXPECT_TRUE(alarms.isExpanded(group)) << "a new alarm is seen in a closed group";
    EXPECT_FALSE(alarms.isExpanded(alarms.events().index(1, 0)));
}

TEST_F(EventWindowTest, ComesIntoViewWhenItIsAskedForAgain)
{
    const QRect screen = window->screen()->geometry();
    window->resize(400, 300);
    window->move(screen.bottomRight() - QPoint(20, 20));
    window->ShowDisplay(EventWindow::Alarms);
    EXPECT_TRUE(screen.contains(window->frameGeometry()));
}

/// Else a cross or tools lie beyond the screen.
TEST_F(EventWindowTest, FitsOnAnUprightPanel)
{
    LoadLangLibrary(u"Dravolinex_0301"_s, u"GRK"_s); // Long words.
    window.emplace(*database, folder.path(), nullptr);
    window->ShowDisplay(EventWindow::Alarms);
    EXPECT_LT(window->minimumSizeHint().width(), 480);
    choose(u"colonne"_s);
    EXPECT_LT(window->findChild<QDialog *>(u"frmSelCols"_s)->minimumSizeHint().width(), 480);
    EXPECT_LT(frmChangeStato(*database, 1, nullptr).minimumSizeHint().width(), 480);
    LoadLangLibrary(u"Dravolinex_0301"_s, {});
}

TEST_F(EventWindowTest, AnAlarmIsTakenFromItsStartToItsEnd)
{
    QStringList told;
    DialogAnswers::message = [&](const QString &text, int, const QString &) {
        told.append(text);
        return AnswerYes;
    };
    choose(u"trattamento"_s);
    EventView &treatments = list(u"grdTratt"_s);
    const auto treat = [&](const QString &note = {}) {
        QTimer::singleShot(0, [&] {
            QWidget *dialog = QApplication::activeModalWidget();
            ASSERT_TRUE(dialog);
            EXPECT_FALSE(dialog->findChild<QPushButton *>(u"cmdOK"_s)->isEnabled())
                << "nothing to confirm yet";
            QTest::keyClicks(dialog->focusWidget(), note);
            // What was clicked has the focus. Enter confirms all the same.
            auto &change = *dialog->findChild<QPushButton *>(u"btnChangeStato"_s);
            change.setFocus();
            QTest::keyClick(&change, Qt::Key_Space);
            QTest::keyClick(dialog->focusWidget(), Qt::Key_Return);
            if (!dialog->isVisible())
                return;
            EXPECT_TRUE(change.isEnabled()) << "the alarm may end meanwhile";
            QTest::keyClick(dialog->focusWidget(), Qt::Key_Return);
        });
        treatments.setCurrentIndex(treatments.events().find(1));
        QTest::keyClick(&treatments, Qt::Key_Return);
        pass();
    };
    treat();
    EXPECT_EQ(states().left(3), u"2 1");
    treat(u"Waiting for a lamp"_s);
    EXPECT_THAT(told, ElementsAre(EventText(2012))) << "the alarm goes on";
    EXPECT_EQ(rows(u"SELECT ID_STATO_TRATTAMENTO, NOTA FROM TRATTAMENTO_EVENTI WHERE rowid=1"_s),
        u"2 Waiting for a lamp");
    const auto height = [&treatments](int alarm) {
        return treatments.visualRect(treatments.events().find(alarm)).height();
    };
    EXPECT_GT(height(1), height(2)) << "the note stands below the row";
    database->insert(endOf(1));
    treat(QString(900, u'x'));
    EXPECT_EQ(states().left(3), u"3 2");
    EXPECT_EQ(rows(u"SELECT LENGTH(NOTA) FROM TRATTAMENTO_EVENTI WHERE rowid=1"_s), u"800");
    EXPECT_EQ(treatments.events().rowCount(), 49);
}

/// Screen readers fall silent when what they read is laid out anew.
TEST_F(EventWindowTest, ARowThatStaysIsNotLaidOutAnew)
{
    struct CountingView : EventView
    {
        using EventView::EventView;
        void doItemsLayout() override
        {
            ++layouts;
            EventView::doItemsLayout();
        }
        int layouts = 0;
    };
    choose(u"trattamento"_s);
    EventView &treatments = list(u"grdTratt"_s);
    CountingView view(*database, treatments.events().list(), nullptr);
    view.load();
    view.refresh();
    view.layouts = 0;
    database->setState(1, InCharge, {});
    view.refresh();
    EXPECT_EQ(view.layouts, 0);
    database->setNote(1, u"Called the plumber"_s);
    view.refresh();
    EXPECT_EQ(view.layouts, 1) << "it is higher now";

    QTest::keyClick(&treatments, Qt::Key_Return);
    QWidget *const dialog = QApplication::activeModalWidget();
    ASSERT_TRUE(dialog);
    dialog->findChild<QPushButton *>(u"btnChangeStato"_s)->click();
    dialog->findChild<QPushButton *>(u"cmdOK"_s)->click();
    EXPECT_EQ(treatments.currentIndex().data(EventModel::State).toInt(), InCharge)
        << "before anybody reads it";
}

TEST_F(EventWindowTest, NoRowsComeWhileKeysWalkAListThatIsReadAloud)
{
    struct ReadWindow : EventWindow
    {
        using EventWindow::EventWindow;
        bool isReadAloud() const override { return true; }
    };
    ReadWindow read(*database, folder.path(), nullptr);
    read.ShowDisplay(EventWindow::Alarms);
    auto &heard = *read.findChild<EventView *>(u"grdAllarmi"_s);
    EventView &seen = list(u"grdAllarmi"_s);
    database->insert(alarm(60));
    for (EventView *view : {&heard, &seen})
        QTest::keyClick(view, Qt::Key_Down);
    pass();
    EXPECT_EQ(seen.events().rowCount(), 51);
    database->insert(alarm(61));
    pass();
    pass();
    EXPECT_EQ(heard.events().rowCount(), 50);
    pass();
    EXPECT_EQ(heard.events().rowCount(), 52);
}

TEST_F(EventWindowTest, AFullNoteCutsWhatIsNew)
{
    frmChangeStato dialog(*database, 1, nullptr);
    auto &note = *dialog.findChild<QPlainTextEdit *>(u"txtNota"_s);
    const QString old(790, u'x');
    note.setPlainText(old);
    QApplication::clipboard()->setText(u"Called the plumber"_s);
    note.paste();
    const QString full = "Called the"_L1 + old;
    EXPECT_EQ(note.toPlainText(), full);
    QTest::keyClicks(&note, "XY");
    note.undo();
    EXPECT_EQ(note.toPlainText(), full);
}

TEST_F(EventWindowTest, ResetsTheAlarmThatTheQuestionNames)
{
    EventView &alarms = list(u"grdAllarmi"_s);
    EXPECT_EQ(alarms.events().id(alarms.events().index(0, 0)), 50) << "the newest one first";
    EXPECT_TRUE(alarms.selectionModel()->isSelected(alarms.events().index(0, 0)));
    QStringList told;
    std::function<void()> meanwhile = [this] {
        database->insert(endOf(1));
        pass();
    };
    DialogAnswers::message = [&](const QString &text, int, const QString &) {
        told.append(text);
        std::exchange(meanwhile, [] {})();
        return AnswerYes;
    };
    alarms.setCurrentIndex(alarms.events().find(1));
    choose(u"forceresetallarm"_s);
    ASSERT_EQ(told.size(), 1);
    EXPECT_TRUE(told[0].contains(u", 1, Cellar, ON"_s)) << told[0].toStdString();
    EXPECT_EQ(countOpen(), 49) << "the one below it goes on";

    Database other(path);
    meanwhile = [&other] { other.run(u"BEGIN IMMEDIATE"_s); };
    alarms.setCurrentIndex(alarms.events().find(2));
    choose(u"forceresetallarm"_s);
    EXPECT_EQ(told.value(2), EventText(143));
    EXPECT_EQ(countOpen(), 49);
}

TEST_F(EventWindowTest, NeedsNoMouse)
{
    const auto title = [this](int text) { return window->windowTitle() == EventText(text); };
    const auto tool = [this](const QString &name) {
        const auto *const action = window->findChild<QAction *>(name);
        return qobject_cast<QToolButton *>(action->associatedObjects().last());
    };
    const QWidget *const stops[] = {window->findChild<QPushButton *>(u"cmdStop"_s),
        tool(u"eventi"_s), tool(u"eventigrp"_s), tool(u"allarmi"_s), tool(u"trattamento"_s)};
    for (const QWidget *stop : stops) {
        QTest::keyClick(window->focusWidget(), Qt::Key_Tab);
        EXPECT_EQ(window->focusWidget(), stop);
    }
    QTest::keyClick(window->focusWidget(), Qt::Key_Space);
    EXPECT_TRUE(title(list(u"grdTratt"_s).events().list().title));

    QAccessibleActionInterface &spoken =
        *QAccessible::queryAccessibleInterface(tool(u"allarmi"_s))->actionInterface();
    spoken.doAction(QAccessibleActionInterface::toggleAction());
    QCoreApplication::processEvents();
    EXPECT_TRUE(title(list(u"grdAllarmi"_s).events().list().title));
}

TEST_F(EventWindowTest, ALetterSearchesNoLongList)
{
    EventView &alarms = list(u"grdAllarmi"_s);
    const int device = int(alarms.events().columns().indexOf(169));
    const QModelIndex chosen = alarms.events().index(0, device);
    alarms.setCurrentIndex(chosen);
    QTest::keyClick(&alarms, Qt::Key_3);
    EXPECT_EQ(alarms.currentIndex(), chosen);
}

TEST_F(EventWindowTest, AClickOnAColumnSortsByIt)
{
    EventView &alarms = list(u"grdAllarmi"_s);
    alarms.setCurrentIndex(alarms.events().find(7));
    const int device = int(alarms.events().columns().indexOf(169));
    const QPoint head(alarms.header()->sectionViewportPosition(device) + 20, 8);
    const auto first = [&] {
        QTest::mouseClick(alarms.header()->viewport(), Qt::LeftButton, {}, head);
        return alarms.events().index(0, device).data().toString();
    };
    EXPECT_EQ(first(), u"1");
    EXPECT_EQ(first(), u"50") << "not 9";
    EXPECT_EQ(alarms.events().id(alarms.currentIndex()), 7) << "the chosen one stays chosen";
}

/// The list of events begins with the oldest.
TEST_F(EventWindowTest, SortingFollowsARowThatSomebodyLooksAt)
{
    choose(u"eventi"_s);
    EventView &events = list(u"grdEventi"_s);
    const int date = int(events.events().columns().indexOf(156));
    const auto sort = [&] {
        const QPoint head(events.header()->sectionViewportPosition(date) + 20, 8);
        QTest::mouseClick(events.header()->viewport(), Qt::LeftButton, {}, head);
    };
    const auto first = [&] { return events.events().id(events.indexAt({5, 5})); };
    sort();
    EXPECT_EQ(first(), 50) << "the newest";
    sort();
    EXPECT_EQ(first(), 1);
    events.verticalScrollBar()->setValue(events.verticalScrollBar()->maximum() / 2);
    sort();
    EXPECT_EQ(first(), 50) << "nobody looks at the row that was marked at the opening";

    events.setCurrentIndex(events.events().find(20));
    sort();
    EXPECT_EQ(events.events().id(events.currentIndex()), 20);
    EXPECT_TRUE(events.viewport()->rect().contains(events.visualRect(events.currentIndex())));
}

TEST_F(EventWindowTest, TheListOfEventsFollowsOnceASecond)
{
    choose(u"eventi"_s);
    EventView &events = list(u"grdEventi"_s);
    events.scrollTo(events.events().index(30, 0), QAbstractItemView::PositionAtTop);
    const qint64 top = events.events().id(events.indexAt({5, 5}));
    database->insert(alarm(60));
    pass();
    EXPECT_EQ(events.events().rowCount(), 50);
    pass();
    EXPECT_EQ(events.events().rowCount(), 51);
    EXPECT_EQ(events.events().id(events.indexAt({5, 5})), top);

    const QAbstractItemModelTester tester(&events.events());
    const QSignalSpy added(&events.events(), &QAbstractItemModel::rowsInserted);
    choose(u"allarmi"_s);
    for (const int number : {61, 62, 63})
        database->insert(alarm(number));
    choose(u"eventi"_s);
    EXPECT_EQ(events.events().id(events.indexAt({5, 5})), top) << "after a look at the alarms";
    EXPECT_EQ(events.events().rowCount(), 54);
    EXPECT_EQ(added.size(), 1) << "thousands, one by one, would keep the operator waiting";
}

TEST_F(EventWindowTest, EventsStandAsTheyWereWritten)
{
    clock.setDateTime(Clock::now().addSecs(-1800)); // Each autumn an hour comes twice.
    database->insert(endOf(50));
    choose(u"eventi"_s);
    const EventModel &events = list(u"grdEventi"_s).events();
    EXPECT_EQ(events.id(events.index(50, 0)), 51);
    choose(u"eventigrp"_s);
    const EventModel &alarms = list(u"grdEventiGRP"_s).events();
    EXPECT_EQ(alarms.id(alarms.index(1, 0, alarms.index(49, 0))), 51) << "the end comes last";

    database->insert(alarm(60));
    choose(u"allarmi"_s);
    const EventModel &open = list(u"grdAllarmi"_s).events();
    EXPECT_EQ(open.id(open.index(0, 0)), 51) << "the newest one first";
}

TEST_F(EventWindowTest, ANoteIsReadBelowItsRow)
{
    database->setNote(1, u"Called the plumber. "_s.repeated(40));
    database->setNote(2, u"Called the plumber. "_s.repeated(6));
    database->setNote(3, u"Called the plumber."_s);
    choose(u"trattamentotot"_s);
    EventView &treatments = list(u"grdTrattTot"_s);
    const auto lines = [&treatments](int alarm) {
        const auto height = [&treatments](int id) {
            return treatments.visualRect(treatments.events().find(id)).height();
        };
        return (height(alarm) - height(4)) / treatments.fontMetrics().lineSpacing();
    };
    EXPECT_THAT(QList({lines(1), lines(2), lines(3)}), ElementsAre(4, 1, 1));
    window->resize(window->minimumSizeHint().width(), 500);
    QCoreApplication::processEvents();
    EXPECT_THAT(QList({lines(1), lines(2), lines(3)}), ElementsAre(4, 3, 1));

    const auto screen = [this] {
        QCoreApplication::processEvents();
        return window->screen()->grabWindow(window->winId()).toImage();
    };
    treatments.horizontalScrollBar()->setValue(100);
    const QImage scrolled = screen();
    treatments.viewport()->update();
    EXPECT_TRUE(scrolled == screen()) << "it stays in its place when the columns move";
}

TEST_F(EventWindowTest, RestsAfterLongWork)
{
    const EventModel &alarms = list(u"grdAllarmi"_s).events();
    const auto work = QObject::connect(
        &alarms, &EventModel::rowsInserted, &alarms, [this] { clock.advance(400); });
    database->insert(alarm(60));
    window->refresh();
    QObject::disconnect(work);
    database->insert(alarm(61));
    for (int i = 0; i < 7; ++i)
        pass();
    EXPECT_EQ(alarms.rowCount(), 51);
    pass();
    EXPECT_EQ(alarms.rowCount(), 52);
}

TEST_F(EventWindowTest, ComesBackAsTheOperatorLeftIt)
{
    list(u"grdEventi"_s).showColumns({172, 177, 156});
    list(u"grdEventi"_s).groupBy(170);
    window->HideDisplay();
    // As earlier versions stored the columns that they gave.
    const QString alarmLayout = folder.filePath(u"RESgrdAllarmi.lyt"_s);
    WriteIni(alarmLayout, u"Layout"_s, u"Chosen"_s, {});
    WriteIni(alarmLayout, u"Layout"_s, u"Columns"_s,
        u"155:60 156:150 170:140 172:140 169:140 163:140 157:150"_s);
    window.emplace(*database, folder.path(), nullptr);
    EXPECT_EQ(list(u"grdEventi"_s).shownColumns(), QList<int>({172, 177, 156, 170, 169}))
        << "with the columns that must stay";
    EXPECT_EQ(list(u"grdEventi"_s).events().groupedBy(), 170);
    EXPECT_TRUE(list(u"grdAllarmi"_s).shownColumns().contains(168)) << "nobody had chosen columns";
    choose(u"eventi"_s);
    choose(u"eventigrp"_s);
    const EventModel &alarms = list(u"grdEventiGRP"_s).events();
    EXPECT_EQ(alarms.rowCount(), 50);
    database->insert(endOf(50));
    choose(u"eventigrp"_s);
    EXPECT_EQ(alarms.rowCount(alarms.index(0, 0)), 1);
    EXPECT_EQ(alarms.rowCount(alarms.index(49, 0)), 2) << "begin and end";
    list(u"grdEventiGRP"_s).refresh();
    EXPECT_EQ(alarms.rowCount(alarms.index(49, 0)), 2) << "also when it follows what is new";
}
