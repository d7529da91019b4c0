#include "objects/climate/ThermoPlant.h"

#include "objects/climate/CentraleT.h"
#include "objects/climate/Sonda.h"

#include <QSet>

using namespace Qt::StringLiterals;

namespace {

/// The first object of each device.
template<typename Device>
QList<Device *> devicesAt(const QString &gateway, const QList<DeviceObject *> &devices)
{
    QList<Device *> found;
    QSet<QString> seen;
    for (DeviceObject *each : devices) {
        auto *device = qobject_cast<Device *>(each);
        if (!device || device->ownGateway().identity() != gateway)
            continue;
        const QString identity = device->identity().value_or(QString());
        if (!seen.contains(identity))
            found.append(device);
        seen.insert(identity);
    }
    return found;
}

} // namespace

ThermoPlant::ThermoPlant(const QList<DeviceObject *> &devices, const QString &gateway)
    : m_units(devicesAt<CentraleT>(gateway, devices))
{
    if (!m_units.isEmpty())
        m_type = m_units.first()->TermoType();
    if (m_type == CentraleT::For4Zones) // A late one for all zones has no place beside them.
        m_units.removeIf([](CentraleT *unit) { return unit->TermoType() != CentraleT::For4Zones; });
    std::ranges::stable_sort(m_units, {}, &CentraleT::number);
    for (CentraleT *unit : std::as_const(m_units)) {
        for (const auto &[number, zone] : unit->GetALLZone()) {
            if (unit->TermoType() == m_type)
                m_zones[number] = unit;
        }
    }

    const QList<Sonda *> probes = devicesAt<Sonda>(gateway, devices);
    for (Sonda *probe : probes) {
        if (probe->isExternal())
            m_outdoorProbes.append(probe);
        else if (!isManaged(*probe, probes))
            m_otherProbes.append(probe);
    }
    std::ranges::stable_sort(m_outdoorProbes, {}, &Sonda::zone);
    std::ranges::stable_sort(m_otherProbes, {}, &Sonda::zone);
}

bool ThermoPlant::isManaged(const Sonda &probe, const QList<Sonda *> &probes) const
{
    // A master listens to the slaves whose number isn't below its own.
    const auto isMaster = [&](const Sonda *other) {
        return !other->isExternal() && !other->isSlave() && other->zone() == probe.zone()
            && other->Configuratore_SLA != 0 && other->Configuratore_SLA <= probe.Configuratore_SLA;
    };
    if (probe.isSlave() && std::ranges::any_of(probes, isMaster))
        return true;
    if (m_type == CentraleT::For99Zones)
        return !probe.isSlave();
    return std::ranges::any_of(
        m_units, [&](const CentraleT *unit) { return unit->regulates(probe.zone()); });
}
