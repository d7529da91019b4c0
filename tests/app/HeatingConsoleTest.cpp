/*
 * Tests the heating console against a simulated gateway. start() describes the house twice, as
 * devices of the gateway and as objects of the project, then opens the unit's console and drops
 * the frames heard so far. The tests press buttons by their codes, let the test clock pass and
 * compare both the frames the gateway heard and the texts the console shows. Taking the heard
 * frames also empties the list, so each comparison covers just what came since the last one.
 */
#include "ConsoleAtWork.h"

#include "objects/climate/CentraleT.h"
#include "objects/climate/Sonda.h"

#include <QTest>

using testing::Contains;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;
using testing::Not;

namespace {

/// The console of a unit with a bathroom (3), a study with a fan (4) and a hall (12), of an outdoor
/// probe and of one in the cellar that no unit listens to.
class HeatingConsoleTest : public ConsoleAtWork
{
protected:
    // Builds the house for either type of unit. For 4 zones the unit has number 2 and zones 3 and
    // 4 name it, while zone 12 doesn't and so belongs to nobody. Objects have to be added before
    // begin().
    void start(CentraleT::Type type)
    {
        const bool isFor4Zones = type == CentraleT::For4Zones;
        const auto device = [&](const QString &line) {
            EXPECT_EQ(gateway.addDevice(line), QString());
        };
        const QString ofUnit = isFor4Zones ? u" unit=2"_s : QString();
        device(isFor4Zones ? u"heating 2"_s : u"heating"_s);
        device(u"zone 3 temperature=231 target=230 knob=1"_s + ofUnit);
        device(u"zone 4 fan=2"_s + ofUnit);
        device(u"zone 12 temperature=190 target=185"_s);
        device(u"outdoor 1 temperature=-31"_s);
        unit = &add<CentraleT>();
        unit->setTermoType(type);
        // Without a label the title falls back to "Unit" or "Unit 2", which the tests expect.
        unit->Etichetta.clear();
        // Gives 2 for the unit with 4 zones and 0 otherwise, matching the device line above.
        unit->setProperty("Configuratore_ZB", 2 * isFor4Zones);
        bath = &addProbe(3, u"Bath"_s);
        addProbe(4, u"Study"_s).ProbeType = Sonda::FanCoil;
        addProbe(12, {});
        Sonda &outdoors = addProbe(10, {});
        outdoors.ProbeType = Sonda::External;
        begin();
        consoles.open(unit);
        console = consoles.all().value(0);
        ASSERT_TRUE(console);
        // Asks the house for its states, so that the console knows them before a test starts. The
        // requests themselves are then forgotten.
        EXPECT_TRUE(press(42));
        heard.clear();
    }
    Sonda &addProbe(int zone, const QString &name)
    {
        auto &probe = add<Sonda>();
        // The number is split into its decimal digits: zone 12 becomes 1 and 2, zone 3 becomes 0
        // and 3. The outdoor probe's 10 becomes 1 and 0.
        probe.Configuratore_ZA = zone / 10;
        probe.Configuratore_ZB = zone % 10;
        probe.Etichetta = name;
        return probe;
    }

    // The name must exist, as the result of the search isn't checked.
    ConsoleFace &pane(const QString &name) const
    {
        return *console->findChild<ConsoleFace *>(name);
    }
    using ConsoleAtWork::press;
    // The using declaration above keeps the inherited press(code) reachable, which this overload
    // would otherwise hide.
    bool press(const QString &name, int code) { return click(pane(name), code); }
    void choose(const QString &name, int code, int row) { clickCell(pane(name), code, row); }
    // Rows follow the zones: 0 is zone 3, 1 is zone 4 and 2 is zone 12.
    void chooseZone(int row) { choose(u"frmListT"_s, 411, row); }

    QString cell(int code, int row, int column) const
    {
        return console->face().control<SkinnedGrid>(code)->text(row, column);
    }
    /// Names of the panes below the console that are open.
    QStringList programWindows() const
    {
        QStringList names;
        for (const ConsolePane *pane : console->panes()) {
            // The lists of places and zones don't come and go, so an empty result means that no
            // program window is open, whatever the lists do.
            if (pane->comesAndGoes() && pane->isVisible())
                names.append(pane->objectName());
        }
        return names;
    }

    CentraleT *unit = nullptr;
    Sonda *bath = nullptr;
};

} // namespace

/// Each button, all that the gateway hears of it, and what is shown when it has answered.
TEST_F(HeatingConsoleTest, EveryButtonReachesTheHouse)
{
    start(CentraleT::For99Zones);
    const struct
    {
        int button;
        QStringList heard;
        QString shown;
    } ofUnit[] = {
        {47, {u"*4*302*#0##"_s}, u"Antifreeze"_s},
        {48, {u"*4*303*#0##"_s}, u"Heating OFF"_s},
    };
    for (const auto &c : ofUnit) {
        EXPECT_TRUE(press(c.button));
        EXPECT_EQ(takeHeard(), c.heard);
        EXPECT_EQ(cell(409, 1, 1), c.shown) << c.button;
    }

    chooseZone(0);
    // The order matters, as each row starts from the mode the one before has left. Every button
    // first sends the same two frames to zone 3, then its own command and a request. Button 50
    // comes again after the zone was switched off, to show that its set point of 23.0°C, sent as
    // 0230, has survived. Button 53 sends nothing beyond the first two frames.
    const struct
    {
        int button;
        QStringList heard;
        QString setPoint;
        QString mode;
    } ofZone[] = {
        {49, {u"*4*40*3##"_s, u"*#4*3##"_s, u"*4*311*#3##"_s, u"*#4*3##"_s}, u"23.0°C"_s,
            u"Automatic Heating"_s},
        {50, {u"*4*40*3##"_s, u"*#4*3##"_s, u"*#4*#3*#14*0230*3##"_s, u"*#4*3*14##"_s}, u"23.0°C"_s,
            u"Manual Heating"_s},
        {51, {u"*4*40*3##"_s, u"*#4*3##"_s, u"*4*302*#3##"_s, u"*#4*3##"_s}, u"Antifreeze"_s,
            u"Antifreeze"_s},
        {52, {u"*4*40*3##"_s, u"*#4*3##"_s, u"*4*303*#3##"_s, u"*#4*3##"_s}, u"OFF"_s,
            u"Heating OFF"_s},
        {50, {u"*4*40*3##"_s, u"*#4*3##"_s, u"*#4*#3*#14*0230*3##"_s, u"*#4*3*14##"_s}, u"23.0°C"_s,
            u"Manual Heating"_s},
        {53, {u"*4*40*3##"_s, u"*#4*3##"_s}, u"23.0°C"_s, u"Manual Heating"_s},
    };
    for (const auto &c : ofZone) {
        EXPECT_TRUE(press(c.button));
        EXPECT_EQ(takeHeard(), c.heard) << c.button;
        EXPECT_EQ(caption(114), c.setPoint) << c.button;
        EXPECT_EQ(cell(410, 2, 1), c.mode) << c.button;
    }
    EXPECT_TRUE(press(42));
    // Only the presence of these requests counts, not their order or what else is asked.
    EXPECT_THAT(takeHeard(),
        testing::IsSupersetOf(
            {u"*#4*#0##"_s, u"*#4*#03##"_s, u"*#4*3##"_s, u"*#4*12##"_s, u"*#4*100*15#1##"_s}));
}

TEST_F(HeatingConsoleTest, ASetPointReachesTheZoneItWasSetForOnce)
{
    start(CentraleT::For99Zones);
    chooseZone(0);
    EXPECT_FALSE(press(54)) << "it follows the program";
    press(50);
    takeHeard();
    const QStringList warmer{u"*#4*#3*#14*0245*3##"_s, u"*#4*3*14##"_s};
    // Three steps of half a degree lead from 23.0 to 24.5°C. The caption follows at once, but the
    // gateway hears a single command with the final value, and only after a pause.
    for (int i = 0; i < 3; ++i)
        EXPECT_TRUE(press(54));
    EXPECT_EQ(caption(114), u"24.5°C");
    EXPECT_THAT(takeHeard(), IsEmpty());
    clock.pass(1000);
    EXPECT_EQ(takeHeard(), warmer);
    EXPECT_EQ(unit->GetValZona(3)->T_SetPoint(), 24.5);

    // The run is about to end.
    press(55);
    // Sends the waiting set point without the pause: 24.5 less one step is 24.0°C, or 0240.
    consoles.sendWaiting();
    clock.pass(100);
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#4*#3*#14*0240*3##"_s, u"*#4*3*14##"_s));
    press(54);
    clock.pass(2000);
    takeHeard();

    // The operator goes on to another zone at once, or closes the console.
    press(55);
    // The waiting 24.0°C must go to zone 3, where it was set, although zone 12 is shown by then.
    // The 18.5°C shown is zone 12's own target of 185.
    chooseZone(2);
    clock.pass(100);
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#4*#3*#14*0240*3##"_s, u"*#4*3*14##"_s));
    EXPECT_EQ(caption(114), u"18.5°C");
    EXPECT_EQ(caption(112), u"Programming Zona 12");
    chooseZone(0);
    // From 24.0 to 23.5°C, and straight on to automatic. The set point is still sent, but must not
    // undo the mode chosen after it.
    press(55);
    press(49);
    EXPECT_THAT(takeHeard(), testing::Contains(u"*#4*#3*#14*0235*3##"_s));
    EXPECT_EQ(cell(410, 2, 1), u"Automatic Heating") << "the last word counts";
    press(50);
    press(54);
    takeHeard();
    // Closing sends the waiting value as well. The long pause afterwards shows that it isn't sent
    // a second time.
    console->CloseMe();
    clock.pass(100);
    EXPECT_EQ(takeHeard().value(0), u"*#4*#3*#14*0240*3##");
    clock.pass(5000);
    EXPECT_THAT(heard, IsEmpty());
}

/// Everything off for a holiday until a date, another program, one temperature for all.
TEST_F(HeatingConsoleTest, ProgramsAreChosenAndSent)
{
    start(CentraleT::For99Zones);
    // Walks through the windows from button 45 to the final 57 and returns what was heard. A row
    // of 0 isn't clicked, so then the window's own selection is sent. The second window depends on
    // the kind, and so does the code of its list.
    const auto choice = [this](int kind, int row) {
        EXPECT_TRUE(press(45));
        EXPECT_THAT(programWindows(), ElementsAre(u"frmRegT1"_s));
        choose(u"frmRegT1"_s, 412, kind);
        EXPECT_TRUE(press(u"frmRegT1"_s, 56));
        const QString next = programWindows().value(0);
        if (row > 0)
            choose(next, next == u"frmRegT2" ? 412 : 417, row);
        EXPECT_TRUE(press(next, 57));
        EXPECT_THAT(programWindows(), IsEmpty());
        return takeHeard();
    };
    // A holiday ends seven days from now unless changed. The parts in single quotes are literal
    // text to toString(), so only day, month, year, hour and minute are filled in.
    const QDateTime end = Clock::now().addDays(7);
    const QStringList until{end.toString(u"'*#4*#0*#30*'dd'*'MM'*'yyyy'##'"_s),
        end.toString(u"'*#4*#0*#31*'HH'*'mm'##'"_s)};
    // In a holiday's list row 1 is Program 2 and gives 1102, whereas in the list of kind 1 row 3
    // is Program 3 and gives 1103. Scenario 16 gives 1216. The row 0 of kind 1 must follow the
    // case before it, whose Program 3 is still expected to be shown.
    const struct
    {
        int kind;
        int row;
        QStringList heard;
        QString shown;
    } cases[] = {
        {0, 1, QStringList(u"*4*315#1102*#0##"_s) + until,
            u"Holiday heating\nchoose program Program 2 the "_s
                + end.toString(u"dd/MM/yy HH:mm"_s)},
        {3, 0, QStringList(u"*4*33007#1101*#0##"_s) + until,
            u"Holidays heating\nup to "_s + end.toString(u"dd/MM/yy HH:mm"_s)},
        {1, 3, {u"*4*1103*#0##"_s}, u"Heating Program\nProgram 3"_s},
        {1, 0, {u"*4*3100*#0##"_s}, u"Heating Program\nProgram 3"_s},
        {2, 16, {u"*4*1216*#0##"_s}, u"Heating Program\nScenario 16"_s},
    };
    for (const auto &c : cases) {
        EXPECT_EQ(choice(c.kind, c.row), c.heard);
        EXPECT_EQ(cell(409, 1, 1), c.shown);
    }

    // While the unit cools, other programs are offered, and one is chosen from the start.
    const MyButton &protection = *console->face().control<MyButton>(47);
    EXPECT_EQ(protection.toolTip(), u"Antifreeze");
    gateway.report(u"*4*2101*#0##"_s);
    clock.pass(200);
    EXPECT_EQ(protection.toolTip(), u"Thermal protection");
    // Only the first frame is compared, since the holiday's date and time follow it.
    EXPECT_EQ(choice(0, 0).value(0), u"*4*315#2101*#0##");

    EXPECT_TRUE(press(46));
    EXPECT_THAT(programWindows(), ElementsAre(u"frmRegT4"_s));
    // The arrows react to being pressed and released, not to a click. One step leads to 20.5°C,
    // sent as 0205.
    emit pane(u"frmRegT4"_s).pressed(70, 0);
    emit pane(u"frmRegT4"_s).released(70, 0);
    EXPECT_TRUE(press(u"frmRegT4"_s, 57));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#4*#0*#14*0205*3##"_s));
    EXPECT_EQ(cell(409, 1, 1), u"Manual Heating\nat 20.5°C");
    chooseZone(2);
    EXPECT_EQ(caption(114), u"20.5°C") << "all zones follow";
}

TEST_F(HeatingConsoleTest, AHolidayThatCannotBeIsRefused)
{
    start(CentraleT::For99Zones);
    // A refusal means that nothing was sent and exactly one message appeared. The messages are
    // emptied only if nothing was heard, so a call that is expected to send should come last.
    const auto refuses = [this](int kind, int button, int presses) {
        press(45);
        choose(u"frmRegT1"_s, 412, kind);
        press(u"frmRegT1"_s, 56);
        for (int i = 0; i < presses; ++i) {
            emit pane(u"frmRegT2"_s).pressed(button, 0);
            emit pane(u"frmRegT2"_s).released(button, 0);
        }
        press(u"frmRegT2"_s, 57);
        return takeHeard().isEmpty() && std::exchange(messages, {}).size() == 1;
    };
    EXPECT_TRUE(refuses(0, 63, 1)) << "a year ago";
    EXPECT_TRUE(refuses(3, 62, 1)) << "units count 255 days at most";
    // The same date a year ahead that kind 3 refuses is accepted for kind 0.
    EXPECT_FALSE(refuses(0, 62, 1));
}

TEST_F(HeatingConsoleTest, WhatIsOpenBelongsToWhatIsShown)
{
    start(CentraleT::For99Zones);
    chooseZone(1);
    EXPECT_TRUE(press(70));
    // The fan=2 of zone 4 in start() is what makes button 72 the one that is down.
    EXPECT_TRUE(pane(u"frmRegT5"_s).control<MyButton>(72)->ToggleValue());
    // Pressed twice without a pause, the button must send its command just once.
    EXPECT_TRUE(press(u"frmRegT5"_s, 73));
    EXPECT_TRUE(press(u"frmRegT5"_s, 73));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#4*4*#11*3##"_s));
    clock.pass(5000);
    EXPECT_TRUE(pane(u"frmRegT5"_s).control<MyButton>(73)->ToggleValue());
    // Zone 3 has no fan, so choosing it closes the fan window that belonged to zone 4.
    chooseZone(0);
    EXPECT_THAT(programWindows(), IsEmpty());
    EXPECT_FALSE(press(70)) << "no fan";

    // A click in a list leaves it out; what has no zones puts that of the zones away.
    auto &zones = *console->findChild<ConsolePane *>(u"frmListT"_s);
    auto &places = *console->findChild<ConsolePane *>(u"frmLeftT"_s);
    zones.setExposed(true);
    places.setExposed(true);
    chooseZone(2);
    EXPECT_TRUE(zones.isExposed());
    // Row 1 is the outdoor probe. Its -31 is shown as -3.1°C.
    choose(u"frmLeftT"_s, 411, 1);
    EXPECT_TRUE(places.isExposed());
    EXPECT_FALSE(zones.isExposed());
    EXPECT_EQ(caption(101), u"External probe");
    EXPECT_EQ(cell(450, 1, 1), u"-3.1°C");
    EXPECT_FALSE(press(44));
    consoles.open(bath);
    EXPECT_FALSE(places.isExposed());
    EXPECT_EQ(caption(112), u"Programming Bath");
    EXPECT_EQ(caption(101), u"Unit");

    // A unit that takes no commands from afar is only watched.
    press(43);
    EXPECT_TRUE(press(46));
    // After this report the unit is shown as locked. The open window closes, and the buttons for
    // zone and unit refuse without sending anything.
    gateway.report(u"*4*20*#0##"_s);
    clock.pass(200);
    EXPECT_THAT(programWindows(), IsEmpty());
    EXPECT_FALSE(press(52));
    EXPECT_TRUE(press(43));
    EXPECT_EQ(cell(409, 2, 1), u"Locked");
    EXPECT_FALSE(press(48));
    EXPECT_THAT(takeHeard(), IsEmpty());
}

TEST_F(HeatingConsoleTest, AUnitFor4ZonesShowsThemTogether)
{
    start(CentraleT::For4Zones);
    EXPECT_EQ(caption(101), u"Unit 2");
    press(44);
    // One header row and the two zones of unit 2. Zone 12 isn't among them.
    EXPECT_EQ(console->face().control<SkinnedGrid>(410)->Rows(), 3);
    // The knob=1 of the bath appears as +1 beside its target. The study's line names no
    // temperatures, so its numbers come from the simulated device.
    const QStringList rows[] = {
        {u"Bath"_s, u"23.1°C"_s, u"23 ( +1 )"_s}, {u"Study"_s, u"21.5°C"_s, u"20 ( - )"_s}};
    for (int row = 0; row < 2; ++row) {
        for (int column = 0; column < 3; ++column)
            EXPECT_EQ(cell(410, row + 1, column), rows[row][column]);
    }
    // Column 3 opens the fan window, but only for a zone that has a fan.
    emit console->face().cellClicked(410, 1, 3);
    EXPECT_THAT(programWindows(), IsEmpty()) << "no fan";
    emit console->face().cellClicked(410, 2, 3);
    EXPECT_TRUE(press(u"frmRegT5"_s, 74));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#4*4*#11*0##"_s));

    press(43);
    press(46);
    auto &manual = pane(u"frmRegT4"_s);
    EXPECT_FALSE(press(u"frmRegT4"_s, 58)) << "no time limit yet";
    EXPECT_TRUE(press(u"frmRegT4"_s, 152));
    // The first four steps set the time to 2 hours and 1 minute, the last lowers the temperature
    // to 19.5°C. They are sent as 0195 in one frame and 2*1 in the next.
    for (const int button : {58, 60, 61, 60, 69}) {
        emit manual.pressed(button, 0);
        emit manual.released(button, 0);
    }
    EXPECT_TRUE(press(u"frmRegT4"_s, 57));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*4*312#0195#2*#0#2##"_s, u"*#4*#0#2*#32*2*1##"_s));
    EXPECT_EQ(cell(409, 1, 1), u"Manual Heating\nat 19.5°C for 2h 1m");

    // Zone 12 belongs to no unit.
    choose(u"frmLeftT"_s, 411, 2);
    EXPECT_EQ(caption(101), u"Zones not managed");
    EXPECT_EQ(cell(451, 1, 0), u"Zona 12");
}
