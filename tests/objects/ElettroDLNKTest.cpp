/*
 * Checks a load in two roles: one controlled by the central unit, and one with its own managed
 * actuator. Frames go in through receive, and the tests read the load's state, counters, signals,
 * alarms and the commands it sends. The type decides which addresses and commands are accepted,
 * and the fixture registers a web server, without which forcing is refused.
 */
#include "objects/household/ElettroDLNK.h"

#include "DeviceTest.h"
#include "connection/WebServer.h"
#include "toolkit/Members.h"

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class ElettroDLNKTest : public DeviceTest
{
protected:
    ElettroDLNKTest()
    {
        qbl->addWebServer(webServer);
        QObject::connect(
            load.get(), &ElettroDLNK::StatusChanged, [this](int state) { states.append(state); });
    }
    // The connector is told to let go of the web server before the members are destroyed.
    ~ElettroDLNKTest() override { qbl->removeWebServer(webServer); }

    void makeManaged()
    {
        // The type has to come first: with the type a load starts with, address 12 would be
        // refused.
        load->setActuatorType(ElettroDLNK::Managed);
        load->setADDCarico(12);
    }

    std::shared_ptr<WebServer> webServer = std::make_shared<WebServer>();
    std::unique_ptr<ElettroDLNK> load = make<ElettroDLNK>();
    QList<int> states;
};

TEST_F(ElettroDLNKTest, FollowsTheCentralUnit)
{
    load->setADDCarico(5);
    // The repeated 0, the load 15 and the unknown 7 change nothing, so three states remain. The
    // alarm starts with the 0 and ends with the 2; the first 1 has no alarm to end.
    receive("*3*1*#5##*3*0*#5##*3*0*#5##*3*1*#15##*3*2*#5##*3*7*#5##");
    EXPECT_THAT(states, ElementsAre(2, 1, 4));
    EXPECT_EQ(load->lcStatus(), 1);
    EXPECT_THAT(takeAlarms(), ElementsAre("+detached: OFF", "-detached: ON"));

    int step = 2;
    load->VerStato(true, step, 7);
    EXPECT_EQ(load->lcStatus(), 3);
    ASSERT_EQ(sent.size(), 1);
    EXPECT_EQ(sent[0].TAG, "LOAD,3");
    EXPECT_THAT(takeSent(), ElementsAre("*#3##"));
    receive("*3*2*#5##");
    EXPECT_EQ(states.last(), 4) << "the answer counts even when nothing has changed";
    load->forgetRun();
    EXPECT_EQ(load->Status(), 0);
}

TEST_F(ElettroDLNKTest, FollowsItsOwnActuator)
{
    makeManaged();
    // The second frame is for 7121, another address, and the third breaks off after two values;
    // the state of the first one has to stand.
    receive("*#18*712#0*71*0*1*0*0*0*0##*#18*7121#0*71*1*0*0*0*0*0##*#18*712#0*71*1*0##");
    EXPECT_TRUE(load->StatoAbilitazione() && load->StatoForzatura());
    EXPECT_EQ(load->Status(), ElettroDLNK::On);
    EXPECT_EQ(load->EContatore1(), -1);

    // After the count come day, month, year, hour and minute: 24, 12, 2026, 9, 30. A date of zeros
    // is kept as an invalid one.
    receive(
        "*#18*712#0*72#1*12500*24*12*2026*9*30##*#18*712#0*72#2*7*0*0*0*0*0##*#18*712#0*113*850##");
    EXPECT_EQ(load->EContatore1(), 12500);
    EXPECT_EQ(load->DateContatore1(), QDateTime({2026, 12, 24}, {9, 30}));
    EXPECT_EQ(load->EContatore2(), 7);
    EXPECT_FALSE(load->DateContatore2().isValid());
    EXPECT_EQ(load->DateUpdContatori(), Clock::now());
    EXPECT_EQ(load->Energia(), 850);

    // A refresh forgets the counters but not the power: the 858 is the new 8 plus the 850 from
    // before.
    load->RefreshCounters();
    receive("*#18*712#0*72#2*8*0*0*0*0*0##");
    EXPECT_EQ(load->EContatore1(), -1) << "the old one would stand under the new time";
    EXPECT_EQ(load->EContatore2() + load->Energia(), 858);

    // Cleaning up drops the forcing and the power, yet the load still shows as on.
    load->CleanUPData();
    EXPECT_FALSE(load->StatoForzatura());
    EXPECT_EQ(load->Energia(), -1);
    EXPECT_EQ(load->Status(), ElettroDLNK::On);
}

TEST_F(ElettroDLNKTest, SendsItsCommands)
{
    makeManaged();
    // The calls run from left to right and stop at the first that fails, so the frames come in
    // this order. A duration of 0 leaves out the number after 73#.
    EXPECT_TRUE(load->ForcingActuator(30) && load->ForcingActuator(0) && load->ForcingEndActuator()
        && load->ResetCounter(1) && load->RefreshCounters());
    load->GetAID();
    load->GetDiagnostic();
    EXPECT_THAT(takeSent(),
        ElementsAre("*18*73#30*712#0##", "*18*73#*712#0##", "*18*74*712#0##", "*18*75#1*712#0##",
            "*#18*712#0*72#1##", "*#18*712#0*72#2##", "*#1018*#0*13##", "*#1018*712*7##"));
    // The last frame comes from address 13 and must not replace the 77.
    receive("*#1018*712#0*7*0110##*#1018*712#0*13*77##*#1018*713#0*13*78##");
    EXPECT_EQ(GetProp(load.get(), u"Diagnostic"), "0110");
    EXPECT_EQ(GetProp(load.get(), u"AID"), "77");

    // With version 0 the actuator is asked neither for counters nor for automatic updates.
    load->ActuatorVerBType = 0;
    EXPECT_FALSE(load->RefreshCounters() || load->StartAutomaticUpdate());
    load->setActuatorType(ElettroDLNK::Controlled);
    EXPECT_FALSE(load->ForcingActuator(30) || load->ResetCounter(1));
    qbl->removeWebServer(webServer);
    EXPECT_FALSE(load->Forza());
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(ElettroDLNKTest, KeepsTheActuatorTellingWhileWanted)
{
    makeManaged();
    const QString ended = "*#18*712#0*1200#1*0##";
    const QString start = "*#18*712#0*#1200#1*255##";
    receive(ended);
    EXPECT_THAT(sent, IsEmpty());
    load->StartAutomaticUpdate();
    // While updates are wanted, each notice of their end is answered with a new start, and
    // CleanUPData doesn't cancel the wish.
    receive(ended);
    load->CleanUPData();
    receive(ended);
    EXPECT_THAT(takeSent(), ElementsAre(start, start, start));
    loseGateway();
    returnGateway();
    EXPECT_THAT(takeSent(), ElementsAre(start));
    load->StopAutomaticUpdate();
    // Drops whatever the stop has sent, so that only a wrong restart would show below.
    takeSent();
    returnGateway();
    receive(ended);
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(ElettroDLNKTest, TakesOnlyAddressesOfItsType)
{
    // Gives the address kept after an attempt; a refused one leaves the old address in place. Zero
    // is accepted for a managed actuator only.
    const auto addressAfter = [&](int address) {
        load->setADDCarico(address);
        return load->ADDCarico();
    };
    EXPECT_EQ(addressAfter(8), 8);
    EXPECT_EQ(addressAfter(9), 8);
    EXPECT_EQ(addressAfter(0), 8);
    load->setActuatorType(ElettroDLNK::Managed);
    EXPECT_EQ(addressAfter(63), 63);
    EXPECT_EQ(addressAfter(64), 63);
    EXPECT_EQ(addressAfter(0), 0);
}
