#pragma once

#include "objects/BusAddress.h"

#include <QHash>

#include <bitset>

class CentraleT;
class Contaimpulsi;
class DeviceObject;
class Sonda;

/// What the objects of one gateway have taken there, in the order in which a check meets them.
class GatewayRecord
{
public:
    explicit GatewayRecord(const QString &password) : PwdVelk(password) { }

    const QString PwdVelk; ///< As the first object has it.

    /// Notes that the device has this place on the bus.
    void takePlace(const DeviceObject &device, const BusAddress &address);
    /// The first device of the kind with that place, or null.
    const DeviceObject *holder(const char *kind, const BusAddress &address) const;
    /// An interface has its number from the same range as the points of the main line.
    bool isPointTaken(int number) const;

    // Thermoregulation: one unit for up to 99 zones, or several for 4 zones each.
    /// False when units of the other type are there.
    bool takeUnit(const CentraleT &unit);
    /// False when another unit has one of its zones.
    bool takeZones(const CentraleT &unit);
    /// True once, when there is no unit at all.
    bool lacksUnit();
    /// Whether a unit has the probe's zone.
    bool regulates(const Sonda &probe) const;

    /// False when another family has one of the meters, or another object of this family has
    /// others.
    bool takeMeters(const Contaimpulsi &meters);

    QHash<int, int> loads; ///< How many of each type the check hasn't met with their clones yet.

private:
    static constexpr int Numbers = 100; ///< Points and zones count from 1 to 99.
    enum class Zone : char { Free, First, Further };

    QHash<QString, const DeviceObject *> m_places;
    std::bitset<Numbers> m_points;
    std::optional<int> m_unitType;
    std::array<Zone, Numbers> m_zones = {};
    QHash<int, int> m_familyOfMeter;
    QHash<int, int> m_metersOfFamily;
};
