/*
 * Finds devices with equal name, gateway and configuration in a single pass. The first in the
 * order of the run's devices becomes the master, and later ones are listed as its clones.
 */
#include "project/MarkMasters.h"

#include "objects/DeviceObject.h"
#include "project/RunDevices.h"

Clones MarkMasters(const RunDevices &devices)
{
    QHash<QString, const DeviceObject *> masters;
    Clones clones;
    for (DeviceObject *device : devices.all()) {
        // Set before the checks, so a device without a configuration, or with no gateway or
        // several, counts as its own master.
        device->IsMasterAllarm = -1;
        const std::optional<QString> configuration = device->configuration();
        const QList<ServerEntry> gateways = device->gateways();
        if (!configuration || gateways.size() != 1)
            continue;
        const QString identity =
            device->Name() % u'|' % gateways[0].identity() % u'|' % *configuration;
        if (const DeviceObject *master = masters.value(identity)) {
            device->IsMasterAllarm = 1;
            clones[master].append(device);
        } else {
            masters.insert(identity, device);
        }
    }
    return clones;
}
