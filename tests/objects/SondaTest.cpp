#include "objects/climate/Sonda.h"

#include "DeviceTest.h"
#include "skin/SkinValue.h"
#include "toolkit/Members.h"

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class SondaTest : public DeviceTest
{
protected:
    /// Probe `slave` of a zone, 0 for its master; or an outdoor probe.
    std::unique_ptr<Sonda> probe(int type, int ZA, int ZB, int slave = 0)
    {
        auto result = make<Sonda>();
        LetProp(result.get(), u"ProbeType", type);
        LetProp(result.get(), u"Configuratore_ZA", ZA);
        LetProp(result.get(), u"Configuratore_ZB", ZB);
        LetProp(result.get(), u"Configuratore_SLA", slave);
        LetProp(result.get(), u"Configuratore_MOD", slave > 0 ? 1 : 0);
        return result;
    }

    std::unique_ptr<Sonda> master = probe(Sonda::Normal, 1, 2);
    std::unique_ptr<Sonda> withFan = probe(Sonda::FanCoil, 0, 3);
    std::unique_ptr<Sonda> slave = probe(Sonda::Normal, 0, 5, 1);
    std::unique_ptr<Sonda> outdoor = probe(Sonda::External, 3, 0);
};

TEST_F(SondaTest, ShowsItsTemperature)
{
    EXPECT_EQ(master->caption(), "??°C");
    receive("*#4*12*0*0215##");
    EXPECT_EQ(master->caption(), QString::fromUtf8("21.5°C"));
    EXPECT_EQ(master->shownPicture().look, Look::On);
    receive("*#4*12*0*1050##*#4*12*0*215##*#4*12*0##");
    EXPECT_EQ(master->caption(), QString::fromUtf8("-5°C"));

    receive("*#4*105*0*0198##*#4*5*0*0200##");
    EXPECT_EQ(slave->T_Measure(), 19.8);
    receive("*#4*30*0*0230##*#4*300*15*1*0125##");
    EXPECT_EQ(outdoor->T_Measure(), 12.5) << "zone 30 is another place";
    EXPECT_EQ(master->T_Measure(), -5);
}

TEST_F(SondaTest, KeepsWhatItsZoneReports)
{
    receive("*#4*12*14*0200##*#4*12*12*0215##*#4*12*13*11##*4*303*12##*4*1*#12##");
    EXPECT_EQ(master->T_SetPoint(), 20);
    EXPECT_EQ(master->T_SetPoint_OffSet(), 21.5);
    EXPECT_EQ(master->T_Offset(), 11);
    EXPECT_EQ(master->T_Mode(), 303);
    EXPECT_EQ(master->Status(), Sonda::Off) << "no temperature yet";

    receive("*#4*3*11*2##*#4*12*11*2##*4*102*5##");
    EXPECT_EQ(withFan->FAN_Mode(), 2);
    EXPECT_EQ(master->FAN_Mode(), -1);
    EXPECT_EQ(slave->T_Mode(), 102) << "a slave follows the mode of its zone";
}

TEST_F(SondaTest, AsksEachVariantInItsWay)
{
    const auto slaveWithFan = probe(Sonda::FanCoil, 1, 2, 3);
    const struct
    {
        Sonda *probe;
        QStringList request;
        const char *diagnostic;
    } cases[] = {
        {master.get(), {"*#4*12##"}, "*#1004*12*7##"},
        {withFan.get(), {"*#4*3##", "*#4*3*11##"}, "*#1004*3*7##"},
        {slave.get(), {"*#4*05*0##"}, "*#1004*105*7##"},
        {slaveWithFan.get(), {"*#4*012*0##", "*#4*012*11##"}, "*#1004*312*7##"},
        {outdoor.get(), {"*#4*300*15#1##"}, "*#1004*300*7##"},
    };
    for (const auto &c : cases) {
        int step = 7;
        c.probe->VerStato(true, step, 3);
        EXPECT_EQ(step, 7 + c.request.size());
        EXPECT_EQ(sent.value(0).TAG, "TERMO,8,3");
        EXPECT_EQ(takeSent(), c.request);
        c.probe->GetDiagnostic();
        EXPECT_THAT(takeSent(), ElementsAre(c.diagnostic));
    }
    receive("*#1004*105*7*0003##*#1004*012*13*0042##*#1004*12*13##");
    EXPECT_EQ(GetProp(slave.get(), u"Diagnostic"), "0003");
    EXPECT_EQ(GetProp(master.get(), u"AID"), "0042");

    qbl->TipoMedia = 1;
    int step = 0;
    receive("*#4*12*0*0215##");
    master->VerStato(true, step, 3);
    EXPECT_EQ(master->Status(), Sonda::On);
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(SondaTest, ForgetsWhatItCannotKnow)
{
    const auto measure = [this] { receive("*#4*12*0*0215##*#4*12*14*0200##*4*303*12##"); };
    int step = 0;
    measure();
    master->VerStato(false, step, 3);
    EXPECT_EQ(master->caption(), "??°C");
    EXPECT_EQ(master->T_Measure(), 21.5) << "kept until the answer";

    measure();
    master->CleanUPData();
    EXPECT_EQ(master->Status(), Sonda::On);
    EXPECT_EQ(master->caption(), "??°C");
    EXPECT_EQ(master->T_Mode(), 1);

    measure();
    loseGateway("192.168.1.36");
    EXPECT_EQ(master->Status(), Sonda::On);
    loseGateway();
    EXPECT_EQ(master->Status(), Sonda::Unknown);
    EXPECT_EQ(master->T_SetPoint(), 0);
    master->forgetRun();
    EXPECT_EQ(master->Status(), Sonda::Off);
}

TEST_F(SondaTest, TakesItsPartsFromTheSkin)
{
    const auto set = [this](const char *name, int type, const char *value, const char *parent,
                         const char *grandparent = "thermo_probe") {
        master->SetProp({name, type, value, parent, grandparent});
    };
    set("LEFT", 2, "50", "temperature");
    set("ForeColor", 4, "255", "TEMPERATURE");
    set("Size", 4, "12", "STDFONT", "TEMPERATURE");
    set("WIDTH", 6, "4", "SPEED2FANCOIL");
    set("LEFT", 1, "30", "SPEED2FANCOIL");
    set("ON_SLAVE", 1, "warm", "STATUS_IMG");
    EXPECT_EQ(master->lblTemp.Left, 50);
    EXPECT_EQ(master->lblTemp.ForeColor, 255);
    EXPECT_EQ(GetProp(master.get(), u"Font.Size"), 12);
    EXPECT_EQ(master->shpFan[1].Width, 60);
    EXPECT_EQ(master->shpFan[1].Left, 30);

    receive("*#4*12*0*0215##");
    LetProp(master.get(), u"Configuratore_MOD", 1);
    EXPECT_EQ(master->shownPicture().skinFile, "warmS.gif");
}
