/*
 * Remembers what the objects of one gateway occupy, so that a later object can be held against the
 * earlier ones. The functions for units, zones and meters check and record in one call, hence
 * their results depend on the order of calls. Places and points are only noted by takePlace(), and
 * asked for by holder() and isPointTaken().
 */
#include "project/validation/GatewayRecord.h"

#include "common/Addresses.h"
#include "objects/climate/CentraleT.h"
#include "objects/climate/Sonda.h"
#include "objects/energy/Contaimpulsi.h"

namespace {
bool isNumber(int number)
{
    return number >= 1 && number <= 99;
}

int firstZone(const CentraleT &unit)
{
    return JoinDigits(
        {unit.property("Configuratore_ZA").toInt(), unit.property("Configuratore_ZB").toInt()});
}
} // namespace

void GatewayRecord::takePlace(const DeviceObject &device, const BusAddress &address)
{
    const QString place = device.Name() % u'|' % address.identity();
    if (address.isSet() && !m_places.contains(place))
        m_places.insert(place, &device);
    const int point = address.point().toInt();
    if (address.level == BusAddress::PrivateRiser && isNumber(point))
        m_points.set(point);
}

const DeviceObject *GatewayRecord::holder(const char *kind, const BusAddress &address) const
{
    return m_places.value(QLatin1StringView(kind) % u'|' % address.identity());
}

bool GatewayRecord::isPointTaken(int number) const
{
    // The range is tested first, as std::bitset::test() throws for a number beyond its size.
    return isNumber(number) && m_points.test(number);
}

bool GatewayRecord::takeUnit(const CentraleT &unit)
{
    if (!m_unitType)
        m_unitType = unit.TermoType();
    return m_unitType == unit.TermoType();
}

bool GatewayRecord::takeZones(const CentraleT &unit)
{
    const int first = firstZone(unit);
    // A unit has four zones, its first and the next three. Spans with different starts overlap
    // just when one starts inside the other: after a unit at 1, zones 2 to 4 are Further, so one
    // at 3 fails; after a unit at 5, one at 3 meets First at 5.
    bool isFree = isNumber(first) && m_zones[first] != Zone::Further;
    for (int zone = first + 1; zone <= first + 3; ++zone) {
        isFree = isFree && isNumber(zone) && m_zones[zone] != Zone::First;
        if (isNumber(zone))
            m_zones[zone] = Zone::Further;
    }
    if (isNumber(first))
        m_zones[first] = Zone::First;
    return isFree;
}

bool GatewayRecord::lacksUnit()
{
    const bool lacks = !m_unitType;
    // Assuming a unit for 99 zones makes the next call give false and regulates() give true for
    // later probes.
    if (lacks)
        m_unitType = CentraleT::For99Zones;
    return lacks;
}

bool GatewayRecord::regulates(const Sonda &probe) const
{
    const int zone = probe.zone();
    return m_unitType == CentraleT::For99Zones || (isNumber(zone) && m_zones[zone] != Zone::Free);
}

bool GatewayRecord::takeMeters(const Contaimpulsi &meters)
{
    const int family = meters.property("TariffFamilies").toInt();
    const int count = meters.GetInterfaceNumber();
    if (family < Contaimpulsi::Energy || family > Contaimpulsi::HotWater)
        return true;
    const bool isFirst = !m_metersOfFamily.contains(family);
    if (!isFirst && m_metersOfFamily.value(family) != count)
        return false;
    bool isSound = true;
    for (int i = 1; i <= count; ++i) {
        const int address = meters.GetInterface(i)->Address;
        const int owner = m_familyOfMeter.value(address);
        // An owner of 0 means a meter that no family has yet, which only the family's first object
        // may claim. After a first object with meters 1 and 2, one with 1 and 3 fails at 3.
        isSound = isSound && address >= 0 && address <= 255
            && (owner == family || (isFirst && owner == 0));
        if (isFirst)
            m_familyOfMeter.insert(address, family);
    }
    if (isFirst)
        m_metersOfFamily.insert(family, count);
    return isSound;
}
