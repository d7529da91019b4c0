#include "objects/household/PPTSTAT.h"

#include "DeviceTest.h"
#include "toolkit/Members.h"

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class PPTSTATTest : public DeviceTest
{
protected:
    PPTSTATTest() { contact->setNumContact(7); }

    std::unique_ptr<PPTSTAT> contact = make<PPTSTAT>();
};

TEST_F(PPTSTATTest, ShowsWhatItsOwnAddressReports)
{
    struct Case
    {
        const char *frame;
        int state;
    };
    for (const auto &[frame, state] :
        {Case{"*25*32#1*37##", 1}, {"*25*31#1*317##", 1}, {"*25*31*37##", 0}, {"*25*32#0*37##", 1},
            {"*25*33#1*37##", 1}, {"*25*31#0*37##", 0}}) {
        receive(frame);
        EXPECT_EQ(contact->Status(), state) << frame;
    }
    loseGateway();
    EXPECT_EQ(contact->Status(), 2);
    contact->setNumContact(256);
    EXPECT_EQ(contact->NumContact(), 7);
}

TEST_F(PPTSTATTest, AsksOnlyForItsGroup)
{
    int step = 2;
    contact->VerStato(true, step, 5);
    EXPECT_EQ(contact->Status(), 2);
    ASSERT_EQ(sent.size(), 1);
    EXPECT_EQ(sent[0].TAG, "ILL,3,5");
    EXPECT_THAT(takeSent(), ElementsAre("*#25*37##"));
    contact->IsMasterAllarm = 1;
    contact->VerStato(true, step, 6);
    EXPECT_THAT(sent, IsEmpty());
    EXPECT_EQ(step, 3);
}

TEST_F(PPTSTATTest, RaisesTheAlarmsOfItsStates)
{
    contact->AllarmON = contact->AllarmOFF = true;
    receive("*25*32#1*37##*25*31#1*37##*25*32#1*37##");
    EXPECT_THAT(
        takeAlarms(), ElementsAre("+on: ON", "-on: OFF", "+off: OFF", "-off: ON", "+on: ON"));
    contact->IsMasterAllarm = 1;
    receive("*25*31#1*37##");
    EXPECT_THAT(alarms, IsEmpty());
}

/// The door was closed while the gateway was away.
TEST_F(PPTSTATTest, AnswersEndAnAlarmThatIsOverAndBeginNone)
{
    contact->AllarmON = true;
    receive("*25*32#0*37##");
    EXPECT_THAT(alarms, IsEmpty());
    receive("*25*32#1*37##");
    loseGateway();
    receive("*25*32#0*37##");
    EXPECT_THAT(takeAlarms(), ElementsAre("+on: ON"));
    EXPECT_TRUE(contact->IsAllarmed());
    receive("*25*31#0*37##");
    EXPECT_THAT(takeAlarms(), ElementsAre("-on: OFF"));
    EXPECT_FALSE(contact->IsAllarmed());
}
