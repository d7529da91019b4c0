#include "objects/sound/Ampli.h"

#include "DeviceTest.h"
#include "skin/SkinValue.h"
#include "toolkit/Members.h"
#include "toolkit/Units.h"

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class AmpliTest : public DeviceTest
{
protected:
    AmpliTest()
    {
        ampli->Configuratore_A = 2;
        ampli->Configuratore_PF = 1;
    }

    void click()
    {
        ampli->press(ampli->pictureArea().center());
        ampli->release(ampli->pictureArea().center());
        ampli->click();
    }

    std::unique_ptr<Ampli> ampli = make<Ampli>();
};

TEST_F(AmpliTest, SwitchesWithAClick)
{
    click();
    receive("*16*3*21##");
    click();
    EXPECT_THAT(takeSent(), ElementsAre("*16*3*21##", "*16*13*21##"));
    EXPECT_EQ(ampli->Status(), 1);
    receive("*16*13*021##*#22*3#2#1*12*0##*16*13*22##");
    EXPECT_EQ(ampli->Status(), 1) << "none of them is its own";

    ampli->setAmpliType(Ampli::Power);
    click();
    receive("*#22*3#02#1*12*0##");
    click();
    EXPECT_THAT(takeSent(), ElementsAre("*22*0#4#2*3#2#1##", "*22*1#4#2*3#2#1##"));

    ampli->press(ampli->layout().picture.center());
    ampli->InhibitClick = true; // A long press has opened the console.
    ampli->click();
    ampli->press(ampli->layout().bar.center());
    ampli->click();
    loseGateway();
    click();
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(AmpliTest, StepsTheVolumeWhileHeldAndReported)
{
    receive("*#16*21*1*12##");
    ampli->pressVolume(1);
    clock.advance(10'000);
    EXPECT_THAT(takeSent(), ElementsAre("*#16*21*#1*13##")) << "nothing was reported";
    receive("*#16*21*1*13##");
    clock.advance(300);
    receive("*#16*21*1*14##");
    clock.advance(300);
    EXPECT_THAT(takeSent(), ElementsAre("*#16*21*#1*14##", "*#16*21*#1*15##"));
    ampli->releaseVolume();
    receive("*#16*21*1*15##");
    clock.advance(10'000);
    EXPECT_THAT(sent, IsEmpty());

    receive("*#16*21*1*31##*#16*21*1*32##");
    ampli->pressVolume(1);
    EXPECT_THAT(sent, IsEmpty());
    EXPECT_EQ(ampli->volume(), 31);
}

/// The gateway is slow.
TEST_F(AmpliTest, CountsTapsFromWhatWasAskedLast)
{
    QString tag;
    const auto tap = [&](int direction) {
        clock.advance(100);
        ampli->pressVolume(direction);
        ampli->releaseVolume();
        tag = sent.value(0).TAG;
        return takeSent().join("");
    };
    receive("*#16*21*1*12##");
    tap(1);
    tap(1);
    receive("*#16*21*1*13##");
    EXPECT_EQ(tap(1), "*#16*21*#1*15##");
    receive("*#16*21*1*14##*#16*21*1*15##*#16*21*1*20##");
    EXPECT_EQ(tap(-1), "*#16*21*#1*19##") << "changed at the device";
    EXPECT_EQ(tap(1), "*#16*21*#1*20##");
    receive("*#16*21*1*19##");
    EXPECT_EQ(tap(1), "*#16*21*#1*21##") << "though it was that loud before";
    receive("*#16*21*1*20##*#16*21*1*21##*#16*21*1*5##");
    EXPECT_EQ(tap(1), "*#16*21*#1*6##");

    const QString earlier = tag;
    tap(1);
    receive("*#*0##", earlier);
    EXPECT_EQ(tap(1), "*#16*21*#1*8##");
    receive("*#*0##", tag);
    EXPECT_EQ(tap(1), "*#16*21*#1*6##") << "refused";
    clock.advance(10'000);
    EXPECT_EQ(tap(1), "*#16*21*#1*6##") << "lost on its way";
    receive("*16*13*21##");
    tap(1);
    receive("*16*3*21##");
    EXPECT_EQ(tap(1), "*#16*21*#1*6##") << "ignored while it was off";

    ampli->SetSetPoint(Ampli::Volume, "20");
    EXPECT_EQ(takeSent().join("") + tap(1), "*#22*3#2#1*#1*20##*#16*21*#1*21##");
}

/// A loss takes the shown volume away; going on from there would make the music jump.
TEST_F(AmpliTest, EndsHeldStepsWithEveryLoss)
{
    int step = -1;
    const std::function<void()> losses[] = {[&] { ampli->VerStato(false, step, -1); },
        [&] { ampli->CleanUPData(); }, [&] { loseGateway(); }, [&] { qbl->GOOnLine(false); }};
    for (const auto &lose : losses) {
        qbl->GOOnLine(true);
        receive("*#16*21*1*20##");
        ampli->pressVolume(1);
        EXPECT_THAT(takeSent(), ElementsAre("*#16*21*#1*21##"));
        lose();
        clock.advance(10'000);
        EXPECT_THAT(sent, IsEmpty());
    }
}

TEST_F(AmpliTest, StepsAPowerAmplifierFromWhereItPlays)
{
    ampli->setAmpliType(Ampli::Power);
    receive("*#22*3#2#1*1*20##");
    ampli->pressVolume(1);
    EXPECT_THAT(takeSent(), ElementsAre("*#22*3#2#1*#1*21##"));
}

TEST_F(AmpliTest, KeepsTheSettingsOfAPowerAmplifier)
{
    ampli->setAmpliType(Ampli::Power);
    struct Case
    {
        const char *frame;
        int setPoint;
        int value;
    };
    const Case cases[] = {
        {"*#22*3#2#1*12*00##", Ampli::PowerState, 1},
        {"*#22*7#5#3#2#1*2*5##", Ampli::Treble, 0}, // Five pieces.
        {"*#22*2#2#1*2*5##", Ampli::Treble, 0},     // A source.
        {"*#22*5#2#1*12*0##", Ampli::PowerState, 1},
        {"*#22*3#2#1*2*5##", Ampli::Treble, 5},
        {"*#22*3#2#1*4*-3##", Ampli::Bass, -3},
        {"*#22*3#2#1*17*05##", Ampli::BalanceLevel, 5},
        {"*#22*3#2#1*17*110##", Ampli::BalanceSide, 1},
        {"*#22*3#2#1*18*1*5##", Ampli::Level3D, 5},
        {"*#22*3#2#1*18*0*5##", Ampli::Level3D, 0},
        {"*#22*3#2#1*20*1##", Ampli::Loudness, 1},
        {"*#22*3#2#1*21*1*2*3*4*5*6*7*8##", Ampli::LastBand, 8},
        {"*#22*3#2#1*21#2*7*7*7##", Ampli::FirstBand + 3, 7},
        {"*#22*3#2#1*21#3*9*-9*9##", Ampli::LastBand, -9},
        {"*#22*3#2#1*19*17##", Ampli::Curve, 17},
        {"*#22*3#2#1*23*2##", Ampli::UserCurves, 2},
    };
    for (const Case &c : cases) {
        receive(c.frame);
        EXPECT_EQ(ampli->GetSetPoint(c.setPoint), c.value) << c.frame;
    }
    const QStringList curves = ampli->GetCurves();
    EXPECT_EQ(curves[16], "User 2");
    EXPECT_EQ(curves[17], "");
    EXPECT_EQ(curves[1], "No equalization");
    receive("*#1022*5#3#2#1*7*0110##*#1022*3#2#1*7*x##");
    EXPECT_EQ(GetProp(ampli.get(), u"Diagnostic"), "0110");
}

TEST_F(AmpliTest, WritesSettings)
{
    receive("*#22*3#2#1*21*1*2*3*4*5*6*7*8##");
    struct Case
    {
        int setPoint;
        const char *value;
        QStringList frames;
    };
    const Case cases[] = {
        {Ampli::Volume, "12", {"*#22*3#2#1*#1*12##"}},
        {Ampli::Treble, "6", {"*#22*3#2#1*#2*6##"}},
        {Ampli::Bass, "6", {"*#22*3#2#1*#4*6##"}},
        {Ampli::Level3D, "4", {"*#22*3#2#1*#18*1*4*0##"}},
        {Ampli::BalanceLevel, "010", {"*#22*3#2#1*#17*010##"}},
        {Ampli::FirstBand + 2, "-3", {"*#22*3#2#1*#21*0*0*-3*0*0*0*0*0##"}},
        {Ampli::Loudness, "0", {}},
        {Ampli::Loudness, "1", {"*#22*3#2#1*#20*1##"}},
        {Ampli::PowerState, "0", {"*22*0#4#2*3#2#1##"}},
        {Ampli::Effect3D, "1", {}},
        {Ampli::Curve, "1", {}},
        {19, "1", {}},
    };
    for (const Case &c : cases) {
        ampli->SetSetPoint(c.setPoint, c.value);
        EXPECT_EQ(takeSent(), c.frames) << c.setPoint;
    }
    EXPECT_EQ(ampli->GetSetPoint(Ampli::Curve), 2);
    for (int action = 0; action < 4; ++action)
        ampli->SetPreset(action, 17);
    EXPECT_THAT(takeSent(), ElementsAre("*22*55*3#2#1##", "*22*56*3#2#1##", "*22*57#17*3#2#1##"));
}

TEST_F(AmpliTest, AsksForItsState)
{
    int step = 10;
    ampli->VerStato(true, step, 4);
    EXPECT_EQ(ampli->Status(), 2);
    EXPECT_EQ(sent.value(0).TAG, "DIFF,11,4");
    EXPECT_THAT(takeSent(), ElementsAre("*#16*21*5##", "*#16*21*1##"));
    ampli->setAmpliType(Ampli::Power);
    ampli->VerStato(true, step, 4);
    EXPECT_EQ(step, 19);
    EXPECT_THAT(takeSent(),
        ElementsAre("*#22*3#2#1*12##", "*#22*3#2#1*2##", "*#22*3#2#1*20##", "*#22*3#2#1*17##",
            "*#22*3#2#1*21##", "*#22*3#2#1*23##", "*#22*3#2#1*1##"));
}

TEST_F(AmpliTest, MakesRoomForButtonsAndVolume)
{
    ampli->setTipoIMM(2);
    EXPECT_EQ(QSizeF(ampli->Width(), ampli->Height()), QSizeF(toTwips(120), toTwips(80)));
    EXPECT_EQ(ampli->pictureArea(), QRectF(toTwips(30), 0, toTwips(60), toTwips(60)));
    ampli->setTipoIMM(4);
    ampli->setSize({400, 200});
    EXPECT_EQ(ampli->layout().plus, QRectF(300, 0, 100, 150));
    EXPECT_EQ(ampli->layout().bar, QRectF(0, 150, 400, 50));
    ampli->SetProp({"HEIGHT", int(SkinType::Number), "2", "VOLUME"});
    EXPECT_EQ(ampli->layout().bar, QRectF(0, 150, 400, toTwips(2)));
    ampli->press({200, 190});
    ampli->click();
    EXPECT_THAT(sent, IsEmpty()) << "what lies below a lower bar isn't the picture";
}
