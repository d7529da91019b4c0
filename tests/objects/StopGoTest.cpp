#include "objects/energy/StopGo.h"

#include "DeviceTest.h"
#include "toolkit/Members.h"

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class StopGoTest : public DeviceTest
{
protected:
    StopGoTest()
    {
        LetProp(breaker.get(), u"Configuratore_A2", 1);
        LetProp(breaker.get(), u"Configuratore_A3", 2);
        QObject::connect(breaker.get(), &StopGo::StatusChanged, [this] { ++changes; });
    }

    void beOfType(int type) { LetProp(breaker.get(), u"StopGoType", type); }

    std::unique_ptr<StopGo> breaker = make<StopGo>();
    int changes = 0;
};

TEST_F(StopGoTest, TellsWhyItIsOpen)
{
    struct Case
    {
        const char *bits;
        int StatusDevice;
        Look basic;
        Look selfTesting;
    };
    for (const Case &c : {Case{"0000000000000", 0, Look::On, Look::On},
             {"1", 1, Look::Off, Look::Off}, {"1001", 9, Look::Tripped, Look::Off},
             {"101", 5, Look::Damaged, Look::Tripped}, {"110001", 49, Look::Tripped, Look::Tripped},
             {"100000", 32, Look::On, Look::On}, {"", 32, Look::On, Look::On}}) {
        for (const int type : {1, 3, 2}) {
            beOfType(type);
            receive(QString("*#18*112*250*%1##").arg(c.bits));
            EXPECT_EQ(breaker->reported().StatusDevice, c.StatusDevice) << c.bits;
            EXPECT_EQ(breaker->shownPicture().look, type == 2 ? c.selfTesting : c.basic) << c.bits;
        }
    }
    changes = 0;
    receive("*#18*112*250*1##*#18*112*250*1##*#18*113*250*0##*#1*112*250*0##*#18*112*250##");
    EXPECT_EQ(changes, 1);
}

TEST_F(StopGoTest, KeepsItsReadingsUntilTheyCount)
{
    receive("*#18*112*26*7##*#18*112*27*2##*#18*112*213*5.5##*#18*112*250*0##*#1018*112*7*OK##");
    EXPECT_EQ(breaker->reported().Counter_CtoCto, 7);
    EXPECT_EQ(breaker->reported().Counter_Earth, 2);
    EXPECT_EQ(breaker->reported().Time_when_No_Failure, 6);
    EXPECT_EQ(GetProp(breaker.get(), u"Diagnostic"), "OK");
    breaker->CleanUPData();
    EXPECT_EQ(breaker->reported().Time_when_No_Failure, -1);
    EXPECT_EQ(breaker->reported().StatusDevice, -1);
    EXPECT_EQ(breaker->reported().Counter_Earth, 2);
    EXPECT_EQ(breaker->shownPicture().look, Look::On);
    loseGateway();
    EXPECT_EQ(breaker->reported().Counter_Earth, -1);
    EXPECT_EQ(breaker->shownPicture().look, Look::Unknown);
    breaker->forgetRun();
    EXPECT_EQ(breaker->shownPicture().look, Look::Off);
}

TEST_F(StopGoTest, SendsCommandsAndAsksForWhatTheyChange)
{
    EXPECT_TRUE(breaker->OpenDevice());
    EXPECT_TRUE(breaker->EnabledCheck());
    EXPECT_THAT(takeSent(), ElementsAre("*18*22*112##", "*18*28*112##", "*#18*112*250##"));

    const struct
    {
        bool (StopGo::*set)(int);
        int type;
        int low;
        int high;
        const char *frames[2];
    } times[] = {
        {&StopGo::SetTimeNoFailure, 3, 0, 10, {"*#18*112*#213*0##", "*#18*112*213##"}},
        {&StopGo::SetTimeAfterFailureTermination, 3, 10, 30,
            {"*#18*112*#214*10##", "*#18*112*214##"}},
        {&StopGo::SetFrequncyAutoTest, 2, 10, 30, {"*#18*112*#212*10##", "*#18*112*212##"}},
    };
    for (const auto &time : times) {
        for (const int type : {1, 2, 3}) {
            beOfType(type);
            EXPECT_FALSE((breaker.get()->*time.set)(time.low - 1));
            EXPECT_FALSE((breaker.get()->*time.set)(time.high + 1));
            EXPECT_THAT(sent, IsEmpty());
            EXPECT_EQ((breaker.get()->*time.set)(time.high), type == time.type);
            takeSent();
        }
        beOfType(time.type);
        (breaker.get()->*time.set)(time.low);
        EXPECT_THAT(takeSent(), ElementsAre(time.frames[0], time.frames[1]));
    }
    qbl->TipoMedia = 1;
    EXPECT_FALSE(breaker->CloseDevice());
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(StopGoTest, AsksForWhatItsTypeKnows)
{
    const struct
    {
        int type;
        QList<int> state;
        QList<int> info;
    } cases[] = {
        {1, {250}, {24, 25, 26, 27, 29, 22, 23, 250}},
        {2, {250, 212}, {24, 25, 26, 27, 29, 22, 23, 210, 250}},
        {3, {250, 214, 213}, {24, 25, 26, 27, 28, 29, 22, 23, 250}},
    };
    const auto requests = [](const QList<int> &dimensions) {
        QStringList frames;
        for (const int dimension : dimensions)
            frames.append(QString("*#18*112*%1##").arg(dimension));
        return frames;
    };
    for (const auto &c : cases) {
        beOfType(c.type);
        int step = 0;
        breaker->VerStato(true, step, 5);
        EXPECT_EQ(step, c.state.size());
        EXPECT_EQ(sent.value(0).TAG, "GE,1,5");
        EXPECT_EQ(takeSent(), requests(c.state));
        clock.advance(1000);
        breaker->UpdateInfo();
        EXPECT_EQ(takeSent(), requests(c.info));
        EXPECT_EQ(breaker->reported().DatetimeInfoUpdate, Clock::now());
    }
}
