#include "objects/sound/Sorgente.h"

#include "DeviceTest.h"
#include "toolkit/Members.h"

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class SorgenteTest : public DeviceTest
{
protected:
    /// A radio; as a matrix its first two sources are radios.
    SorgenteTest()
    {
        source->TipoSorgente = Sorgente::Radio;
        source->SetMMSource(1, true, "Kitchen radio", Sorgente::Radio);
        source->SetMMSource(2, true, "Radio", Sorgente::Radio);
        source->SetMMSource(3, true, "Player", Sorgente::Input);
    }

    const MMSource &matrix(int number) const { return *source->GetMMSource(number); }
    QList<int> roomMasks() const
    {
        return {matrix(1).RoomMask, matrix(2).RoomMask, matrix(3).RoomMask, matrix(4).RoomMask};
    }

    std::unique_ptr<Sorgente> source = make<Sorgente>();
};

TEST_F(SorgenteTest, FollowsASingleTuner)
{
    receive("*16*3*103##");
    EXPECT_EQ(source->Status(), 0);
    EXPECT_EQ(source->NumSourceActive(), 3);
    receive("*16*0*101##");
    EXPECT_EQ(source->Status(), 1);
    EXPECT_THAT(takeSent(), ElementsAre("*16*101*101##"));

    receive("*#16*101*6*0*101300##*#16*101*7*0*4##*#16*101*8*72*105*10*x*300*128##");
    EXPECT_EQ(source->Freq(), 101.3);
    EXPECT_EQ(source->Channel(), 4);
    EXPECT_EQ(source->RDS_TEXT(), QString::fromUtf8("Hi €"));
    receive("*#16*101*6*4*87500##*#16*102*6*0*87500##*#22*2#1*5*1*9000##");
    EXPECT_EQ(source->Freq(), 101.3);

    receive("*#1022*5#2#1*4*0*2##*#1022*5#2#1*7*V1.0##*#1022*4#2#1*7*x##*#1022*2#1*7*x##");
    EXPECT_EQ(source->NumRadioChannels(), 1);
    EXPECT_EQ(GetProp(source.get(), u"Diagnostic"), "V1.0");
    receive("*16*13*101##");
    EXPECT_EQ(source->Status(), 0);
}

/// Amplifier 2/1 isn't source 1.
TEST_F(SorgenteTest, FollowsAMatrixWithoutItsAmplifiers)
{
    source->setSystemType(1);
    receive("*#22*2#1*12*1##*#22*3#2#1*12*0##*#22*5#2#2*12*1##*#22*2#5*12*1##");
    EXPECT_EQ(matrix(1).State, 1);
    EXPECT_EQ(matrix(2).State, 1);
    receive("*#22*2#1*5*1*10130##*#22*2#2*11*2*9990*7##*#22*2#1*6*4##*#22*2#1*10*72*105##");
    EXPECT_EQ(matrix(1).tuner.megahertz(), 101.3);
    EXPECT_EQ(matrix(1).tuner.station, 4);
    EXPECT_EQ(matrix(1).tuner.text, "Hi");
    EXPECT_EQ(matrix(2).tuner.band, 2);
    EXPECT_EQ(matrix(2).tuner.station, 7);
    receive("*#22*2#1*5*0*9000##*16*3*101##*#22*2#1*5*1##*#22*2#1*12##");
    EXPECT_EQ(matrix(1).State, 1);
    EXPECT_EQ(matrix(1).tuner.megahertz(), 101.3);
    EXPECT_EQ(source->NumSourceActive(), 0);
}

TEST_F(SorgenteTest, LetsARoomListenToOneSource)
{
    source->setSystemType(1);
    struct Case
    {
        const char *frame;
        QList<int> masks;
    };
    const Case cases[] = {
        {"*#22*2#2*13*0*1*0*1*0*0*0*0*0*0##", {0, 0b101, 0, 0}},
        {"*22*2#4#3*2#1##", {0b100, 0b1, 0, 0}},
        {"*22*2#4#9*2#1##", {0b100, 0b1, 0, 0}},
        {"*#22*2#1*13*0*1##", {0b100, 0b1, 0, 0}},
        {"*22*2#4#2*2#5##", {0b100, 0b1, 0, 0}},
        {"*#22*2#1*13*0*1*0*0*0*0*0*0*0*1##", {0b1, 0, 0, 0}},
    };
    for (const Case &c : cases) {
        receive(c.frame);
        EXPECT_EQ(roomMasks(), c.masks) << c.frame;
    }
}

TEST_F(SorgenteTest, SendsTheCommandsOfBothSystems)
{
    struct Case
    {
        std::function<void()> command;
        QStringList single;
        QStringList matrix;
    };
    const Case cases[] = {
        {[&] { source->ChangeSourse(); }, {"*16*23*100##"}, {"*16*23*100##"}},
        {[&] { source->ONSourceMM(2); }, {}, {"*22*1#4#1#2#2##"}},
        {[&] { source->UpdateFreq(2); }, {"*#16*103*6##"}, {"*#22*2#2*5##"}},
        {[&] { source->ScanFreq(1, 2, 2); }, {"*16*5000*103##"}, {"*22*5*2#2##"}},
        {[&] { source->ScanFreq(2, 1, 2); }, {"*16*5101*103##"}, {"*22*6#1*2#2##"}},
        {[&] { source->ChangeStation(2, 2); }, {"*16*6101*103##"}, {"*22*10*2#2##"}},
        {[&] { source->ChangeStation(3, 2); }, {}, {}},
        {[&] { source->SetStation(2, 2); }, {"*#16*103*#7*2##"}, {"*#22*2#2*#6*2##"}},
        {[&] { source->SetStation(7, 2); }, {"*#22*2#3*#6*7##"}, {"*#22*2#2*#6*7##"}},
        {[&] { source->SaveFreq(4, 2); }, {"*#16*103*#10*4##"}, {"*22*33#4*2#2##"}},
        {[&] { source->SaveFreq(8, 2); }, {"*22*33#8*2#3##"}, {"*22*33#8*2#2##"}},
        {[&] { source->UpdateAmb(); }, {}, {"*#22*6*13##"}},
        {[&] { source->SetMMAmb(2, 5); }, {}, {"*22*35#4#5#2*3#5#0##"}},
        {[&] { source->GetDiagnostic(); }, {"*#1022*2#3*7##"},
            {"*#1022*2#1*7##", "*#1022*2#2*7##", "*#1022*2#3*7##"}},
    };
    source->Canale = 3;
    for (const int type : {0, 1}) {
        source->setSystemType(type);
        for (const Case &c : cases) {
            c.command();
            EXPECT_EQ(takeSent(), type == 0 ? c.single : c.matrix);
        }
    }
    loseGateway();
    source->ScanFreq(1, 1, 2);
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(SorgenteTest, ShowsWhereItSearches)
{
    receive("*#16*101*6*0*108000##");
    source->ScanFreq(Sorgente::Up, Sorgente::Step);
    EXPECT_EQ(source->Freq(), 87.5);
    source->ScanFreq(Sorgente::Up, Sorgente::Search);
    EXPECT_EQ(source->RDS_TEXT(), "SEEKING >>");
    receive("*#16*101*6*0*99950##");
    EXPECT_EQ(source->RDS_TEXT(), "");

    source->setSystemType(1);
    receive("*#22*2#2*5*1*10800##");
    source->ScanFreq(Sorgente::Up, Sorgente::Step, 2);
    EXPECT_EQ(matrix(2).tuner.megahertz(), 108);
}

TEST_F(SorgenteTest, AsksForWhatTunersKnow)
{
    int step = 10;
    source->VerStato(true, step, 4);
    EXPECT_EQ(sent.value(0).TAG, "DIFF,11,4");
    EXPECT_THAT(takeSent(), ElementsAre("*#1022*2#1*4##", "*#16*101*7##", "*#16*101*6##"));
    source->TipoSorgente = Sorgente::Input;
    source->VerStato(true, step, 4);
    EXPECT_THAT(sent, IsEmpty());

    source->setSystemType(1);
    source->SetMMSource(2, false, {}, Sorgente::Radio);
    source->VerStato(true, step, 4);
    EXPECT_THAT(takeSent(),
        ElementsAre("*#22*6*12##", "*#22*6*13##", "*#22*6*6##", "*#22*6*5##", "*#1022*2#1*4##",
            "*22*31*2#1##"));
    ServerEntry entry;
    source->IsMasterAllarm = 1; // Another object asks.
    source->joinGateway(entry);
    source->VerStato(true, step, 4);
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(SorgenteTest, ForgetsWhatWasReportedAlone)
{
    source->setSystemType(1);
    qbl->Upd_WSStato(0, gateway, {}, 1);
    receive("*#1022*5#2#1*7*V1.0##*#1022*5#2#1*4*0*3##*#22*2#1*5*2*9000##");
    source->CleanUPData();
    EXPECT_EQ(matrix(1).tuner.band, 1);
    EXPECT_EQ(matrix(1).Diagnostic, "V1.0");
    EXPECT_EQ(matrix(1).Descri, "Kitchen radio");
    EXPECT_EQ(source->Status(), 1);
    loseGateway();
    EXPECT_EQ(matrix(1).Diagnostic, "");
    EXPECT_EQ(matrix(1).NumRadioChannels, 2);
    EXPECT_EQ(source->Status(), 2);
}

TEST_F(SorgenteTest, NumbersSourcesAndRooms)
{
    EXPECT_EQ(matrix(4).Descri, "Source 4");
    EXPECT_EQ(source->GetMMAmbiente(8), "Room 8");
    EXPECT_FALSE(
        source->GetMMSource(5) || source->GetMMAmbiente(0) || source->SetMMAmbiente(9, {}));
}
