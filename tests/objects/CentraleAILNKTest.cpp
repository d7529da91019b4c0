#include "objects/household/CentraleAILNK.h"

#include "DeviceTest.h"
#include "toolkit/Members.h"

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class CentraleAILNKTest : public DeviceTest
{
protected:
    /// The code of each event since the last call, with its marker and value.
    QStringList takeEvents()
    {
        QStringList texts;
        for (const AlarmEvent &event : std::exchange(alarms, {}))
            texts.append(
                QString("%1 %2 %3").arg(event.CodeAllarm).arg(event.marker).arg(event.ParamAll));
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
    EXPECT_EQ(unit->Status(), Disarmed);
}

TEST_F(CentraleAILNKTest, TellsOfEachEventOnce)
{
    struct Case
    {
        const char *frame;
        QStringList events;
    };
    const Case cases[] = {
        {"*5*1*##", {"69 12 "}},
        {"*5*1*##", {}},
        {"*5*12*#2##", {"22 2 2"}},
        {"*5*8*##", {"73 12 ", "32 2 2", "0 12 "}},
        {"*5*8*##", {}},
        {"*5*11*#2##", {"66 12 PIPPPPPP"}},
        {"*5*11*#2##", {}},
        {"*5*18*#2##", {"66 12 PPPPPPPP"}},
        {"*5*15*#3##", {"5 3 3"}},
        {"*5*16*#0##", {"6 0 Connectors"}},
        {"*5*15*#12##", {"5 12 Control unit"}},
        {"*5*15*#77##", {}},
        {"*5*17*#9##", {"7 9 9"}},
        {"*5*7*##", {"72 12 "}},
        {"*5*6*##", {"71 12 "}},
        {"*5*10*##", {"3 12 "}},
        {"*5*4*##", {}},
        {"*5*5*##", {"4 12 "}},
        {"*5*9*##", {"67 12 "}},
        {"*5*15*##", {}}, // Nobody knows where.
        {"*5**##", {}},
    };
    for (const Case &c : cases) {
        receive(c.frame);
        EXPECT_EQ(takeEvents(), c.events) << c.frame;
    }
    unit->Disabled = true;
    receive("*5*8*##");
    EXPECT_THAT(alarms, IsEmpty());
    EXPECT_EQ(unit->Status(), Armed);
}

TEST_F(CentraleAILNKTest, IsInAlarmUntilAllIsOver)
{
    struct Case
    {
        const char *frames;
        bool isAlarmed;
    };
    const Case cases[] = {
        {"*5*1*##*5*8*##", false},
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
