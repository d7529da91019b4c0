#include "objects/actuators/AttLuciQBL30.h"

#include "DeviceTest.h"
#include "toolkit/Members.h"

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class AttLuciQBL30Test : public DeviceTest
{
protected:
    AttLuciQBL30Test()
    {
        LetProp(lamp.get(), u"Configuratore_A", 1);
        LetProp(lamp.get(), u"Configuratore_PL", 5);
        LetProp(lamp.get(), u"Gruppi", "|2|5|");
    }

    void click()
    {
        lamp->press({});
        lamp->release({});
    }
    void hold(int milliseconds)
    {
        lamp->press({});
        clock.advance(milliseconds);
    }

    std::unique_ptr<AttLuciQBL30> lamp = make<AttLuciQBL30>();
};

TEST_F(AttLuciQBL30Test, FollowsTheCommandsThatReachIt)
{
    struct Case
    {
        int mode;
        const char *frames;
        int status;
        int level;
    };
    // Each case goes on from the one before.
    const Case cases[] = {
        {0, "*1*1*15##", 1, 100},
        {0, "*1*0*15##*1*1*15##", 1, 100},
        {0, "*1*0*1##", 2, 0},
        {0, "*1*1#128*15##", 2, 0}, // A point takes no parameter, a room does.
        {0, "*1*1#300*1##", 2, 0},
        {0, "*1*1#128*1##", 1, 100},
        {0, "*1*0*#5##", 2, 0},
        {0, "*1*11*15##", 2, 0},
        {0, "*1*11*1##", 1, 100},
        {0, "*1*0*15##*1*5*15##", 1, 100}, // It hangs at an actuator that dims.
        {0, "*1*0*15##*#1*15*1*107*0##", 1, 100},
        {0, "*#1*15*1*100*0##*1*30*15##", 2, 0},
        {1, "*1*5*15##", 1, 50},
        {1, "*1*0*15##", 2, 0},
        {1, "*1*1*15##", 1, 50},
        {1, "*1*30*1##", 1, 60},
        {1, "*1*30*15##", 1, 60},
        {1, "*#1*15*1*150##", 1, 60}, // Percents are for the other kind of dimmer.
        {2, "*#1*15*1*140##", 1, 40},
        {2, "*1*30*1##", 1, 50},
        {2, "*1*31#5#255*1##", 1, 40},
        {2, "*#1*15*1*103##", 1, 3},
        {2, "*1*31*1##", 1, 3},
        {2, "*#1*15*#1*100##", 2, 0},
        {2, "*1*1*15##", 1, 100},
        {2, "*#1*15*1*201##", 1, 100},
        {2, "*2*0*15##*1*0", 1, 100},
    };
    for (const Case &c : cases) {
        lamp->setAttMode(c.mode);
        receive(c.frames);
        EXPECT_EQ(lamp->Status(), c.status) << c.frames;
        EXPECT_EQ(lamp->level(), c.level) << c.frames;
    }
    receive("*1*0*15##", {}, "192.168.1.36");
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::On) << "a frame of another gateway";
}

TEST_F(AttLuciQBL30Test, SwitchesByClickAndWaitsForTheReport)
{
    click();
    click();
    EXPECT_THAT(takeSent(), ElementsAre("*1*1*15##", "*1*1*15##"));
    receive("*1*1*15##");
    LetProp(lamp.get(), u"LivelloQBL", 4);
    LetProp(lamp.get(), u"AddInterFaceQBL", 1);
    click();
    EXPECT_THAT(takeSent(), ElementsAre("*1*0*15#4#01##"));

    lamp->setAzionabile(false);
    click();
    lamp->setAzionabile(true);
    LetProp(lamp.get(), u"Configuratore_A", 0);
    LetProp(lamp.get(), u"Configuratore_PL", 0);
    click();
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(AttLuciQBL30Test, DimsWhileHeldOneAnsweredStepAtATime)
{
    lamp->setAttMode(AttLuciQBL30::TenSteps);
    hold(499);
    lamp->release({});
    EXPECT_THAT(takeSent(), ElementsAre("*1*1*15##")) << "a short press switches";

    hold(1500);
    ASSERT_EQ(sent.size(), 1) << "the gateway has not answered yet";
    EXPECT_EQ(sent[0].Frame, "*1*30*15##");
    EXPECT_EQ(sent[0].NumQueue, 2);
    EXPECT_FALSE(sent[0].TAG.contains(','));
    takeSent();
    receive("*#*1##", "another tag");
    clock.advance(500);
    EXPECT_THAT(sent, IsEmpty()) << "that was the answer to something else";
    lamp->release({});

    hold(500);
    const QString tag = sent.value(0).TAG;
    EXPECT_THAT(takeSent(), ElementsAre("*1*31*15##")) << "the next press dims the other way";
    receive("*#*1##", tag);
    clock.advance(500);
    EXPECT_THAT(takeSent(), ElementsAre("*1*31*15##"));
    lamp->release({});
    clock.advance(5000);
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(AttLuciQBL30Test, StopsDimmingWhenTheGatewayIsLost)
{
    lamp->setAttMode(AttLuciQBL30::Percent);
    for (const bool all : {false, true}) {
        hold(500);
        EXPECT_EQ(takeSent().size(), 1);
        if (all)
            qbl->GOOnLine(false);
        else
            loseGateway();
        qbl->GOOnLine(true);
        clock.advance(5000);
        lamp->release({});
        EXPECT_THAT(sent, IsEmpty()) << "the end of a long press doesn't switch";
    }
}

TEST_F(AttLuciQBL30Test, RaisesTheAlarmsOfItsStates)
{
    LetProp(lamp.get(), u"AllarmON", true);
    receive("*1*1*15##");
    EXPECT_TRUE(lamp->IsAllarmed());
    EXPECT_EQ(alarms.value(0).ParamAll, "15");
    EXPECT_EQ(alarms.value(0).place, "A=1 PL=5");
    EXPECT_THAT(takeAlarms(), ElementsAre("+on: ON"));
    receive("*1*0*15##");
    EXPECT_FALSE(lamp->IsAllarmed());
    EXPECT_THAT(takeAlarms(), ElementsAre("-on: OFF"));

    LetProp(lamp.get(), u"AllarmOFF", true);
    receive("*1*1*15##*1*0*15##");
    EXPECT_THAT(takeAlarms(), ElementsAre("+on: ON", "-on: OFF", "+off: OFF"));
    lamp->gatewaySwitchedOff();
    EXPECT_THAT(takeAlarms(), ElementsAre("-off: Failed"));
    lamp->IsMasterAllarm = 1;
    receive("*1*1*15##");
    EXPECT_THAT(alarms, IsEmpty()) << "a clone leaves alarms to its master";
}

TEST_F(AttLuciQBL30Test, AnAlarmGoesOnWhileNobodyKnowsTheLamp)
{
    LetProp(lamp.get(), u"AllarmON", true);
    const std::function<void()> losses[] = {
        [&] { loseGateway(); },
        [&] { lamp->startAfresh(); },
        [&] { lamp->askAgain(); },
        [&] {
            qbl->GOOnLine(false);
            EXPECT_EQ(lamp->Status(), AttLuciQBL30::Unknown) << "a pause";
            qbl->GOOnLine(true);
        },
    };
    for (const auto &lose : losses) {
        receive("*1*1*15##");
        EXPECT_THAT(takeAlarms(), ElementsAre("+on: ON"));
        lose();
        EXPECT_EQ(lamp->Status(), AttLuciQBL30::Unknown);
        EXPECT_TRUE(lamp->IsAllarmed());
        receive("*1*1*15##");
        EXPECT_THAT(alarms, IsEmpty()) << "it is the same one";
        lose();
        receive("*1*0*15##");
        EXPECT_THAT(takeAlarms(), ElementsAre("-on: OFF"));
    }

    receive("*1*1*15##");
    lamp->forgetRun();
    EXPECT_FALSE(lamp->IsAllarmed());
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::Off);
    receive("*1*0*15##");
    EXPECT_THAT(takeAlarms(), ElementsAre("+on: ON", "-on: OFF")) << "the next run ends it";
}

TEST_F(AttLuciQBL30Test, TellsReportedFromMeasuredFaults)
{
    LetProp(lamp.get(), u"AllarmGUASTO", true);
    receive("*1*1*15##*1*19*15##");
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::Faulty);
    EXPECT_THAT(takeAlarms(), ElementsAre("+fault: Failed"));
    receive("*1*0*0##*1*19*15##");
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::Faulty) << "commands for all pass a broken lamp by";
    receive("*1*0*15##");
    EXPECT_FALSE(lamp->hasFault());
    EXPECT_THAT(takeAlarms(), ElementsAre("-fault: Reset Alarm"));

    receive("*1*1*15##*#1001*15*7*00000000##");
    EXPECT_EQ(lamp->shownPicture().look, Look::Damaged);
    receive("*#1001*15*7*00000100##");
    EXPECT_EQ(lamp->shownPicture().look, Look::On) << "the lamp was lit all the time";
    takeSent();
    lamp->release({});
    EXPECT_THAT(takeSent(), ElementsAre("*1*0*15##"));
    takeAlarms();

    receive("*#1001*15*7*00000000##*1*1*15##");
    EXPECT_TRUE(lamp->hasFault()) << "a working command proves nothing about a measured fault";
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::On);
    receive("*#1001*15*7*00000100##");
    EXPECT_FALSE(lamp->hasFault());
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::On);
    EXPECT_FALSE(lamp->IsAllarmed());
    EXPECT_THAT(
        takeAlarms(), ElementsAre("+measured fault: Failed", "-measured fault: Reset Alarm"));

    receive("*1*19*15##");
    loseGateway("192.168.1.36");
    EXPECT_TRUE(lamp->hasFault()) << "another gateway's loss";
    loseGateway();
    EXPECT_FALSE(lamp->hasFault());
}

TEST_F(AttLuciQBL30Test, AsksForADiagnosisWhereOnlyThatEndsTheFault)
{
    const auto asked = [this] {
        lamp->gatewayIdentified({});
        clock.advance(1);
        return takeSent();
    };
    LetProp(lamp.get(), u"AllarmGUASTO", true);
    receive("*1*19*15##");
    EXPECT_THAT(asked(), IsEmpty());
    receive("*1*1*15##*#1001*15*7*00000000##");
    EXPECT_THAT(asked(), ElementsAre("*#1001*15*7##"));
    takeAlarms();

    lamp->forgetRun();
    EXPECT_THAT(asked(), IsEmpty());
    lamp->resumeAlarms([this](const QString &key) { return openAlarms.contains(key); });
    EXPECT_TRUE(lamp->IsAllarmed()) << "in the next run";
    EXPECT_THAT(asked(), ElementsAre("*#1001*15*7##"));
    receive("*#1001*15*7*00000100##");
    EXPECT_FALSE(lamp->IsAllarmed());
    EXPECT_THAT(takeAlarms(), ElementsAre("-measured fault: Reset Alarm"));
    EXPECT_THAT(asked(), IsEmpty());
}

TEST_F(AttLuciQBL30Test, AsksForStateAndDiagnostics)
{
    int step = 6;
    lamp->VerStato(true, step, 3);
    EXPECT_EQ(step, 7);
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::Unknown);
    EXPECT_EQ(sent.value(0).TAG, "PP,7,3");
    lamp->VerStato(false, step, 3);
    lamp->GetAID();
    lamp->GetDiagnostic();
    lamp->GetLifeLamp();
    EXPECT_THAT(
        takeSent(), ElementsAre("*#1*15##", "*#1001*15*13##", "*#1001*15*7##", "*#1*15*8##"));

    receive("*#1001*15*13*1234##*#1001*15*7*00000100##*#1*15*8*77##*#1001*16*13*9##");
    EXPECT_EQ(GetProp(lamp.get(), u"AID"), "1234");
    EXPECT_EQ(GetProp(lamp.get(), u"Diagnostic"), "00000100");
    EXPECT_EQ(GetProp(lamp.get(), u"DateDiagnostic"), Clock::now());
    EXPECT_EQ(GetProp(lamp.get(), u"LifeLamp"), "77");
    loseGateway();
    EXPECT_EQ(GetProp(lamp.get(), u"AID"), "");
    EXPECT_EQ(GetProp(lamp.get(), u"LifeLamp"), "");

    receive("*1*1*15##");
    lamp->IsMasterAllarm = 1;
    lamp->startAfresh();
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::Unknown) << "like its master on another sheet";
    lamp->IsMasterAllarm = -1;
    receive("*1*1*15##");
    LetProp(lamp.get(), u"MonoDirezionale", true);
    lamp->startAfresh();
    lamp->VerStato(true, step, 3);
    EXPECT_EQ(lamp->Status(), AttLuciQBL30::On) << "it will never tell its state again";
    takeSent();

    qbl->TipoMedia = 1;
    lamp->VerStato(true, step, 3);
    lamp->GetAID();
    EXPECT_THAT(sent, IsEmpty());
}
