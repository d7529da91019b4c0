#pragma once

#include "objects/StatusInquiry.h"

#include <QHash>

class DeviceObject;
class ImpiantoQBL20;
class WebServer;

/// Devices by what tells them from others of their kind, see DeviceObject::identity().
using Identities = QHash<QString, int>;

/// Keeps the number under the object's identity, unless that is known already; false then, and for
/// objects that have none.
bool TryAddIdentity(Identities &identities, int number, const DeviceObject *object);

/// The systems in which a gateway with these devices is asked, in the order of asking.
QList<int> GetNumSYS(const QList<DeviceObject *> &devices);

/// What people call a system.
QString NameOfSystem(BusSystem system);

/// Asks for the state of all devices of the gateway in one system and gives the number of objects
/// that it asked for. Each device is asked once, however many objects show it. The questions are
/// numbered on from the last one.
int UpdStatoQBL_LAN(const WebServer &gateway, const QList<DeviceObject *> &devices,
    BusSystem system, ImpiantoQBL20 &installation, int &lastQuestion);
