#include "objects/climate/CentraleT.h"

#include "DeviceTest.h"
#include "objects/climate/Sonda.h"
#include "toolkit/Members.h"

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class CentraleTTest : public DeviceTest
{
protected:
    CentraleTTest()
    {
        findGateway();
        for (const int zone : {12, 0, 7})
            unit->SetZona(zone, QString::number(zone), zone == 12 ? 2 : 0);
    }

    void findGateway() { qbl->Upd_WSStato(0, gateway, {}, 1); }
    void beUnitFor4Zones(int number)
    {
        unit->setTermoType(CentraleT::For4Zones);
        LetProp(unit.get(), u"Configuratore_ZB", number);
    }
    const CentraleT::State &state() const { return unit->GetStatusCentrale(); }

    std::unique_ptr<CentraleT> unit = make<CentraleT>();
};

TEST_F(CentraleTTest, FollowsHowTheUnitWorks)
{
    struct Case
    {
        const char *what;
        int state;
        double parameter;
        int profile;
    };
    for (const Case &c : {
             Case{"102", 1, 0, 102},
             {"202", 2, 0, 202},
             {"103", 3, 0, 103},
             {"203", 4, 0, 203},
             {"115", 5, 0, 111},
             {"115#1103", 5, 3, 111},
             {"115#1100", 5, 0, 111},
             {"215#2102", 6, 2, 211},
             {"13005", 7, 5, 111},
             {"23120", 8, 120, 211},
             {"1101", 9, 1, 111},
             {"3122", 9, 2, 111},
             {"2123", 10, 3, 211},
             {"1216", 11, 16, 111},
             {"2201", 12, 1, 211},
             {"110#0215", 13, 21.5, 110},
             {"210#0260", 14, 26, 210},
             {"312#0215#2", 15, 21.5, 110},
             {"212#0240", 16, 24, 210},
             // Of the wrong length, or unknown: the last state stays.
             {"11012", 16, 24, 210},
             {"1300", 16, 24, 210},
             {"999", 16, 24, 210},
         }) {
        receive(QString("*4*%1*#0##").arg(c.what));
        EXPECT_EQ(state().CentralStatus, c.state) << c.what;
        EXPECT_EQ(state().Param_Status, c.parameter) << c.what;
        EXPECT_EQ(unit->GetValZona(12)->T_Profile, c.profile) << c.what;
        EXPECT_EQ(unit->GetValZona(0)->T_Profile, 0) << "no zone of the unit's own";
    }
}

TEST_F(CentraleTTest, KeepsItsFlagsUntilTheStateIsForgotten)
{
    receive("*4*20*#0##*4*31*#0##*4*102*#0##*4*1*12##*#4*12*0*0198##");
    EXPECT_TRUE(state().Status_Blocco_Remoto);
    EXPECT_TRUE(state().Status_Battery_KO);
    EXPECT_TRUE(unit->GetValZona(12)->Valido);
    receive("*4*21*#0##");
    EXPECT_FALSE(state().Status_Blocco_Remoto);

    unit->CleanUPData();
    EXPECT_FALSE(state().Status_Battery_KO);
    EXPECT_EQ(state().CentralStatus, -1);
    EXPECT_FALSE(unit->GetValZona(12)->Valido);
    EXPECT_EQ(unit->GetValZona(12)->T_Measure, 19.8) << "only its validity is gone";
    EXPECT_EQ(unit->shownPicture().look, Look::On) << "the gateway is still there";
    loseGateway();
    EXPECT_EQ(unit->shownPicture().look, Look::Unknown);
    unit->forgetRun();
    EXPECT_EQ(unit->shownPicture().look, Look::Off);
}

TEST_F(CentraleTTest, FollowsItsZones)
{
    const ThermoZone &zone = *unit->GetValZona(12);
    EXPECT_EQ(zone.FanMode(), -1);
    receive("*4*1*12##*#4*12*0*1050##*#4*12*13*2##*#4*12*12*0235##*#4*12*11*3##*4*102*#12##");
    EXPECT_EQ(zone.T_Measure, -5);
    EXPECT_EQ(zone.T_SetPoint_OffSet(), 23.5);
    EXPECT_EQ(zone.T_SetPoint(), 21.5);
    EXPECT_EQ(zone.T_Mode, 1);
    EXPECT_EQ(zone.T_Profile, 102);
    EXPECT_EQ(zone.FanMode(), 3);
    receive("*#4*12*0*050##*#4*12*0##*#4*13*0*0200##*#4*12*13*11##*#4*12*12*0190##");
    EXPECT_EQ(zone.T_Measure, -5) << "three characters, none, and another zone";
    EXPECT_EQ(zone.T_SetPoint(), 20);

    receive("*4*110#0215*12##*4*210#0260*#12##");
    EXPECT_EQ(zone.T_Mode, 110) << "with a temperature";
    EXPECT_EQ(zone.T_Profile, 210);

    // The knob in a position of its own has set points of its own.
    receive("*#4*12*13*4##*#4*12*14*0080##*#4*12*12*0070##");
    EXPECT_EQ(zone.T_Offset(), 4);
    EXPECT_EQ(zone.T_SetPoint_OffSet(), 7);
    EXPECT_EQ(zone.T_SetPoint(), 8);
    receive("*4*0*12##");
    EXPECT_EQ(zone.T_SetPoint(), 20);
    EXPECT_EQ(zone.T_Offset(), 11);

    unit->SetZona(12, "Again", 0);
    unit->SetZona(3, "Garden", 1);
    EXPECT_EQ(unit->GetALLZone().size(), 3);
    EXPECT_EQ(unit->GetALLZone().begin()->first, 0);
    EXPECT_EQ(zone.ZoneName, "12");
    EXPECT_EQ(unit->GetValZona(3), nullptr);
}

TEST_F(CentraleTTest, FindsItsZonesByTheirProbes)
{
    std::vector<std::unique_ptr<Sonda>> probes;
    QList<DeviceObject *> devices;
    const auto add = [&](int zone, const char *name, int type = 0, bool isSlave = false) {
        probes.push_back(make<Sonda>());
        Sonda &probe = *probes.back();
        probe.Configuratore_ZA = zone / 10;
        probe.Configuratore_ZB = zone % 10;
        probe.Configuratore_MOD = isSlave;
        probe.ProbeType = type;
        probe.Etichetta = name;
        devices.append(&probe);
        return &probe;
    };
    add(14, "Attic");
    add(13, "Kitchen", Sonda::FanCoil);
    add(13, "Kitchen again");
    add(10, "Hall");
    add(11, "Second probe", 0, true);
    add(12, "Garden", Sonda::External);
    add(11, "Other house")->setServerIp("192.168.1.36");

    const auto zones = [this] {
        QStringList names;
        for (const auto &[ZAZB, zone] : unit->GetALLZone())
            names.append(QString::number(ZAZB) + ' ' + zone.ZoneName);
        return names;
    };
    unit->runBegins(devices);
    EXPECT_THAT(zones(), ElementsAre("10 Hall", "13 Kitchen", "14 Attic"));
    beUnitFor4Zones(0);
    LetProp(unit.get(), u"Configuratore_ZA", 1);
    unit->runBegins(devices);
    EXPECT_THAT(zones(), ElementsAre("10 Hall", "13 Kitchen"));
}

TEST_F(CentraleTTest, AUnitFor4ZonesHearsItsNumberAlone)
{
    beUnitFor4Zones(7);
    receive("*4*102*#0##*4*102*#0#8##*4*102*#7#8##");
    EXPECT_EQ(state().CentralStatus, -1);
    receive("*4*110#0215*#0#7##*4*303*#12#7##");
    EXPECT_EQ(state().CentralStatus, 13);
    EXPECT_EQ(unit->GetValZona(7)->T_SetPoint_OffSet(), 21.5);
    EXPECT_EQ(unit->GetValZona(12)->T_Profile, 303);
    receive("*4*210#0260*#0#7##");
    EXPECT_EQ(unit->GetValZona(7)->T_SetPoint_OffSet(), 21.5) << "cooling leaves it alone";
}

TEST_F(CentraleTTest, SendsTheCommandsOfBothTypes)
{
    const QDateTime end({2026, 5, 9}, {8, 5});
    const struct
    {
        std::function<void()> command;
        QStringList for99Zones;
        QStringList for4Zones;
    } cases[] = {
        {[&] { unit->SetZoneMode(3, 0); }, {"*4*311*#3##", "*#4*3##"}, {"*4*311*#3##", "*#4*3##"}},
        {[&] { unit->SetZoneMode(3, 4, 21.5); }, {"*#4*#3*#14*0215*3##", "*#4*3*14##"},
            {"*#4*#3*#14*0215*3##", "*#4*3*14##"}},
        {[&] { unit->SetZoneFanCoilSpeed(3, 2); }, {"*#4*3*#11*2##"}, {"*#4*3*#11*2##"}},
        {[&] { unit->UnLockZone(7); }, {"*4*40*7##", "*#4*7##"}, {"*4*40*7##", "*#4*7##"}},
        {[&] { unit->UpdateAllZone(); }, {"*#4*0##", "*#4*7##", "*#4*12##"},
            {"*#4*0##", "*#4*7##", "*#4*12##"}},
        {[&] { unit->SetAllZoneManual(40); }, {"*#4*#0*#14*0400*3##"}, {"*#4*#0#3*#14*0400*3##"}},
        {[&] { unit->SetAllZoneManualWithDelay(21.5, 2, 30); }, {},
            {"*4*312#0215#2*#0#3##", "*#4*#0#3*#32*2*30##"}},
        {[&] { unit->SetCentralOFF(); }, {"*4*303*#0##"}, {"*4*303*#0#3##"}},
        {[&] { unit->RunProgrammWeek(0, 9); }, {"*4*3100*#0##"}, {"*4*3100*#0#3##"}},
        {[&] { unit->RunProgrammWeek(2, 3); }, {"*4*2103*#0##"}, {"*4*2103*#0#3##"}},
        {[&] { unit->RunProgrammFestive(1, 1, end); },
            {"*4*315#1101*#0##", "*#4*#0*#30*09*05*2026##", "*#4*#0*#31*08*05##"},
            {"*4*315#1101*#0#3##", "*#4*#0#3*#30*09*05*2026##", "*#4*#0#3*#31*08*05##"}},
        {[&] { unit->RunProgrammVacation(1, 2, end); },
            {"*4*33005#1102*#0##", "*#4*#0*#30*09*05*2026##", "*#4*#0*#31*08*05##"},
            {"*4*33005#1102*#0#3##", "*#4*#0#3*#30*09*05*2026##", "*#4*#0#3*#31*08*05##"}},
        {[&] { unit->RunScenario(1, 7); }, {"*4*1207*#0##"}, {}},
        {[&] { unit->RunScenario(0, 0); }, {"*4*3200*#0##"}, {}},
        // Out of range.
        {[&] { unit->SetZoneMode(3, 4, 4.9); }, {}, {}},
        {[&] { unit->SetZoneMode(3, 6); }, {}, {}},
        {[&] { unit->SetAllZoneManual(40.1); }, {}, {}},
        {[&] { unit->RunProgrammWeek(1, 4); }, {}, {}},
        {[&] { unit->RunProgrammFestive(0, 1, end); }, {}, {}},
        {[&] { unit->RunProgrammVacation(1, 1, end.addDays(251)); }, {}, {}},
        {[&] { unit->RunProgrammVacation(1, 1, end.addDays(-6)); }, {}, {}},
        {[&] { unit->RunScenario(2, 17); }, {}, {}},
    };
    for (const auto &c : cases) {
        c.command();
        EXPECT_EQ(takeSent(), c.for99Zones);
    }
    EXPECT_EQ(unit->Param_Date(), end);
    beUnitFor4Zones(3);
    for (const auto &c : cases) {
        c.command();
        EXPECT_EQ(takeSent(), c.for4Zones);
    }
    unit->forgetRun();
    for (const auto &c : cases)
        c.command();
    EXPECT_THAT(sent, IsEmpty()) << "no gateway has been seen";
}

TEST_F(CentraleTTest, AsksForItsStateOneTaggedStepAfterTheOther)
{
    int step = 41;
    unit->VerStato(true, step, 7);
    EXPECT_EQ(step, 46);
    EXPECT_EQ(sent.value(0).TAG, "TERMO,42,7");
    EXPECT_THAT(takeSent(),
        ElementsAre("*#4*#0##", "*#4*#07##", "*#4*#12##", "*#4*#0*30##", "*#4*#0*31##"));

    beUnitFor4Zones(3);
    unit->askSoon();
    EXPECT_THAT(sent, IsEmpty());
    clock.advance(100);
    EXPECT_EQ(sent.value(0).TAG, "");
    EXPECT_THAT(takeSent(),
        ElementsAre("*#4*#0#3##", "*#4*#07##", "*#4*#12##", "*#4*#0#3*30##", "*#4*#0#3*31##",
            "*#4*#0#3*32##"));
    clock.advance(10000);
    EXPECT_THAT(sent, IsEmpty());

    unit->GetAID();
    unit->GetDiagnostic();
    EXPECT_THAT(takeSent(), ElementsAre("*#1004*#0*13##", "*#1004*3*7##"));
    receive("*#1004*3*7*0003##*#1004*3*7##");
    EXPECT_EQ(GetProp(unit.get(), u"Diagnostic"), "0003");

    unit->forgetRun();
    unit->VerStato(true, step, 7);
    EXPECT_THAT(takeSent(), ElementsAre("*#4*#07##", "*#4*#12##")) << "zones are asked anyway";
}

TEST_F(CentraleTTest, CountsTheTimeOfHolidaysAndManualMode)
{
    const auto end = [this] { return unit->Param_Date().toString(u"dd/MM/yy HH:mm"); };
    receive("*#4*#0*30*25*12*2026##*#4*#0*31*14*05##*#4*#0*30*31*02*2026##*#4*#0*31*25*0##");
    EXPECT_EQ(end(), "25/12/26 14:05") << "no such day, no such hour";
    const QByteArray zone = qgetenv("TZ");
    qputenv("TZ", "Europe/Rome");
    receive("*#4*#0*31*02*30##*#4*#0*30*28*03*2027##");
    EXPECT_EQ(end(), "28/03/27 02:30") << "this computer has no such hour";
    zone.isNull() ? qunsetenv("TZ") : qputenv("TZ", zone);

    EXPECT_FALSE(unit->GetTimer4Man());
    clock.advance(20'000);
    receive("*#4*#0*32*1*30##");
    clock.advance(20 * 60'000);
    clock.setDateTime(Clock::now().addSecs(3600));
    EXPECT_EQ(unit->GetTimer4Man(), 70);
    clock.advance(70 * 60'000);
    EXPECT_EQ(unit->GetTimer4Man(), 0);
    clock.advance(60'000);
    EXPECT_FALSE(unit->GetTimer4Man());
    receive("*#4*#0*32*1*30##*4*1101*#0##");
    EXPECT_FALSE(unit->GetTimer4Man()) << "a program has no such end";
}

TEST_F(CentraleTTest, NamesProgramsAndScenarios)
{
    QString name;
    EXPECT_TRUE(unit->GetPRGLabels(2, 3, name));
    EXPECT_EQ(name, "Program 3");
    EXPECT_TRUE(unit->SetPRGLabels(1, 4, "Away"));
    EXPECT_TRUE(unit->SetPRGLabels(4, 17, "Away"));
    EXPECT_TRUE(unit->GetPRGLabels(3, 1, name));
    EXPECT_EQ(name, "Scenario 1") << "names outside their type touch no other";
    EXPECT_FALSE(unit->GetPRGLabels(5, 1, name));
    EXPECT_TRUE(unit->SetPRGLabels(3, 16, "Away"));
    EXPECT_TRUE(unit->GetPRGLabels(3, 16, name));
    EXPECT_EQ(name, "Away");
}
