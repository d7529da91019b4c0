#include "consoles/climate/HeatingTexts.h"

#include "../objects/DeviceTest.h"
#include "objects/climate/CentraleT.h"

class HeatingTextsTest : public DeviceTest
{
protected:
    const ThermoZone &addBath()
    {
        unit->SetZona(7, "Bath", 0);
        return *unit->GetValZona(7);
    }

    std::unique_ptr<CentraleT> unit = make<CentraleT>();
    const ThermoZone &zone = addBath();
};

TEST_F(HeatingTextsTest, TellHowAUnitWorks)
{
    receive("*#4*#0*30*09*05*2026##*#4*#0*31*08*05##");
    EXPECT_EQ(operationOf(*unit), "Indefinite");
    const struct
    {
        const char *what;
        const char *text;
    } cases[] = {
        {"102", "Antifreeze"},
        {"202", "Thermal protection"},
        {"103", "Heating OFF"},
        {"203", "Air conditioning OFF"},
        {"115", "Holiday heating"},
        {"115#1103", "Holiday heating\nchoose program Program 3 the 09/05/26 08:05"},
        {"215#2102", "Holiday air conditioning\nchoose program Cool the 09/05/26 08:05"},
        {"13005", "Holidays heating\nup to 09/05/26 08:05"},
        {"23005", "Holidays air con.\nup to 09/05/26 08:05"},
        {"1102", "Heating Program\nProgram 2"},
        {"2102", "Air conditioning Program\nCool"},
        {"1216", "Heating Program\nScenario 16"},
        {"2201", "Air conditioning scenario\nScenario 1"},
        {"110#0215", "Manual Heating\nat 21.5°C"},
        {"210#0260", "Manual Air conditioning\nat 26°C"},
        {"312#0215#2", "Manual Heating\nat 21.5°C"},
    };
    unit->SetPRGLabels(ProgramLabels::CoolingPrograms, 2, "Cool");
    for (const auto &[what, text] : cases) {
        receive(QString("*4*%1*#0##").arg(what));
        EXPECT_EQ(operationOf(*unit), text) << what;
    }
    receive("*#4*#0*32*2*5##");
    clock.advance(60'000);
    EXPECT_EQ(operationOf(*unit), "Manual Heating\nat 21.5°C for 2h 4m");
}

TEST_F(HeatingTextsTest, TellWhatAZoneKeeps)
{
    EXPECT_EQ(setPointOf(zone).text, "??°C");
    EXPECT_EQ(modeOf(zone), "Indefinite");
    EXPECT_EQ(rowOf(7, zone), QStringList({"Bath", "??°C", "-"}));
    const struct
    {
        const char *profile;
        const char *mode;
        const char *offset;
        const char *setPoint;
        const char *modeText;
        const char *row; ///< The set point among those of other zones.
        bool hasKnob;
        bool isAdjustable;
        int knob;
    } cases[] = {
        {"111", "1", "0", "08.0°C", "Automatic Heating", "8 ( - )", true, false, 3},
        {"211", "0", "2", "06.0°C", "Automatic Air conditioning", "6 ( +2 )", true, false, 5},
        {"110", "1", "12", "10.0°C", "Manual Heating", "10 ( -2 )", true, true, 1},
        {"210", "0", "3", "5.0°C", "Manual air conditioning", "5 ( +3 )", true, true, 6},
        {"102", "102", "0", "Antifreeze", "Antifreeze", "Antifreeze", false, false, 3},
        {"202", "202", "0", "Thermal protection", "Thermal protection", "Thermal protection", false,
            false, 3},
        {"103", "303", "0", "OFF", "Heating OFF", "OFF", false, false, 3},
        {"203", "1", "0", "", "Air conditioning OFF", "8 ( - )", false, false, 3},
    };
    for (const auto &c : cases) {
        receive(QString("*4*%1*#7##*4*%2*7##*#4*7*13*%3##*#4*7*12*0080##*#4*7*0*0215##")
                    .arg(c.profile, c.mode, c.offset));
        const SetPointLook look = setPointOf(zone);
        EXPECT_EQ(look.text, c.setPoint) << c.profile;
        EXPECT_EQ(look.hasKnob, c.hasKnob) << c.profile;
        EXPECT_EQ(look.isAdjustable, c.isAdjustable) << c.profile;
        EXPECT_EQ(modeOf(zone), c.modeText);
        EXPECT_EQ(rowOf(7, zone), QStringList({"Bath", "21.5°C", c.row}));
        EXPECT_EQ(knobPosition(zone), c.knob);
    }
    receive("*4*1*7##*#4*7*13*4##");
    EXPECT_EQ(knobPosition(zone), -1) << "a position of its own";
    EXPECT_TRUE(rowOf(0, zone).isEmpty());
}
