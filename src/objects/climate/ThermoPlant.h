#pragma once

#include <QList>

#include <map>

class CentraleT;
class DeviceObject;
class Sonda;

/// The heating behind one gateway in a run: each device once, though it may stand on many sheets,
/// sorted by its number.
class ThermoPlant
{
public:
    /// Looks among all devices of the run for those of the gateway with this identity.
    ThermoPlant(const QList<DeviceObject *> &devices, const QString &gateway);

    /// The first unit says for how many zones all of them are; -1 without a unit.
    int TermoType() const { return m_type; }
    const QList<CentraleT *> &units() const { return m_units; }
    /// The zones and who regulates them.
    const std::map<int, CentraleT *> &zones() const { return m_zones; }

    const QList<Sonda *> &outdoorProbes() const { return m_outdoorProbes; }
    /// Probes indoors that no unit listens to.
    const QList<Sonda *> &otherProbes() const { return m_otherProbes; }

private:
    bool isManaged(const Sonda &probe, const QList<Sonda *> &probes) const;

    int m_type = -1;
    QList<CentraleT *> m_units;
    std::map<int, CentraleT *> m_zones;
    QList<Sonda *> m_outdoorProbes;
    QList<Sonda *> m_otherProbes;
};
