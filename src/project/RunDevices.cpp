/*
 * Takes stock of a project's devices once, in run order, behind guarded pointers, so that later
 * additions are missing and the null entries of deleted devices are skipped by both queries.
 */
#include "project/RunDevices.h"

#include "connection/WebServer.h"
#include "objects/DeviceObject.h"
#include "project/Project.h"

RunDevices::RunDevices(const Project &project)
{
    QList<Sheet *> sheets = project.sheets();
    std::ranges::sort(sheets, {}, &Sheet::number);
    for (const Sheet *sheet : std::as_const(sheets)) {
        // The kinds lie in one table, so their addresses have its order.
        QList<std::tuple<const ObjectKind *, int, DeviceObject *>> devices;
        for (SheetObject *object : sheet->objects()) {
            if (auto *device = qobject_cast<DeviceObject *>(object))
                devices.append({&device->kind(), device->Index, device});
        }
        // Tuples compare from left to right: first the kind, then Index as a number, so 2 comes
        // before 10. The pointer would decide only between equal pairs.
        std::ranges::sort(devices);
        for (const auto &[kind, index, device] : std::as_const(devices))
            m_devices.append(device);
    }
}

QList<DeviceObject *> RunDevices::all() const
{
    QList<DeviceObject *> devices;
    std::ranges::copy_if(
        m_devices, std::back_inserter(devices), [](auto &device) { return device; });
    return devices;
}

QList<DeviceObject *> RunDevices::at(const WebServer &gateway) const
{
    const QString identity = gateway.identity();
    QList<DeviceObject *> devices;
    // The null test must come first, since a deleted device can't be asked for its gateway.
    std::ranges::copy_if(m_devices, std::back_inserter(devices),
        [&](auto &device) { return device && device->ownGateway().identity() == identity; });
    return devices;
}
