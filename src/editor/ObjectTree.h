#pragma once

#include "connection/GatewayId.h"

#include <QList>

class DeviceObject;
class Project;
class Sheet;

/// Who talks to which gateway: all devices of a project below their gateways and sheets. A button
/// that sends to several gateways stands under each of them.
struct ObjectTree
{
    struct Node
    {
        DeviceObject *object;
        QString text; ///< What it is, and where on the bus: "Actuator A=GEN PL=3".
        const char *icon;
    };
    struct Group
    {
        const Sheet *sheet;
        QList<Node> objects; ///< By their texts.
    };
    struct Gateway
    {
        GatewayId id;
        QList<Group> sheets;
    };
    struct Count
    {
        QString caption;
        const char *icon;
        int objects = 0;
        int parts = 0;    ///< Interfaces of meters, sources of a matrix.
        int partText = 0; ///< Text: how the parts are called; 0 for none.

        QString text() const;
    };

    explicit ObjectTree(const Project &project);

    QList<Gateway> gateways; ///< By their addresses.
    QList<Count> counts;     ///< How many there are of each family.

private:
    void add(DeviceObject &object, const Sheet &sheet);
};
