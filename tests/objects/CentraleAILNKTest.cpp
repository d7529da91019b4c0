#include "objects/household/CentraleAILNK.h"

#include "DeviceTest.h"
#include "toolkit/Members.h"

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class CentraleAILNKTest : public DeviceTest
{
protected:
    /// The events since the last call: "+intrusion|3 Zone 3" for a start, "Insertion" for what is
    /// over at once.
    QStringList takeEvents()
    {
        QStringList texts;
        for (const AlarmEvent &event : std::exchange(alarms, {})) {
            const QString alarm = event.key.section('|', 3) % ' ' % event.place;
            texts.append(event.phase == AlarmEvent::OverAtOnce
                    ? QString(event.DescriAllarm % event.ParamAll)
                    : QString(event.phase == AlarmEvent::Starts ? '+' : '-') % alarm);
        }
        return texts;
    }

    static constexpr int Disarmed = CentraleAILNK::Disarmed;
    static constexpr int Armed = CentraleAILNK::Armed;
    static constexpr int Unknown = CentraleAILNK::Unknown;

    std::unique_ptr<CentraleAILNK> unit = make<CentraleAILNK>();
};

/// The house is armed all the time, in whatever order its unit says so.
TEST_F(CentraleAILNKTest, NeverShowsAnArmedHouseAsDisarmed)
{
    QStringList reports{"*5*1*##", "*5*5*##", "*5*7*##", "*5*8*##", "*5*11*#1##"};
    std::ranges::sort(reports);
    const auto expectNeverDisarmed = [&](const char *after) {
        EXPECT_EQ(unit->Status(), Unknown) << after;
        EXPECT_EQ(unit->shownPicture().look, Look::Unknown) << after;
        for (const QString &report : std::as_const(reports)) {
            receive(report);
            EXPECT_NE(unit->Status(), Disarmed) << after << reports.join(' ').toStdString();
            EXPECT_NE(unit->shownPicture().look, Look::Off)
                << after << reports.join(' ').toStdString();
        }
        EXPECT_EQ(unit->Status(), Armed) << after << reports.join(' ').toStdString();
    };
    expectNeverDisarmed("a new run");
    do {
        loseGateway();
        qbl->Upd_WSStato(0, gateway, {}, 1);
        expectNeverDisarmed("a lost gateway");
        unit->CleanUPData();
        expectNeverDisarmed("a refresh");
    } while (std::ranges::next_permutation(reports).found);
}

TEST_F(CentraleAILNKTest, ShowsWhetherItIsArmed)
{
    struct Case
    {
        const char *frames;
        int state;
    };
    for (const auto &[frames, state] : {Case{"*5*1*##*5*9*##", Disarmed}, {"*5*8*##", Armed},
             {"*5*0*##", Disarmed}, {"*5*1*##", Armed}, {"*5*9*##", Disarmed}}) {
        receive(frames);
        EXPECT_EQ(unit->Status(), state) << frames;
    }
    qbl->GOOnLine(false);
    EXPECT_EQ(unit->Status(), Unknown);
}

TEST_F(CentraleAILNKTest, TellsOfEachEventOnce)
{
    const QString status = "*5*1*##*5*9*##*5*7*##*5*5*##*5*11*#1##*5*18*#2##*5*13*#2##";
    struct Case
    {
        QString frames;
        QStringList events;
    };
    const Case cases[] = {
        {status, {}}, // What was before the run isn't known.
        {"*5*12*#2##", {"+channel|2 Auxiliary 2"}},
        {"*5*8*##", {"-channel|2 Auxiliary 2", "Insertion"}},
        {"*5*8*##", {}},
        {"*5*11*#2##", {"DivisionIIPPPPPP"}},
        {"*5*11*#2##", {}},
        {"*5*18*#2##", {"DivisionIPPPPPPP"}},
        {"*5*15*#3##", {"+intrusion|3 Zone 3"}},
        {"*5*16*#0##", {"+tampering|0 Zone Connectors"}},
        {"*5*15*#12##", {"+intrusion|12 Zone Control unit"}},
        {"*5*15*#77##", {}},
        {"*5*17*#9##", {"+panic|9 Zone Auxiliary"}},
        {"*5*6*##", {"+mains Control unit"}},
        {"*5*7*##", {"-mains Control unit"}},
        {"*5*10*##", {"+battery Control unit"}},
        {"*5*4*##", {}},
        {"*5*5*##", {"-battery Control unit"}},
        {"*5*9*##", {"Disconnection"}},
        {"*5*0*##", {"Maintenance"}},
        {"*5*1*##", {"Activation"}},
        {"*5*15*##", {}}, // Nobody knows where.
        {"*5**##", {}},
    };
    for (const Case &c : cases) {
        receive(c.frames);
        EXPECT_EQ(takeEvents(), c.events) << c.frames.toStdString();
    }
    unit->Disabled = true;
    receive("*5*8*##");
    EXPECT_EQ(takeEvents(),
        QStringList({"-tampering|0 Zone Connectors", "-intrusion|3 Zone 3",
            "-panic|9 Zone Auxiliary", "-intrusion|12 Zone Control unit"}));
    EXPECT_EQ(unit->Status(), Armed);
}

/// The unit never repeats an alarm that goes on.
TEST_F(CentraleAILNKTest, KeepsABurglaryOverALossUntilTheHouseIsArmedAnew)
{
    const QString armed = "*5*1*##*5*8*##*5*7*##*5*5*##*5*11*#3##";
    receive(armed + "*5*15*#3##*5*12*#4##");
    takeEvents();
    const std::function<void()> losses[] = {
        [&] { loseGateway(); },
        [&] {
            unit->startAfresh();
            unit->gatewaySwitchedOff();
        },
        [&] {
            qbl->GOOnLine(false);
            qbl->GOOnLine(true);
        },
    };
    for (const auto &lose : losses) {
        lose();
        EXPECT_EQ(unit->Status(), Unknown);
        EXPECT_FALSE(unit->isActive() || unit->isArmed() || unit->isBatteryBad());
        receive(armed);
        EXPECT_EQ(takeEvents(), QStringList());
        EXPECT_TRUE(unit->GetZoneAll()[3] && unit->GetAux()[4] && unit->IsAllarmed());
    }
    loseGateway();
    receive("*5*1*##*5*9*##*5*4*##");
    EXPECT_EQ(takeEvents(), QStringList({"Disconnection", "+battery Control unit"}));

    unit->forgetRun();
    receive("*5*1*##*5*9*##*5*8*##");
    EXPECT_EQ(
        takeEvents(), QStringList({"-intrusion|3 Zone 3", "-channel|4 Auxiliary 4", "Insertion"}))
        << "the alarms are of an earlier run";
}

TEST_F(CentraleAILNKTest, ShowsInTheNextRunWhatGoesOnUntilTheUnitTellsOfPeace)
{
    const auto resume = [this] {
        unit->forgetRun();
        EXPECT_FALSE(unit->IsAllarmed());
        unit->resumeAlarms([this](const QString &key) { return openAlarms.contains(key); });
        return unit->IsAllarmed();
    };
    EXPECT_FALSE(resume());
    const struct
    {
        const char *alarm;
        const char *peace;
    } cases[] = {
        {"*5*15*#3##", "*5*9*##*5*8*##"},
        {"*5*16*#0##", "*5*9*##*5*8*##"},
        {"*5*17*#12##", "*5*9*##*5*8*##"},
        {"*5*12*#4##", "*5*13*#4##"},
        {"*5*10*##", "*5*5*##"},
    };
    for (const auto &[alarm, peace] : cases) {
        receive(alarm);
        EXPECT_TRUE(resume()) << alarm;
        loseGateway();
        EXPECT_EQ(unit->shownText(), "No communication, ALARM") << alarm;
        receive("*5*1*##*5*8*##*5*7*##");
        EXPECT_TRUE(unit->IsAllarmed()) << alarm << ": the house has been armed all the time";
        receive(peace);
        EXPECT_FALSE(unit->IsAllarmed()) << alarm;
        EXPECT_THAT(openAlarms, IsEmpty()) << alarm;
    }
}

TEST_F(CentraleAILNKTest, IsInAlarmUntilAllIsOver)
{
    struct Case
    {
        const char *frames;
        bool isAlarmed;
    };
    const Case cases[] = {
        {"*5*1*##*5*9*##*5*8*##", false},
        {"*5*12*#4##*5*12*#5##*5*13*#4##", true},
        {"*5*13*#5##", false},
        {"*5*10*##", true},
        {"*5*5*##", false},
        // Neither a channel that goes off nor a good battery ends a panic.
        {"*5*17*#3##*5*12*#4##*5*13*#4##*5*5*##", true},
        {"*5*9*##", true},
        {"*5*8*##", false},
    };
    for (const Case &c : cases) {
        receive(c.frames);
        EXPECT_EQ(unit->IsAllarmed(), c.isAlarmed) << c.frames;
        unit->Flash(true);
        EXPECT_EQ(unit->isIconShown(), c.isAlarmed) << c.frames;
    }
}

TEST_F(CentraleAILNKTest, AsksForTheWholeUnit)
{
    int step = 5;
    unit->VerStato(false, step, 1);
    EXPECT_THAT(sent, IsEmpty());
    unit->VerStato(true, step, 1);
    ASSERT_EQ(sent.size(), 1);
    EXPECT_EQ(sent[0].TAG, "AI,6");
    EXPECT_THAT(takeSent(), ElementsAre("*#5##"));
}
