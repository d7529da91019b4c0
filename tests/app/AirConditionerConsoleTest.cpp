#include "ConsoleAtWork.h"

#include "objects/airconditioning/IrSplit.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// The console of a unit that cools to 23.5 °C.
class AirConditionerConsoleTest : public ConsoleAtWork
{
protected:
    AirConditionerConsoleTest()
    {
        EXPECT_EQ(gateway.addDevice(u"airconditioner 4#1 mode=2 temperature=235"_s), QString());
        unit = &add<IrSplit>();
        unit->Configuratore_ZB = 4;
        unit->Etichetta = u"Study"_s;
        using enum cIrSplitConfig::Mode;
        setMode(Heating, {.HighestTemperature = 28});
        setMode(Cooling, {.HalfDegree = 1, .FanMediumAvailable = 1, .SwingAvailable = 1});
        setMode(Fan, {.TemperatureSetpoint = 0, .FanAutoAvailable = 0, .FanSlowAvailable = 1});
        setMode(Dry, {.IsEnabled = 0});
        setMode(Automatic, {.TemperatureSetpoint = 0});
        begin();
        consoles.open(unit);
        console = consoles.all().value(0);
        int step = -1;
        unit->VerStato(true, step, -1);
        clock.pass(300);
        heard.clear();
    }
    void setMode(int number, const cIrSplitConfig &mode)
    {
        unit->SetSingleConfig({}, number, mode);
    }
    QStringList shown() const
    {
        QStringList found;
        for (const int code : {159, 158}) {
            const auto *label = console->face().control<SkinnedControl>(code);
            if (label->isShown())
                found.append(label->property("Caption").toString());
        }
        for (const int code : {5, 185, 173, 174, 175, 178, 179, 180, 181}) {
            const auto *control = console->face().control<SkinnedControl>(code);
            if (control->isShown())
                found.append(QString::number(code) + (control->isEnabled() ? u""_s : u"-"_s));
        }
        return found;
    }

    IrSplit *unit = nullptr;
};

} // namespace

TEST_F(AirConditionerConsoleTest, EveryButtonReachesTheUnit)
{
    EXPECT_EQ(caption(101), u"Study");
    EXPECT_EQ(shown(), QStringList({u"Cooling"_s, u"23.5°C"_s, u"5"_s, u"174"_s, u"175"_s}));
    const struct
    {
        int button;
        QString heard;
        QStringList shown;
    } cases[] = {
        {5, u"***1"_s, {u"Cooling"_s, u"23.5°C"_s, u"185"_s, u"173"_s, u"175"_s}},
        {185, u"***0"_s, {u"Cooling"_s, u"23.5°C"_s, u"5"_s, u"174"_s, u"175"_s}},
        {6, u"**2*"_s, {u"Cooling"_s, u"23.5°C"_s, u"5"_s, u"174"_s, u"179"_s}},
        {6, u"**0*"_s, {u"Cooling"_s, u"23.5°C"_s, u"5"_s, u"174"_s, u"175"_s}},
        {7, u"3***"_s, {u"FAN"_s, u"174"_s, u"175"_s}},
        {7, u"5*235**"_s, {u"Automatic"_s, u"174"_s, u"175"_s}}, // Not dry, which is disabled.
        {7, u"1***"_s, {u"Heating"_s, u"23.5°C"_s, u"174"_s, u"175"_s}},
        {4, u"0***"_s, {u"OFF"_s, u"5-"_s}},
        {4, u"5*235*0*0"_s, {u"Automatic"_s, u"174"_s, u"175"_s}},
    };
    for (const auto &c : cases) {
        EXPECT_TRUE(press(c.button)) << c.button;
        EXPECT_THAT(takeHeard(), ElementsAre(u"*#4*3#4#1*#22*"_s + c.heard + u"##"_s));
        EXPECT_EQ(shown(), c.shown) << c.button;
    }
    EXPECT_FALSE(press(69)) << "automatic mode has no set point";
}

TEST_F(AirConditionerConsoleTest, TemperatureIsSentOnceAndStaysInItsRange)
{
    for (int i = 0; i < 3; ++i)
        EXPECT_TRUE(press(69));
    EXPECT_EQ(shown().value(1), u"22.0°C"_s);
    EXPECT_THAT(takeHeard(), IsEmpty());
    clock.pass(1100);
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#4*3#4#1*#22**220**##"_s));
    clock.pass(5000);
    EXPECT_EQ(shown().value(1), u"22.0°C"_s) << "as the unit reports";

    press(70);
    console->CloseMe();
    clock.pass(100);
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#4*3#4#1*#22**225**##"_s));
    console->open();

    // Other buttons send what waits first, so that it reaches the mode that it was chosen for.
    clock.pass(1500);
    press(69);
    press(7);
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#4*3#4#1*#22**220**##"_s, u"*#4*3#4#1*#22*3***##"_s));

    const struct
    {
        int mode;
        int present;
        int button;
        QString wanted;
    } cases[] = {{2, 165, 69, u"16.0°C"_s}, {2, 160, 69, u"16.0°C"_s}, {2, 295, 70, u"30.0°C"_s},
        {2, 300, 70, u"30.0°C"_s}, {1, 275, 70, u"28.0°C"_s}, {1, 0, 70, u"16.0°C"_s},
        {1, 210, 69, u"20.0°C"_s}};
    for (const auto &c : cases) {
        clock.pass(1500); // The unit has answered.
        gateway.report(u"*#4*3#4#1*22*%1*%2*0*0##"_s.arg(c.mode).arg(c.present));
        clock.pass(5000);
        press(c.button);
        EXPECT_EQ(shown().value(1), c.wanted) << c.present;
    }
}

TEST_F(AirConditionerConsoleTest, UnknownIsNotOff)
{
    gateway.close();
    clock.pass(500);
    unit->CleanUPData();
    console->refresh();
    EXPECT_EQ(shown(), QStringList({u"??????"_s, u"5-"_s}));
    EXPECT_FALSE(press(7));
}
