#pragma once

#include "objects/ServerEntry.h"

class ImpiantoQBL20;
class RunDevices;

/// Marks the masters and gathers the gateways that the devices talk to, in the order in which they
/// are met.
QList<ServerEntry> BindDevices(const RunDevices &devices);

/// Binds every device to its gateway and gives the installation the gateways anew.
void BuildServerQBL(const RunDevices &devices, ImpiantoQBL20 &installation);
