#pragma once

#include "simulator/Device.h"
#include "simulator/DeviceSettings.h"

#include <memory>

/// The kinds of device that the describing text may name.
struct DeviceKind
{
    QString name;
    /// The numbers of the systems (1 lights, 2 shutters, …) whose frames concern it.
    QList<int> systems;
    std::function<std::unique_ptr<Device>(DeviceSettings &settings)> make;

    static QList<DeviceKind> &all();
    static const DeviceKind *find(const QString &name);

    /// Enters a kind into the list.
    template<typename Class> struct Entry
    {
        Entry(const char *name, const QList<int> &systems)
        {
            all().append({QString::fromLatin1(name), systems,
                [](DeviceSettings &settings) { return std::make_unique<Class>(settings); }});
        }
    };
};
