/*
 * Drives a light and presence probe with bus frames and a clock that the test moves by hand.
 * Requests and readings exist in two forms, and the probe listens to the one that its mode
 * selects. Presence starts with a report and ends by timer, by the probe's own report or by the
 * lighting management, depending on which of them has been heard so far. Losing the gateway and
 * forgetting a run clear different parts of that state.
 */
#include "objects/lighting/Luxmetro.h"

#include "DeviceTest.h"
#include "skin/SkinValue.h"
#include "toolkit/Members.h"

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

class LuxmetroTest : public DeviceTest
{
protected:
    LuxmetroTest()
    {
        LetProp(probe.get(), u"Configuratore_A", 1);
        LetProp(probe.get(), u"Configuratore_PL", 5);
        LetProp(probe.get(), u"Gruppi", "|5|");
    }

    // Adds #4#05 to the address, so 15 becomes 15#4#05 in requests and in the reports that count.
    void moveBehindInterface()
    {
        LetProp(probe.get(), u"LivelloQBL", 4);
        LetProp(probe.get(), u"AddInterFaceQBL", 5);
    }

    /// Frames and tags of a status request: "*#1*15*5## ILL,7,3".
    QStringList askForState(bool send = true)
    {
        int step = 6;
        probe->VerStato(send, step, 3);
        QStringList requests;
        // Emptying the list here lets the next call see its own requests alone.
        for (const VelkCommand &command : std::exchange(sent, {}))
            requests.append(command.Frame + u' ' + command.TAG);
        // The caller's step moves on by one per request, which keeps the tags distinct.
        EXPECT_EQ(step, 6 + requests.size());
        return requests;
    }

    std::unique_ptr<Luxmetro> probe = make<Luxmetro>();
};

TEST_F(LuxmetroTest, AsksForWhatItShows)
{
    EXPECT_THAT(askForState(),
        ElementsAre("*#1*15*5## ILL,7,3", "*#1*15*7## ILL,8,3", "*#1*15*6## ILL,9,3"));
    moveBehindInterface();
    EXPECT_THAT(askForState(),
        ElementsAre(
            "*#1*15#4#05*5## ILL,7,3", "*#1*15#4#05*7## ILL,8,3", "*#1*15#4#05*6## ILL,9,3"));
    probe->setShowPresence(false);
    ServerEntry entry;
    probe->joinGateway(entry);
    // Joining twice must not enter the number a second time.
    probe->joinGateway(entry);
    EXPECT_THAT(entry.RequestKO, ElementsAre(127));
    // Once the gateway is identified with 127, the light is asked for in the other form.
    probe->gatewayIdentified({127});
    EXPECT_THAT(askForState(), ElementsAre("*#24*1000#4#00#0#8*18#15#4#05## ILL,7,3"));

    receive("*#24*0#8#00#1000#4*18#15#4#05*250##");
    // A reading of 250 has just come in, yet after this call the probe shows none.
    EXPECT_THAT(askForState(false), IsEmpty());
    EXPECT_EQ(probe->Status(), Luxmetro::Unknown);
    EXPECT_EQ(probe->lightText(), "?\nLUX");
    probe->IsMasterAllarm = 1;
    EXPECT_THAT(askForState(), IsEmpty()) << "a clone";
}

TEST_F(LuxmetroTest, IsAskedBesideTheObjectThatShowsItsOtherSide)
{
    const auto light = make<Luxmetro>();
    LetProp(light.get(), u"Configuratore_A", 1);
    LetProp(light.get(), u"Configuratore_PL", 5);
    EXPECT_EQ(light->identity(), probe->identity());
    // Each now shows one side, so the two need requests of their own and may not pass for the same
    // device.
    light->setShowPresence(false);
    probe->setShowLux(false);
    EXPECT_NE(light->identity(), probe->identity());
}

TEST_F(LuxmetroTest, ShowsTheLightInTheFormThatTheGatewayUses)
{
    receive("*#24*0#8#00#1000#4*18#15*300##");
    EXPECT_EQ(probe->lightText(), "?\nLUX");
    receive("*#1*15*6*250##");
    EXPECT_EQ(probe->lightText(), "250\nLUX");
    EXPECT_EQ(probe->Status(), Luxmetro::On);

    // Mode 2 turns the choice round: the short form is now ignored, and the long one counts.
    probe->LuxModeStatus = 2;
    receive("*#1*15*6*100##*#24*0#8#00#1000#4*18#15#4#05*200##");
    EXPECT_EQ(probe->lightText(), "250\nLUX") << "the other form, and another probe";
    receive("*#24*0#8#00#1000#4*18#15*300##");
    EXPECT_EQ(probe->lightText(), "300\nLUX");

    moveBehindInterface();
    receive("*#24*0#8#00#1000#4*18#15*400##");
    EXPECT_EQ(probe->lightText(), "300\nLUX");
    receive("*#24*0#8#00#1000#4*18#15#4#05*200##");
    EXPECT_EQ(probe->lightText(), "200\nLUX");
}

TEST_F(LuxmetroTest, EndsAPresenceThatNobodyEnds)
{
    receive("*1*34*15##");
    EXPECT_TRUE(probe->isSomebodyThere());
    // With no delay reported, presence outlasts 5000 ms and is gone at 6000.
    clock.advance(5000);
    EXPECT_TRUE(probe->isSomebodyThere()) << "5 seconds and a quarter of them";
    clock.advance(1000);
    EXPECT_FALSE(probe->isSomebodyThere());

    // The last field sets a delay of 10 seconds. The second sighting at 9 seconds restarts it, so
    // presence still holds at 20 seconds and is gone at 21.
    receive("*#1*15*7*0*0*10##*1*34*15##");
    clock.advance(9000);
    receive("*1*34*15##");
    clock.advance(11'000);
    EXPECT_TRUE(probe->isSomebodyThere()) << "seen again";
    clock.advance(1000);
    EXPECT_FALSE(probe->isSomebodyThere());
}

TEST_F(LuxmetroTest, LeavesTheEndToWhoeverReportsIt)
{
    // The 39 shows that this probe reports the end itself, so the next 34 starts no timer.
    receive("*1*34*15##*1*39*15##*1*34*15##");
    clock.advance(60'000);
    EXPECT_TRUE(probe->isSomebodyThere()) << "this probe reports the end";

    // The probe belongs to group 5, which appears as 1005 in these frames.
    receive("*24*6*0#0#0#1004##");
    EXPECT_TRUE(probe->isSomebodyThere()) << "another group";
    receive("*24*6*0#0#0#1005##");
    EXPECT_FALSE(probe->isSomebodyThere());
    // After a report of the management, the probe's own 39 no longer ends the presence.
    receive("*24*5*0#0#0#1005##*1*39*15##");
    EXPECT_TRUE(probe->isSomebodyThere()) << "the lighting management knows better";

    // This also drops what was learned about who reports the end; otherwise no timer would run for
    // the next report to stop.
    probe->CleanUPData();
    EXPECT_FALSE(probe->isSomebodyThere());
    receive("*1*34*15##*24*5*0#0#0#1005##");
    clock.advance(60'000);
    EXPECT_TRUE(probe->isSomebodyThere())
        << "the timer ended with the first report of the management";
}

TEST_F(LuxmetroTest, ForgetsWhatItSawWithTheGateway)
{
    probe->LuxModeStatus = 2;
    receive("*1*34*15##");
    loseGateway();
    EXPECT_EQ(probe->Status(), Luxmetro::Unknown);
    EXPECT_FALSE(probe->isSomebodyThere());
    // The mode outlives a lost gateway, and only forgetting the run sets it back to 0.
    EXPECT_EQ(probe->LuxModeStatus, 2);

    receive("*1*34*15##");
    probe->forgetRun();
    EXPECT_EQ(probe->Status(), Luxmetro::Off);
    EXPECT_FALSE(probe->isSomebodyThere());
    EXPECT_EQ(probe->LuxModeStatus, 0);
}

TEST_F(LuxmetroTest, PutsTheMarkForPresenceIntoTheRightHalf)
{
    EXPECT_EQ(probe->presenceMark(), QRectF(390, 420, 120, 120));
    probe->setTipoIMM(StatePicture::Medium);
    // Medium is one and a half times the first size: 390 becomes 585 and 120 becomes 180.
    EXPECT_EQ(probe->presenceMark(), QRectF(585, 630, 180, 180));
    // Names count in either case. 50 percent gives 450 and 24.6 gives 225, which is 25 percent of
    // 900.
    probe->SetProp({u"left"_s, 2, u"50"_s, u"lux"_s});
    probe->SetProp({u"TOP"_s, 2, u"24.6"_s, u"LUX"_s});
    EXPECT_EQ(probe->lightPlace(), QPointF(450, 225));
}
