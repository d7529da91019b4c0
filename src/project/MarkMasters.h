#pragma once

#include <QHash>

class DeviceObject;
class RunDevices;

/// The clones of each master that has some.
using Clones = QHash<const DeviceObject *, QList<const DeviceObject *>>;

/// Marks one master (-1) in each group of objects that stand for the same device; the others are
/// its clones (1). Alarms, requests and clicks rely on the marks.
Clones MarkMasters(const RunDevices &devices);
