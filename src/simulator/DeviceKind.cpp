#include "simulator/DeviceKind.h"

QList<DeviceKind> &DeviceKind::all()
{
    static QList<DeviceKind> kinds;
    return kinds;
}

const DeviceKind *DeviceKind::find(const QString &name)
{
    const QList<DeviceKind> &kinds = all();
    const auto kind = std::find_if(
        kinds.cbegin(), kinds.cend(), [&](const DeviceKind &kind) { return kind.name == name; });
    return kind == kinds.cend() ? nullptr : &*kind;
}
