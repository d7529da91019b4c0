/*
 * Shows the running state of one air conditioner and turns clicks into calls of MakeSetUp(), with
 * Unchanged for the settings that a click leaves alone. Temperature steps gather in a SteppedValue
 * and go out later, while mode, fan and swing are sent at once, after a waiting temperature. Both
 * the display and the choice of the next speed or temperature rest on config(), which depends on
 * the present mode, so a change of mode can change what is offered. The object may vanish while
 * the console is open, hence the tests of MyObj before use.
 */
#include "consoles/airconditioning/frmIrSplit.h"

#include "common/Formats.h"
#include "common/Language.h"
#include "consoles/RunConsoles.h"
#include "toolkit/MyButton.h"

using namespace Qt::StringLiterals;

namespace {

enum Code {
    Close = 3,
    OnOff = 4,
    SwingOn = 5,
    Fan = 6,
    Mode = 7,
    Colder = 69,
    Warmer = 70,
    Title = 101,
    Temperature = 158,
    ModeName = 159,
    Swings = 173,
    SwingsNot = 174,
    SwingOff = 185,
};

constexpr int Unchanged = -1; ///< For IrSplit::MakeSetUp().
constexpr int TimeInView = 3000;

/// The modes of the bus, from 0 on. Models number them otherwise.
constexpr struct
{
    int name; ///< Text.
    // Key into CollectioConfig(); -1 stands with mode 0, which config() turns away before it looks
    // anything up.
    int config;
} modes[] = {
    {2374, -1},
    {2339, cIrSplitConfig::Heating},
    {2340, cIrSplitConfig::Cooling},
    {2341, cIrSplitConfig::Fan},
    {2342, cIrSplitConfig::Dry},
    {2343, cIrSplitConfig::Automatic},
};
constexpr int ModeCount = std::size(modes);
constexpr int AutomaticMode = 5;

/// The speeds of the bus, from 0 on, with the picture that shows each.
constexpr struct
{
    int picture;
    int cIrSplitConfig::*isAvailable;
} speeds[] = {
    {175, &cIrSplitConfig::FanAutoAvailable},
    {178, &cIrSplitConfig::FanSlowAvailable},
    {179, &cIrSplitConfig::FanMediumAvailable},
    {180, &cIrSplitConfig::FanHighSpeedAvailable},
    {181, &cIrSplitConfig::FanSilentAvailable},
};
constexpr int SpeedCount = std::size(speeds);

QString degrees(const QString &value)
{
    return GetLangString(2373).replace("%1"_L1, value);
}

} // namespace

frmIrSplit::frmIrSplit(RunConsoles &run, const QString &unit)
    : ConsoleWindow(u"frmIrSplit"_s, u"//synoptic/air_conditioning_console/main"_s,
        run.section(u"frmIrSplit"_s), &run.mainWindow()),
      MyObj(run.device<IrSplit>(unit)), m_temperature(TimeInView)
{
}

void frmIrSplit::openFor(RunConsoles &run, IrSplit &unit)
{
    run.console<frmIrSplit>(RunConsoles::identityOf(unit))->open();
}

const cIrSplitConfig *frmIrSplit::config() const
{
    const int mode = MyObj->running.Mode;
    // Mode 0 is off and has no config; the upper bound keeps a number from the bus within modes.
    if (mode < 1 || mode >= ModeCount)
        return nullptr;
    const auto found = MyObj->CollectioConfig().constFind(modes[mode].config);
    return found == MyObj->CollectioConfig().cend() ? nullptr : &*found;
}

/// The next one that the model has. A unit that is off begins with automatic mode, and only that
/// mode may be followed by itself.
int frmIrSplit::nextMode() const
{
    const int current = MyObj->running.Mode;
    if (current < 0 || current >= ModeCount)
        return Unchanged;
    // The number of modes tried. From 2 it is four, in the order 3, 4, 5, 1; from 5 it is five, 1
    // to 5; from 0 it is five, 5 first and then 1 to 4.
    const int tries = current == 0 || current == AutomaticMode ? AutomaticMode : AutomaticMode - 1;
    const int first = current == 0 ? AutomaticMode : current % AutomaticMode + 1;
    for (int i = 0; i < tries; ++i) {
        // Subtracting and adding 1 keeps the wrap within 1 to 5, so that 0, which is off, never
        // comes up.
        const int mode = (first + i - 1) % AutomaticMode + 1;
        if (MyObj->CollectioConfig().value(modes[mode].config, {.IsEnabled = 0}).IsEnabled)
            return mode;
    }
    return Unchanged;
}

int frmIrSplit::nextSpeed() const
{
    const int current = MyObj->running.Speed;
    const cIrSplitConfig *const model = config();
    if (!model || current < 0 || current >= SpeedCount)
        return 0;
    // Starts behind the present speed and wraps: from 3, if 4 is missing, it comes to 0. The
    // present speed itself isn't tried.
    for (int i = 1; i < SpeedCount; ++i) {
        const int speed = (current + i) % SpeedCount;
        if (model->*speeds[speed].isAvailable)
            return speed;
    }
    return 0;
}

void frmIrSplit::stepTemperature(bool up)
{
    const cIrSplitConfig *const model = config();
    if (!model)
        return;
    const int least = model->LowestTemperature * 10;
    const int greatest = model->HighestTemperature * 10;
    // A value still in view counts before the reported one, so quick steps add up. A negative
    // report becomes 0.
    const int present = int(m_temperature.inView().value_or(std::max(0, MyObj->running.Temp)));
    if (up ? present >= greatest : present <= least)
        return;
    const int step = model->HalfDegree ? 5 : 10;
    // The limits also catch a present value outside them: from 0 with a least of 160, one step up
    // gives 160, not 10.
    const int wanted = std::max(least, std::min(greatest, present + (up ? step : -step)));
    // The lambda holds a QPointer, as the unit may be gone when the timer runs out.
    m_temperature.set(wanted, [unit = MyObj](double tenths) {
        if (unit)
            unit->MakeSetUp(Unchanged, int(tenths), Unchanged, Unchanged);
    });
}

void frmIrSplit::click(ConsoleFace &, int code, int)
{
    if (code == Close)
        return CloseMe();
    if (!MyObj)
        return;
    if (code == Colder || code == Warmer) {
        stepTemperature(code == Warmer);
        return refresh();
    }
    // Sent first, so that a waiting temperature is not held back behind the new command. Steps of
    // temperature return above, or each would be sent singly.
    m_temperature.finish();
    switch (code) {
    case OnOff:
        MyObj->MakeSetUp(
            MyObj->running.Mode != 0 ? 0 : nextMode(), Unchanged, Unchanged, Unchanged);
        break;
    case Mode:
        MyObj->MakeSetUp(nextMode(), Unchanged, Unchanged, Unchanged);
        break;
    case Fan:
        MyObj->MakeSetUp(Unchanged, Unchanged, nextSpeed(), Unchanged);
        break;
    case SwingOn:
    case SwingOff:
        m_swingPressed.begin(1000);
        MyObj->MakeSetUp(Unchanged, Unchanged, Unchanged, code == SwingOn);
        break;
    }
}

void frmIrSplit::refresh()
{
    if (!MyObj)
        return;
    const IrSplit::Running &running = MyObj->running;
    const bool isOn = running.Mode >= 1;
    face().setCaption(Title, MyObj->title());
    face().setCaption(ModeName,
        running.Mode >= 0 && running.Mode < ModeCount ? GetLangString(modes[running.Mode].name)
                                                      : u"??????"_s);
    for (const int code : {Fan, Mode})
        face().setUsable(code, isOn);
    for (int speed = 0; speed < SpeedCount; ++speed)
        face().setShown(speeds[speed].picture, isOn && running.Speed == speed);
    showTemperature();
    showSwing();
}

void frmIrSplit::showTemperature()
{
    const cIrSplitConfig *const model = config();
    const bool hasSetPoint = model && model->TemperatureSetpoint;
    for (const int code : {Colder, Warmer})
        face().setUsable(code, hasSetPoint);
    face().setShown(Temperature, hasSetPoint);
    // Tenths become degrees here: 215 is shown as 21.5, and less than 1 as unknown.
    const double tenths = m_temperature.inView().value_or(MyObj->running.Temp);
    face().setCaption(Temperature, degrees(tenths < 1 ? u"??"_s : screenNumber(tenths / 10, 1)));
}

/// One button stands for the other; a unit that is off shows the first, which can't be clicked.
void frmIrSplit::showSwing()
{
    const int swing = MyObj->running.Swing;
    const bool isOn = MyObj->running.Mode >= 1;
    const cIrSplitConfig *const model = config();
    const bool canSwing = model && model->SwingAvailable;
    const bool canStop = canSwing && swing >= 1;
    face().setShown(Swings, isOn && swing == 1);
    face().setShown(SwingsNot, isOn && swing == 0);

    auto *const start = face().control<MyButton>(SwingOn);
    auto *const stop = face().control<MyButton>(SwingOff);
    if (!start || !stop)
        return;
    // Asked before the buttons change, since Qt takes the focus from a widget that is hidden or
    // disabled.
    const bool hasFocus = start->hasFocus() || stop->hasFocus();
    // Without a model, as when the unit is off, the start button stays in view but disabled.
    start->setVisible((!model || canSwing) && !canStop);
    start->setEnabled(canSwing && swing == 0);
    stop->setVisible(canStop);
    if (hasFocus) // Else the keyboard would go on with the button that closes the console.
        (canStop ? stop : start)->setFocus();
    for (MyButton *button : {start, stop})
        button->setToggleValue(m_swingPressed.isActive());
}
