/*
 * Sends the commands of a scenario module and plays back the frames that the module answers with.
 * Its status and lock follow those frames, and a signal tells when a programming has ended that
 * the object didn't start itself. To know the difference, it remembers a start command of its own
 * until the end of that programming is reported.
 */
#include "objects/scenarios/ModScenari.h"

#include "DeviceTest.h"
#include "connection/DriverHost.h"
#include "toolkit/Members.h"

using ::testing::ElementsAre;

class ModScenariTest : public DeviceTest
{
protected:
    ModScenariTest()
    {
        LetProp(module.get(), u"Configuratore_A", 1);
        LetProp(module.get(), u"Configuratore_PL", 12);
        // Counts the signals, so a test can tell one end of programming from two.
        QObject::connect(
            module.get(), &DeviceObject::gatewayProgrammed, [this] { ++programmedByOthers; });
    }

    std::unique_ptr<ModScenari> module = make<ModScenari>();
    int programmedByOthers = 0;
};

TEST_F(ModScenariTest, SendsItsCommandsToItsPoint)
{
    EXPECT_TRUE(module->StartScenarioProgramm(5));
    EXPECT_TRUE(module->StopScenarioProgramm(5));
    EXPECT_TRUE(module->RunScenarioProgramm(5));
    EXPECT_TRUE(module->DeleteSingleScenario(5));
    EXPECT_TRUE(module->DeleteAllScenario());
    EXPECT_TRUE(module->LockModule());
    EXPECT_TRUE(module->UnlockModule());
    // These look into the list before takeSent empties it.
    EXPECT_EQ(sent[0].ServiceType, 9);
    EXPECT_EQ(sent[2].ServiceType, -1);
    // Room 1 and point 12 are written with two digits each, as 0112.
    EXPECT_THAT(takeSent(),
        ElementsAre("*0*40#5*0112##", "*0*41#5*0112##", "*0*5*0112##", "*0*42#5*0112##",
            "*0*42*0112##", "*0*43*0112##", "*0*44*0112##"));

    LetProp(module.get(), u"LivelloQBL", 4);
    LetProp(module.get(), u"AddInterFaceQBL", 2);
    int step = 6;
    module->VerStato(true, step, 3);
    EXPECT_EQ(sent.value(0).TAG, "PP,7,3");
    module->StartScenarioProgramm(5);
    EXPECT_THAT(takeSent(), ElementsAre("*#0*0112#4#02##", "*0*40#5*0112#4#02##"));
}

TEST_F(ModScenariTest, TellsWhenNothingWasSent)
{
    LetProp(module.get(), u"Azionabile", false);
    EXPECT_FALSE(module->StartScenarioProgramm(5));
    LetProp(module.get(), u"Azionabile", true);
    // A negative result from the sender means that the command didn't go out.
    qbl->sender = [](const VelkCommand &) { return -100; };
    EXPECT_FALSE(module->StartScenarioProgramm(5));
    // The failed start above must not mark this programming as the object's own, or its end would
    // go unsignalled.
    receive("*0*40#5*0112##");
    EXPECT_EQ(programmedByOthers, 0) << "not until it is done";
    receive("*0*41#5*0112##");
    EXPECT_EQ(programmedByOthers, 1);
    qbl->GOOnLine(false);
    EXPECT_FALSE(module->RunScenarioProgramm(5));
}

TEST_F(ModScenariTest, FollowsTheModule)
{
    // Each row starts from the state the last one left. The three 41 frames that expect
    // Programming aren't meant for this module: another point, no address, and one behind an
    // interface.
    const struct
    {
        const char *frame;
        int status;
        bool isLocked;
    } cases[] = {
        {"*0*44*0112##", ModScenari::Off, false},
        {"*0*45*0112##", ModScenari::Ready, false},
        {"*0*40#5*0112##", ModScenari::Programming, false},
        {"*0*41*112##", ModScenari::Programming, false}, // Room 11, point 2.
        {"*0*41##", ModScenari::Programming, false},
        {"*0*41*0112#4#02##", ModScenari::Programming, false},
        {"*0*41*0112##", ModScenari::Ready, false},
        {"*0*43*0112##", ModScenari::Ready, true},
    };
    module->forgetRun();
    for (const auto &c : cases) {
        receive(c.frame);
        EXPECT_EQ(module->Status(), c.status) << c.frame;
        EXPECT_EQ(module->MSLock, c.isLocked) << c.frame;
    }
    // Of all the rows, just the matching 41 after a 40 ends a programming.
    EXPECT_EQ(programmedByOthers, 1);

    // Losing the gateway leaves the lock as it was, while CleanUPData sets it.
    module->MSLock = false;
    loseGateway();
    EXPECT_EQ(module->Status(), ModScenari::Unknown);
    EXPECT_FALSE(module->MSLock);
    module->CleanUPData();
    EXPECT_EQ(module->Status(), ModScenari::Off);
    EXPECT_TRUE(module->MSLock) << "until the module tells that it isn't";
}

TEST_F(ModScenariTest, KnowsItsOwnProgramming)
{
    module->StartScenarioProgramm(5);
    receive("*0*40#5*0112##*0*41#5*0112##");
    EXPECT_EQ(programmedByOthers, 0);
    // The own start was used up by the first end. This round counts as someone else's, and the
    // repeated 41 adds nothing.
    receive("*0*40#5*0112##*0*41#5*0112##*0*41#5*0112##");
    EXPECT_EQ(programmedByOthers, 1);
}
