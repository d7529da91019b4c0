#pragma once

#include "consoles/RefreshHold.h"
#include "toolkit/Clock.h"

#include <QPointer>

#include <optional>

class CentraleT;

/// The set point of a zone while the operator changes it. It is sent to the zone it was set for, a
/// second after the last press or as soon as something else is chosen, and stays in view until the
/// zone has had time to report it.
class PendingSetPoint : public QObject
{
public:
    PendingSetPoint();

    void set(CentraleT &unit, int zone, double celsius);
    /// Sends what isn't sent yet and gives way to what the zone reports.
    void finish();
    void tick() { m_hold.tick(); }

    /// Nothing while the zone's own counts.
    std::optional<double> inView() const;

private:
    void send();

    QPointer<CentraleT> m_unit;
    int m_zone = 0;
    double m_celsius = 0;
    Timer m_later;
    RefreshHold m_hold;
};
