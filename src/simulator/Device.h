#pragma once

#include "common/VelkFrame.h"
#include "simulator/DeviceSettings.h"

#include <functional>
#include <memory>

/// A device of a simulated installation. A new kind is a class in a file of its own under devices/,
/// with a DeviceKind::Entry that gives its name and the systems it belongs to.
class Device {
public:
    virtual ~Device() = default;

    /// The frames that answer a request ("*#1*11##"); none when the device isn't meant.
    virtual QStringList answer(const VelkFrame &request) = 0;
    /// Carries out a command or a dimension write, if it is meant, and reports what has changed.
    virtual void carryOut(const VelkFrame &) { }
    /// Does what happens in a house by itself; false when nothing ever does.
    virtual bool changeByItself() { return false; }

    /// Tells every monitor session; the gateway sets it.
    std::function<void(const QString &frame)> report = [](const QString &) {};

protected:
    /// A frame of these fields: frame("1", 0, "25") is "*1*0*25##".
    template<typename... Fields> static QString frame(const Fields &...fields)
    {
        QString text;
        ((text += u'*' + fieldText(fields)), ...);
        return text + QLatin1String("##");
    }

private:
    static QString fieldText(int number) { return QString::number(number); }
    static QString fieldText(const QString &text) { return text; }
};

/// The kinds of device that the describing text may name.
struct DeviceKind {
    QString name;
    /// The numbers of the systems (1 lights, 2 shutters, …) whose frames concern it.
    QList<int> systems;
    std::function<std::unique_ptr<Device>(DeviceSettings &settings)> make;

    static QList<DeviceKind> &all();
    static const DeviceKind *find(const QString &name);

    /// Enters a kind into the list.
    template<typename Class> struct Entry {
        Entry(const char *name, const QList<int> &systems)
        {
            all().append({QString::fromLatin1(name), systems,
                [](DeviceSettings &settings) { return std::make_unique<Class>(settings); }});
        }
    };
};
