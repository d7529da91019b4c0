#include "project/MarkMasters.h"

#include "project/RunDevices.h"

#include <QSet>

void MarkMasters(const RunDevices &devices)
{
    QSet<QString> masters;
    for (DeviceObject *device : devices.all()) {
        device->IsMasterAllarm = -1;
        const std::optional<QString> configuration = device->configuration();
        const QList<ServerEntry> gateways = device->gateways();
        if (!configuration || gateways.size() != 1)
            continue;
        const QString identity =
            device->Name() % u'|' % gateways[0].identity() % u'|' % *configuration;
        if (masters.contains(identity))
            device->IsMasterAllarm = 1;
        masters.insert(identity);
    }
}
