/*
 * Tests the consoles for burglar alarm, scenario modules, gateways and clocks against a simulated
 * gateway. A test adds devices to the gateway and matching objects to the project, calls begin(),
 * opens a console and then either presses its buttons or lets the gateway report frames. Results
 * are read from the frames heard, the texts and looks in the grids and the messages collected.
 * Time passes only as far as the test lets it, so delays and blinking can be counted exactly.
 */
#include "ConsoleAtWork.h"

#include "common/Language.h"
#include "consoles/alarm/AlarmRows.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/climate/CentraleT.h"
#include "objects/gateway/WSData.h"
#include "objects/household/CentraleAILNK.h"
#include "objects/household/ElettroDLNK.h"
#include "objects/household/VelkClock.h"
#include "objects/scenarios/ModScenari.h"

#include <QTableWidget>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Burglar alarm, scenario modules and clocks.
class HouseholdConsolesTest : public ConsoleAtWork
{
protected:
    // Frames caused by opening are taken away, so that a test hears only what it causes itself.
    void open(SheetObject &object)
    {
        consoles.open(&object);
        console = consoles.all().value(0);
        ASSERT_TRUE(console);
        clock.pass(1000);
        takeHeard();
    }
    // The pause gives the console time to take in the report before anything is checked.
    void report(const char *frame)
    {
        gateway.report(QString::fromLatin1(frame));
        clock.pass(300);
    }
    SkinnedGrid &grid(int code) const { return *console->face().control<SkinnedGrid>(code); }
    ConsolePane &pane() const { return *console->panes().first(); }
    /// An arrow works while it is held, so a click is too late for it.
    void step(int code, int times = 1)
    {
        // Sends the signals themselves, each press followed by its release, so every round makes
        // one step.
        for (int i = 0; i < times; ++i) {
            emit console->face().pressed(code, 0);
            emit console->face().released(code, 0);
        }
    }
};

/// The cells of a row with the numbers of their looks: "Ok:1".
QString shown(int row, const CentraleAILNK &unit)
{
    QStringList cells;
    // The digits of several looks are written together: "2:23" is the text 2 with the looks 2 and
    // 3.
    for (const AlarmRows::Cell &cell : AlarmRows::cells(row, unit)) {
        QString looks;
        for (const int look : cell.looks)
            looks += QString::number(look);
        cells.append(cell.text + u':' + looks);
    }
    return cells.join(u' ');
}

TEST_F(HouseholdConsolesTest, TheAlarmConsoleShowsWhatTheUnitReports)
{
    EXPECT_EQ(gateway.addDevice(u"alarm zones=2 armed=1"_s), QString());
    auto &unit = add<CentraleAILNK>();
    unit.Etichetta = u"Ground floor"_s;
    begin();
    open(unit);
    EXPECT_EQ(caption(101), u"Ground floor");
    // Nothing has been reported yet, so state and battery are unknown despite the gateway's armed
    // unit.
    EXPECT_EQ(shown(AlarmRows::State, unit), u"??:3");
    EXPECT_EQ(shown(AlarmRows::Battery, unit), u"??:3");
    EXPECT_TRUE(press(42));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#5##"_s));

    // The simulated unit has two zones, which look different from the six others. In an alarm of
    // zone 2 only its second look changes, from 4 to 3.
    const QString quiet = u"1:24 2:24 3:14 4:14 5:14 6:14 7:14 8:14"_s;
    const QString broken = u"1:24 2:23 3:14 4:14 5:14 6:14 7:14 8:14"_s;
    // The steps build on each other and can't be reordered. A second report of being armed leaves
    // the alarm of zone 2 alone, but the same frame after "Not inserted" clears it. Likewise the
    // technical alarm 9 is first raised and then withdrawn.
    const struct
    {
        const char *frame;
        int row;
        QString text;
        bool isAlarm;
    } steps[] = {
        {"*5*8*##", AlarmRows::State, u"Active Inserted:1"_s, false},
        {"*5*5*##", AlarmRows::Battery, u"Ok:1"_s, false},
        {"*5*7*##", AlarmRows::Zones, quiet, false},
        {"*5*7*##", AlarmRows::OtherZones, u"Keypad:2 Aux:2 Control unit:2"_s, false},
        {"*5*15*#2##", AlarmRows::Zones, broken, true},
        {"*5*8*##", AlarmRows::Zones, broken, true}, // It was armed all the time.
        {"*5*16*#0##", AlarmRows::OtherZones, u"Keypad:1 Aux:2 Control unit:2"_s, true},
        {"*5*9*##", AlarmRows::State, u"Active Not inserted:2"_s, true},
        {"*5*8*##", AlarmRows::Zones, quiet, false}, // Armed anew.
        {"*5*12*#9##", AlarmRows::Technical, u"1:2 2:2 3:2 4:2 5:2 6:2 7:2 8:2 9:1"_s, true},
        {"*5*13*#9##", AlarmRows::Technical, u"1:2 2:2 3:2 4:2 5:2 6:2 7:2 8:2 9:2"_s, false},
        {"*5*4*##", AlarmRows::Battery, u"Ko:2"_s, true},
        {"*5*0*##", AlarmRows::State, u"Not active:3"_s, false},
        {"*5*0*##", AlarmRows::OtherZones, u"Keypad:3 Aux:3 Control unit:3"_s, false},
    };
    const int alarm = grid(404).rowOf(AlarmRows::Alarm);
    for (const auto &[frame, row, text, isAlarm] : steps) {
        report(frame);
        EXPECT_EQ(shown(row, unit), text) << frame;
        // Compares the text before the first colon, which is the row's first cell.
        EXPECT_EQ(grid(404).text(grid(404).rowOf(row), 1), text.section(u':', 0, 0)) << frame;
        int seconds = 0;
        // Looks at the alarm row once a second for four seconds. A blinking row has text in two of
        // them, a quiet one in none; a hidden row counts as having no text.
        for (int i = 0; i < 4; ++i) {
            clock.pass(1000);
            seconds += !grid(404).table().isRowHidden(alarm) && !grid(404).text(alarm, 0).isEmpty();
        }
        EXPECT_EQ(seconds, isAlarm ? 2 : 0) << frame << ": it blinks";
    }
}

TEST_F(HouseholdConsolesTest, TheAlarmConsoleAsksWithoutForgettingAnAlarm)
{
    EXPECT_EQ(gateway.addDevice(u"alarm zones=2 armed=1"_s), QString());
    auto &unit = add<CentraleAILNK>();
    begin();
    open(unit);
    press(42);
    report("*5*15*#2##");
    // Asking for the state again must not end the alarm reported just before.
    press(42);
    EXPECT_TRUE(unit.IsAllarmed());
    EXPECT_TRUE(AlarmRows::isAlarmed(unit));
    // Losing the gateway makes the state unknown again, yet the alarm stays.
    gateway.close();
    clock.pass(1000);
    EXPECT_EQ(shown(AlarmRows::State, unit), u"??:3");
    EXPECT_TRUE(AlarmRows::isAlarmed(unit)) << "nobody knows that it is over";

    QStringList commands;
    QObject::connect(&consoles, &RunConsoles::commandRequested,
        [&](const QString &key) { commands.append(key); });
    // Row 0 isn't the alarm row and must request nothing, so exactly one command is expected from
    // the two clicks.
    emit console->face().cellClicked(404, 0, 1);
    emit console->face().cellClicked(404, grid(404).rowOf(AlarmRows::Alarm), 1);
    EXPECT_THAT(commands, ElementsAre(u"btAllarme"_s));
    clickCell(pane(), 403, 0);
    EXPECT_FALSE(unit.Disabled);
    // The last argument picks the column with the tick. The click before, without it, leaves the
    // unit as it is.
    clickCell(pane(), 403, 0, 1);
    EXPECT_TRUE(unit.Disabled) << "its tick is off";
}

TEST_F(HouseholdConsolesTest, EveryButtonOfTheScenarioConsoleReachesTheModule)
{
    EXPECT_EQ(gateway.addDevice(u"scenariomodule 19"_s), QString());
    auto &module = add<ModScenari>();
    // The digits 1 and 9 form the address 19 of the module that the gateway was given.
    module.setProperty("Configuratore_A", 1);
    module.setProperty("Configuratore_PL", 9);
    begin();
    open(module);
    EXPECT_EQ(grid(420).text(15, 0), u"Scenario 16");
    EXPECT_TRUE(press(42));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#0*19##"_s));
    // The module reports a lesson for scenario 1 that this console hasn't started. Ending it must
    // name that scenario and not the selected row.
    report("*0*40#1*19##");
    EXPECT_TRUE(press(201));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*0*41#1*19##"_s)) << "somebody else began it";

    // Rows count from 0, so this is scenario 5, the number in the frames below.
    grid(420).setCurrentRow(4);
    // Each step starts from the state the one before has left. During a lesson, after 200, only
    // 201 and 204 can be used. Button 204 locks the module at first, which leaves 204, 205 and 1,
    // and unlocks it the second time.
    const struct
    {
        int button;
        const char *frame;
        QString usable; ///< Afterwards.
    } steps[] = {
        {205, "*0*5*19##", u"200 202 203 204 205 1"_s},
        {202, "*0*42#5*19##", u"200 202 203 204 205 1"_s},
        {203, "*0*42*19##", u"200 202 203 204 205 1"_s},
        {200, "*0*40#5*19##", u"201 204"_s},
        {201, "*0*41#5*19##", u"200 202 203 204 205 1"_s},
        {204, "*0*43*19##", u"204 205 1"_s},
        {204, "*0*44*19##", u"200 202 203 204 205 1"_s},
    };
    for (const auto &[button, frame, usable] : steps) {
        EXPECT_TRUE(press(button)) << button;
        EXPECT_THAT(takeHeard(), ElementsAre(QString::fromLatin1(frame)));
        QStringList usableNow;
        for (const int code : {200, 201, 202, 203, 204, 205, 1}) {
            if (console->face().control<MyButton>(code)->isEnabled())
                usableNow.append(QString::number(code));
        }
        EXPECT_EQ(usableNow.join(u' '), usable) << button;
        // The button has to stay down exactly while the module is locked.
        EXPECT_EQ(console->face().control<MyButton>(204)->ToggleValue(), module.MSLock);
        const bool learns = button == 200;
        EXPECT_EQ(console->face().control<SkinnedControl>(206)->isVisible(), learns);
        // Closing is refused while the module learns, so the console is still visible after step
        // 200 only. Otherwise it is opened again for the next step.
        console->CloseMe();
        EXPECT_EQ(console->isVisible(), learns) << "nobody else could end it";
        console->open();
    }
    // Deleting one scenario and deleting all are the only steps that ask first.
    EXPECT_THAT(
        messages, ElementsAre(u"Delete\nScenario 5\nContinue?"_s, u"Reset all\nContinue?"_s));
    answer = AnswerNo;
    // Both buttons still accept the press, but after a No nothing may be sent.
    EXPECT_TRUE(press(202) && press(203));
    EXPECT_THAT(takeHeard(), IsEmpty());
}

TEST_F(HouseholdConsolesTest, AModuleLearnsWhatIsOperatedOnTheSheetAndRunsIt)
{
    for (const QString &device : {u"scenariomodule 19"_s, u"light 12"_s})
        EXPECT_EQ(gateway.addDevice(device), QString());
    auto &module = add<ModScenari>();
    auto &lamp = add<AttLuciQBL30>();
    for (const auto &[object, point] :
        {std::pair<SheetObject *, int>(&module, 9), std::pair<SheetObject *, int>(&lamp, 2)}) {
        // The module gets the address 19 and the lamp 12, as in the gateway's device lines.
        object->setProperty("Configuratore_A", 1);
        object->setProperty("Configuratore_PL", point);
    }
    begin();
    open(module);
    press(42);
    // Operates the lamp on the sheet and waits long enough for a slow gateway to answer too.
    const auto clickLamp = [&] {
        lamp.press({});
        lamp.release({});
        clock.pass(5000);
        return lamp.Status();
    };
    // The lamp is switched on during the lesson and off after it, so when it is on again after
    // button 205, the scenario has done it. The last click turns it off, so the second round
    // starts like the first.
    for (const Behaviour behaviour : {Behaviour::Normal, Behaviour::Slow}) {
        gateway.behaviour = behaviour;
        grid(420).setCurrentRow(4);
        EXPECT_TRUE(press(200));
        grid(420).setCurrentRow(7); // A slow module hasn't begun yet.
        EXPECT_EQ(clickLamp(), AttLuciQBL30::On);
        takeHeard();
        EXPECT_TRUE(press(201));
        // The lesson ends for scenario 5, with which it began, although another row was chosen
        // meanwhile.
        EXPECT_THAT(takeHeard(), ElementsAre(u"*0*41#5*19##"_s));
        clock.pass(5000);
        EXPECT_EQ(clickLamp(), AttLuciQBL30::Off);
        EXPECT_TRUE(press(205));
        clock.pass(5000);
        EXPECT_EQ(lamp.Status(), AttLuciQBL30::On);
        EXPECT_EQ(clickLamp(), AttLuciQBL30::Off);
    }

    gateway.behaviour = Behaviour::Normal;
    // A lesson that is over at once, with nothing operated in it. The next one begins with a slow
    // module, and the lamp is clicked after only half a second.
    EXPECT_TRUE(press(200) && press(201));
    clock.pass(9000);
    gateway.behaviour = Behaviour::Slow;
    EXPECT_TRUE(press(200));
    clock.pass(500);
    EXPECT_EQ(clickLamp(), AttLuciQBL30::On);
    EXPECT_TRUE(press(201));
    clock.pass(5000);
    EXPECT_EQ(clickLamp(), AttLuciQBL30::Off);
    EXPECT_TRUE(press(205));
    clock.pass(5000);
    EXPECT_EQ(lamp.Status(), AttLuciQBL30::On) << "taught soon after another lesson";
}

TEST_F(HouseholdConsolesTest, TheModuleThatWasClickedIsShownOnce)
{
    const auto addModule = [this](int level, int interface, const QString &name) -> ModScenari & {
        auto &module = add<ModScenari>();
        const std::pair<const char *, QVariant> values[] = {{"Configuratore_A", 1},
            {"Configuratore_PL", 9}, {"LivelloQBL", level}, {"AddInterFaceQBL", interface},
            {"Etichetta", name}};
        for (const auto &[property, value] : values)
            module.setProperty(property, value);
        return module;
    };
    // All three share the address 19. The first differs by level and interface, while the other
    // two are alike in everything.
    addModule(4, 2, u"Behind an interface"_s);
    addModule(3, 0, u"Hall"_s);
    ModScenari &copy = addModule(3, 0, u"Hall"_s);
    begin();
    open(copy);
    EXPECT_EQ(caption(101), u"Hall");
    const auto &list = *pane().control<SkinnedGrid>(421);
    // The two equal modules share one row, so three objects give two rows, and opening the second
    // of them must select that row.
    EXPECT_EQ(list.Rows(), 2);
    EXPECT_EQ(list.text(list.currentRow(), 0), u"Hall");
}

/// Nobody has named their devices.
TEST_F(HouseholdConsolesTest, TitlesTellTwoGatewaysApart)
{
    const QString elsewhere = u"127.0.0.9"_s;
    QList<std::pair<DeviceObject *, DeviceObject *>> pairs;
    // Each pair is one object at the own gateway and one of the same type elsewhere, both unnamed.
    const auto addPair = [&](DeviceObject &own, DeviceObject &other) {
        other.setServerIp(elsewhere);
        pairs.emplaceBack(&own, &other);
    };
    addPair(add<WSData>(), add<WSData>());
    addPair(add<CentraleT>(), add<CentraleT>());
    addPair(add<ModScenari>(), add<ModScenari>());
    addPair(add<CentraleAILNK>(), add<CentraleAILNK>());
    addPair(add<ElettroDLNK>(), add<ElettroDLNK>());
    begin();
    const auto title = [this](DeviceObject &device) {
        consoles.open(&device);
        const QList<ConsoleWindow *> all = consoles.all();
        // Relies on exactly one console being visible, which is why each is closed again after its
        // title was read. The result isn't checked, so opening must have succeeded.
        ConsoleWindow &opened = **std::ranges::find_if(all, &ConsoleWindow::isVisible);
        opened.refresh();
        opened.CloseMe();
        return captionOf(opened.face(), 101);
    };
    for (const auto &[own, other] : pairs) {
        EXPECT_TRUE(title(*own).endsWith(ownAddress())) << title(*own).toStdString();
        EXPECT_TRUE(title(*other).endsWith(elsewhere)) << title(*other).toStdString();
        if (qobject_cast<ElettroDLNK *>(own))
            continue; // It shows the names with which the run has begun.
        // Once the other one has a name of its own, the first no longer needs the address in its
        // title and shows its plain label.
        other->setProperty("Etichetta", u"Loft"_s);
        EXPECT_EQ(title(*own), own->property("Etichetta").toString());
    }
}

TEST_F(HouseholdConsolesTest, TheClockWindowSetsOneGatewayOrAll)
{
    auto &shown = add<VelkClock>();
    shown.WhichData = VelkClock::Gateway;
    begin();
    open(shown);
    EXPECT_EQ(caption(140), u"Web Server "_s + gateway.address().toString());
    const auto fields = [this] {
        QStringList texts;
        for (const int code : {123, 124, 125, 126, 127, 154})
            texts.append(caption(code));
        return texts.join(u' ');
    };
    EXPECT_EQ(fields(), u"04 05 2026 12 00 GMT") << "the computer's time while it knows none";

    // The day goes backwards from 4 over 1 to 31 and 30, the month from 5 to 2, the hour by twelve
    // from 12 to 00 and the minute from 00 to 59. No field changes another, so 30 February can be
    // reached.
    step(59, 5); // 30 after 31.
    step(61, 3);
    step(64, 12);
    step(67);
    step(151, 5);
    EXPECT_EQ(fields(), u"30 02 2026 00 59 GMT-5");
    answer = AnswerOk;
    EXPECT_TRUE(press(57));
    // A date that doesn't exist gives a message, sends nothing and leaves the window open for
    // correction.
    EXPECT_THAT(std::exchange(messages, {}), ElementsAre(GetLangString(1534)));
    EXPECT_TRUE(console->isVisible());
    EXPECT_THAT(takeHeard(), IsEmpty());

    // Two steps back from 30 give 28 February, a Saturday, hence the 06 before the day. GMT-5 is
    // sent as 105, and GMT+1 further down as 001.
    step(59, 2);
    EXPECT_TRUE(press(57));
    EXPECT_THAT(
        takeHeard(), ElementsAre(u"*#13**#1*06*28*02*2026##"_s, u"*#13**#0*00*59*00*105##"_s));
    EXPECT_FALSE(console->isVisible());

    consoles.open(&shown);
    console->face().control<MyButton>(152)->setToggleValue(true);
    console->face().control<MyButton>(156)->setToggleValue(true);
    // Changes the day in the fields, but with 152 down the date sent is still the fourth.
    step(59, 5);
    EXPECT_TRUE(press(57));
    EXPECT_EQ(takeHeard().value(0), u"*#13**#1*01*04*05*2026##") << "the fields don't count";

    consoles.open(&shown);
    EXPECT_FALSE(console->face().control<MyButton>(152)->ToggleValue()) << "only that once";
    report("*#13**0*14*30*05*001##");
    // A minute after the reported 14:30:05 the fields show 14:31, and the seconds, which no field
    // shows, are still sent as 05.
    clock.pass(60'000);
    EXPECT_EQ(fields(), u"04 05 2026 14 31 GMT+1") << "it goes on";
    takeHeard();
    EXPECT_TRUE(press(57));
    EXPECT_EQ(takeHeard().value(1), u"*#13**#0*14*31*05*001##") << "to the second";

    consoles.open(&shown);
    // Without a connection the press gives a message, and the window stays open.
    gateway.close();
    clock.pass(1000);
    EXPECT_TRUE(press(57));
    EXPECT_THAT(messages, ElementsAre(GetLangString(222)));
    EXPECT_TRUE(console->isVisible());

    // This clock isn't set to show a gateway's time, so there is nothing to set, and the window
    // that was open goes away.
    auto &own = add<VelkClock>();
    consoles.open(&own);
    EXPECT_FALSE(console->isVisible()) << "the computer's clock isn't set here";
}

} // namespace

TEST_F(HouseholdConsolesTest, TheHomePageOfAGatewayIsSeenToBeALink)
{
    auto &status = add<WSData>();
    status.setProperty("HomePagepresent", true);
    begin();
    open(status);
    constexpr int facts = 414;
    constexpr std::pair<int, Qt::CursorShape> rows[] = {
        {1104, Qt::ArrowCursor}, {1105, Qt::PointingHandCursor}, {1112, Qt::ArrowCursor}};
    // Rows are looked up by their codes, so the test doesn't depend on their order. Of the three
    // only 1105 may show the hand, which keeps plain facts from looking like links.
    const QTableWidget &table = grid(facts).table();
    for (const auto &[code, pointer] : rows) {
        const QTableWidgetItem *const cell = table.item(grid(facts).rowOf(code), 0);
        // The pointer's shape is read from the viewport after the mouse has moved over the middle
        // of the cell.
        QTest::mouseMove(table.viewport(), table.visualItemRect(cell).center());
        EXPECT_EQ(table.viewport()->cursor().shape(), pointer) << cell->text().toStdString();
    }
}
