#pragma once

#include "objects/ServerEntry.h"

class ImpiantoQBL20;
class RunDevices;

/// Marks one master (-1) in each group of objects that stand for the same device; the others are
/// its clones (1). Alarms, requests and clicks rely on the marks.
void MarkMasters(const RunDevices &devices);

/// Marks the masters and gathers the gateways that the devices talk to, in the order in which they
/// are met.
QList<ServerEntry> BindDevices(const RunDevices &devices);

/// Binds every device to its gateway and gives the installation the gateways anew.
void BuildServerQBL(const RunDevices &devices, ImpiantoQBL20 &installation);
