#pragma once

#include <QPointer>

class DeviceObject;
class Project;
class WebServer;

/// The devices of a project in the order in which a run goes through them: by sheet, kind and
/// index. One that is deleted meanwhile drops out.
class RunDevices
{
public:
    RunDevices() = default;
    explicit RunDevices(const Project &project);

    QList<DeviceObject *> all() const;
    /// Those set to this gateway.
    QList<DeviceObject *> at(const WebServer &gateway) const;

private:
    QList<QPointer<DeviceObject>> m_devices;
};
