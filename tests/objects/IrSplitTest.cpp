/*
 * Sets a split air conditioner to wanted values and reads back the frames it sends, then feeds it
 * reports and reads its running values. Both directions share the unit's running record: a report
 * fills it, and a new setting is fitted to it before it goes out. The last test compares
 * identities, which tell units of the same zone apart.
 */
#include "objects/airconditioning/IrSplit.h"

#include "DeviceTest.h"

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class IrSplitTest : public DeviceTest
{
protected:
    IrSplitTest()
    {
        unit->Configuratore_ZA = 1;
        unit->Configuratore_ZB = 2;
    }

    std::unique_ptr<IrSplit> unit = make<IrSplit>();
};

TEST_F(IrSplitTest, SendsSettingsThatFitTheState)
{
    // A wanted -1 leaves a field out. Mode 5 sends the running 235 instead of the wanted 260.
    // Starting from mode 0 sends speed and swing as 0, and a running temperature of 0 becomes 200.
    const struct
    {
        IrSplit::Running running;
        IrSplit::Running wanted;
        const char *frame;
    } cases[] = {
        {{2, 235, 1, 1}, {-1, 240, -1, -1}, "*#4*3#12#1*#22**240**##"},
        {{2, 235, 1, 1}, {0, -1, -1, -1}, "*#4*3#12#1*#22*0***##"},
        {{1, 235, 1, 1}, {5, 260, -1, -1}, "*#4*3#12#1*#22*5*235**##"},
        {{0, 235, 1, 1}, {5, -1, -1, -1}, "*#4*3#12#1*#22*5*235*0*0##"},
        {{0, 0, 1, 1}, {2, 260, 3, 1}, "*#4*3#12#1*#22*2*200*0*0##"},
        {{-1, -1, -1, -1}, {2, 260, -1, -1}, "*#4*3#12#1*#22*2*260**##"},
    };
    for (const auto &[running, wanted, frame] : cases) {
        unit->running = running;
        EXPECT_TRUE(unit->MakeSetUp(wanted.Mode, wanted.Temp, wanted.Speed, wanted.Swing));
        EXPECT_THAT(takeSent(), ElementsAre(frame));
    }
    EXPECT_TRUE(unit->MakeSetUp(-1, -1, -1, -1));
    qbl->TipoMedia = 1;
    EXPECT_FALSE(unit->MakeSetUp(1, 1, 1, 1));
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(IrSplitTest, FollowsItsUnit)
{
    int step = 16;
    // The tag carries the raised step, so 16 gives 17.
    unit->VerStato(true, step, 3);
    EXPECT_EQ(sent.value(0).TAG, "TERMO,17,3");
    EXPECT_THAT(takeSent(), ElementsAre("*#4*3#12#1*22##"));
    EXPECT_EQ(unit->shownPicture().look, Look::Unknown);

    const auto values = [this] {
        return QList{
            unit->running.Mode, unit->running.Temp, unit->running.Speed, unit->running.Swing};
    };
    // Neither frame counts: 012 isn't 12, and #2 is another unit.
    receive("*#4*3#012#1*22*1*210*3*1##*#4*3#12#2*22*1*210*3*1##");
    EXPECT_THAT(values(), ElementsAre(0, 0, 0, 0)) << "others";
    receive("*#4*3#12#1*22*2*245*1*0##*#4*3#12#1*22*1*210*3*1##");
    EXPECT_THAT(values(), ElementsAre(1, 210, 3, 1));
    // Empty fields keep what was known, so 210 and swing 1 stay.
    receive("*#4*3#12#1*22*2**1*##");
    EXPECT_THAT(values(), ElementsAre(2, 210, 1, 1));
    EXPECT_EQ(unit->shownPicture().look, Look::On);

    loseGateway();
    EXPECT_THAT(values(), ElementsAre(-1, -1, -1, -1));
    EXPECT_EQ(unit->shownPicture().look, Look::Unknown);
    unit->forgetRun();
    EXPECT_EQ(unit->shownPicture().look, Look::Off);
}

TEST_F(IrSplitTest, IsAskedBesideOthersOfItsZone)
{
    const auto other = make<IrSplit>();
    other->Configuratore_ZA = 1;
    other->Configuratore_ZB = 2;
    EXPECT_EQ(other->identity(), unit->identity());
    other->Configuratore_N = 2;
    EXPECT_NE(other->identity(), unit->identity());
    other->setProperty("Configuratore_N", 1);
    // Neither value is taken over, so the identity still matches.
    for (const int none : {-1, 70'000})
        other->setProperty("Configuratore_ZA", none);
    EXPECT_EQ(other->identity(), unit->identity());
}
