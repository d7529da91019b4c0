#include "objects/climate/ThermoPlant.h"

#include "DeviceTest.h"
#include "objects/climate/CentraleT.h"
#include "objects/climate/Sonda.h"

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class ThermoPlantTest : public DeviceTest
{
protected:
    template<typename Device> Device &add(int number, const QString &at = gateway)
    {
        auto device = make<Device>();
        device->setServerIp(at);
        device->setProperty("Configuratore_ZA", number / 10);
        device->setProperty("Configuratore_ZB", number % 10);
        devices.append(device.get());
        owned.push_back(std::move(device));
        return static_cast<Device &>(*devices.last());
    }
    CentraleT &addUnit(CentraleT::Type type, int number = 0)
    {
        auto &unit = add<CentraleT>(number);
        unit.setTermoType(type);
        return unit;
    }
    Sonda &addSlave(int zone, int SLA)
    {
        auto &probe = add<Sonda>(zone);
        probe.Configuratore_MOD = 1;
        probe.Configuratore_SLA = SLA;
        return probe;
    }

    ThermoPlant plant(const QString &at = gateway)
    {
        for (DeviceObject *device : std::as_const(devices))
            device->runBegins(devices);
        return {devices, at + '|'};
    }
    static QList<int> zones(const ThermoPlant &plant)
    {
        QList<int> numbers;
        for (const auto &[number, unit] : plant.zones())
            numbers.append(number);
        return numbers;
    }
    static QList<int> numbers(const QList<Sonda *> &probes)
    {
        QList<int> found;
        for (const Sonda *probe : probes)
            found.append(probe->zone());
        return found;
    }

    std::vector<std::unique_ptr<DeviceObject>> owned;
    QList<DeviceObject *> devices;
};

TEST_F(ThermoPlantTest, AUnitFor99ZonesLeavesOutSlavesWithoutTheirMaster)
{
    CentraleT &unit = addUnit(CentraleT::For99Zones);
    addUnit(CentraleT::For99Zones);
    for (const int number : {30, 20, 30})
        add<Sonda>(number).ProbeType = Sonda::External;
    for (const int zone : {12, 5, 12, 7})
        add<Sonda>(zone).Configuratore_SLA = zone == 7 ? 0 : 2;
    add<Sonda>(8, "192.168.1.36");
    addSlave(12, 3);
    addSlave(7, 3);
    addSlave(5, 1);
    addSlave(41, 1);
    addSlave(41, 2);

    const ThermoPlant house = plant();
    EXPECT_THAT(house.units(), ElementsAre(&unit));
    EXPECT_THAT(zones(house), ElementsAre(5, 7, 12));
    EXPECT_THAT(numbers(house.outdoorProbes()), ElementsAre(20, 30));
    EXPECT_THAT(numbers(house.otherProbes()), ElementsAre(5, 7, 41));
    EXPECT_THAT(plant("192.168.1.36").units(), IsEmpty());
}

TEST_F(ThermoPlantTest, UnitsFor4ZonesShareTheHouse)
{
    CentraleT &upstairs = addUnit(CentraleT::For4Zones, 10);
    CentraleT &downstairs = addUnit(CentraleT::For4Zones, 1);
    addUnit(CentraleT::For4Zones, 10);
    addUnit(CentraleT::For99Zones);
    for (const int zone : {14, 13, 10, 4, 5, 2})
        add<Sonda>(zone);
    addSlave(11, 1);

    const ThermoPlant house = plant();
    EXPECT_EQ(house.TermoType(), CentraleT::For4Zones);
    EXPECT_THAT(house.units(), ElementsAre(&downstairs, &upstairs));
    EXPECT_THAT(zones(house), ElementsAre(2, 4, 10, 13));
    EXPECT_EQ(house.zones().at(13), &upstairs);
    EXPECT_THAT(numbers(house.otherProbes()), ElementsAre(5, 14));
}
