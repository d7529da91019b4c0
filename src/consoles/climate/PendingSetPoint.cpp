#include "consoles/climate/PendingSetPoint.h"

#include "objects/climate/CentraleT.h"

namespace {
constexpr int AfterLastPress = 1000;
constexpr int TicksInView = 3;
} // namespace

PendingSetPoint::PendingSetPoint()
{
    m_later.setSingleShot(true);
    connect(&m_later, &Timer::timeout, this, [this] { send(); });
}

void PendingSetPoint::set(CentraleT &unit, int zone, double celsius)
{
    m_unit = &unit;
    m_zone = zone;
    m_celsius = celsius;
    m_later.start(AfterLastPress);
    m_hold.begin(TicksInView);
}

void PendingSetPoint::send()
{
    m_later.stop();
    if (m_unit)
        m_unit->SetZoneMode(m_zone, CentraleT::Manual, m_celsius);
    m_hold.begin(TicksInView);
}

void PendingSetPoint::finish()
{
    if (m_later.isActive())
        send();
    m_hold.end();
}

std::optional<double> PendingSetPoint::inView() const
{
    return m_hold.isActive() ? std::optional(m_celsius) : std::nullopt;
}
