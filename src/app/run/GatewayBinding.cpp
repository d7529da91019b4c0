#include "app/run/GatewayBinding.h"

#include "connection/ImpiantoQBL20.h"
#include "objects/DeviceObject.h"
#include "project/MarkMasters.h"
#include "project/RunDevices.h"

using namespace Qt::StringLiterals;

namespace {

/// The gateways by their identity, so that none is looked for object by object.
class ServerTable
{
public:
    ServerEntry &entry(const ServerEntry &wanted)
    {
        const auto known = m_places.constFind(wanted.identity());
        const qsizetype place = known == m_places.cend() ? m_entries.size() : *known;
        if (known == m_places.cend()) {
            m_places.insert(wanted.identity(), place);
            m_entries.append(wanted);
        }
        ServerEntry &entry = m_entries[place];
        if (!wanted.Port.isEmpty())
            entry.Port = wanted.Port;
        return entry;
    }
    const QList<ServerEntry> &entries() const { return m_entries; }

private:
    QHash<QString, qsizetype> m_places;
    QList<ServerEntry> m_entries;
};

void bind(DeviceObject &device, ServerTable &gateways)
{
    for (const ServerEntry &gateway : device.gateways()) {
        // The address is looked up while the run lasts.
        if (gateway.AddressMode != 0)
            device.ResetIP4UPNP();
        device.joinGateway(gateways.entry(gateway));
    }
}

} // namespace

QList<ServerEntry> BindDevices(const RunDevices &devices)
{
    MarkMasters(devices);
    ServerTable gateways;
    const QList<DeviceObject *> all = devices.all();
    for (DeviceObject *device : all) {
        device->runBegins(all);
        bind(*device, gateways);
    }
    return gateways.entries();
}

void BuildServerQBL(const RunDevices &devices, ImpiantoQBL20 &installation)
{
    const QList<ServerEntry> gateways = BindDevices(devices);
    installation.DeleteServer();
    for (const ServerEntry &gateway : gateways) {
        installation.PutServerPWD(gateway.IP, gateway.Port.isEmpty() ? u"20000"_s : gateway.Port,
            gateway.PwdVelk, gateway.Etichetta, gateway.PresAmb_CHI_1, gateway.PresAmb_CHI_2,
            gateway.AddressMode, gateway.SystemAddress, gateway.RequestKO);
    }
}
