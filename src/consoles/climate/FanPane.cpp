#include "consoles/climate/FanPane.h"

#include "common/Language.h"
#include "consoles/ConsolePane.h"
#include "objects/climate/CentraleT.h"

namespace {

constexpr int Title = 75;
/// The buttons of the speeds, the first one for the automatic.
constexpr int speeds[] = {74, 71, 72, 73};
constexpr int TimeInView = 3000;

} // namespace

FanPane::FanPane(ConsolePane &pane) : m_pane(pane)
{
    connect(&pane, &ConsoleFace::clicked, this, &FanPane::click);
}

void FanPane::open(CentraleT &unit, int zone)
{
    m_unit = &unit;
    m_zone = zone;
    m_hold.end();
    m_pane.setCaption(Title, GetLangString(2045));
    refresh();
    m_pane.show();
}

void FanPane::refresh()
{
    const ThermoZone *zone = m_unit && !m_hold.isActive() ? m_unit->GetValZona(m_zone) : nullptr;
    if (zone)
        show(zone->FanMode());
}

void FanPane::show(int speed)
{
    m_speed = speed;
    for (int i = 0; i < int(std::size(speeds)); ++i)
        m_pane.setPressed(speeds[i], i == speed);
}

void FanPane::click(int code)
{
    const auto *const chosen = std::ranges::find(speeds, code);
    if (chosen == std::end(speeds) || !m_unit)
        return;
    const int speed = int(chosen - speeds);
    if (speed != m_speed) {
        m_unit->SetZoneFanCoilSpeed(m_zone, speed);
        m_hold.begin(TimeInView);
    }
    show(speed); // The click has turned it over.
}
