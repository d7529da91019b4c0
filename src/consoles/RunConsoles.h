#pragma once

#include "consoles/camera/ClipFolder.h"
#include "consoles/details/BalloonTimer.h"
#include "objects/Limits.h"
#include "project/RunDevices.h"

class ConsoleWindow;
class ImpiantoQBL20;
class Project;
class SheetObject;
class SheetWindows;

/// The consoles of a run. Each is made when it is first opened and lives until the run ends.
class RunConsoles : public QObject
{
    Q_OBJECT

public:
    /// Consoles float above the main window.
    RunConsoles(QWidget &mainWindow, SheetWindows &sheets, ImpiantoQBL20 &installation);

    /// A run begins with these devices, their masters marked.
    void begin(Project &project, const RunDevices &devices);
    /// The run is about to end, or to pause: sends the settings that wait for their last step.
    void sendWaiting();
    /// The run ends or pauses. In a pause the remote control stays.
    void end(bool isPause);
    /// Does what a click on the object leads to.
    void open(SheetObject *object);
    void openByLongPress(SheetObject *object);
    void ShowTelecomando();

    // For consoles.

    QWidget &mainWindow() const { return m_mainWindow; }
    SheetWindows &sheets() const { return m_sheets; }
    ImpiantoQBL20 &installation() const { return m_installation; }
    Project &project() const { return *m_project; }
    ClipFolder &clips() { return m_clips; }
    QList<ConsoleWindow *> all() const;

    /// The console of that class for one gateway, one air conditioner …, which `subject` tells from
    /// the others; made with Console(*this, subject) when there is none yet.
    template<typename Console> Console *console(const QString &subject = {})
    {
        const std::pair key(&Console::staticMetaObject, subject);
        if (!m_consoles.value(key))
            m_consoles.insert(key, new Console(*this, subject));
        return static_cast<Console *>(m_consoles.value(key).get());
    }

    /// The same for the gateway of a device; null for gateways beyond the limit of their kind.
    template<typename Console, typename Device> Console *consoleOf(const Device &device)
    {
        const QString gateway = gatewayOf(device);
        return gateways<Device>().indexOf(gateway) < Limits::objects(device.kind())
            ? console<Console>(gateway)
            : nullptr;
    }

    /// All, also those that stand for the same device.
    const RunDevices &runDevices() const { return m_devices; }
    /// The devices of a class, each once: all, or those of the gateway with this identity.
    template<typename Device> QList<Device *> devices(const QString &gateway = {}) const
    {
        QList<Device *> found;
        for (DeviceObject *each : m_devices.all()) {
            auto *device = qobject_cast<Device *>(each);
            if (device && device->isMaster()
                && (gateway.isEmpty() || gatewayOf(*device) == gateway))
                found.append(device);
        }
        return found;
    }
    /// Identity of the gateway that a device is reached through; empty for none.
    static QString gatewayOf(const DeviceObject &device);
    /// What tells a device from all others of its class. The objects that show it on several sheets
    /// have it in common.
    static QString identityOf(const DeviceObject &device);
    /// The object that stands for the device with this identity.
    template<typename Device> Device *device(const QString &identity) const
    {
        const QList<Device *> all = devices<Device>();
        const auto found = std::ranges::find_if(
            all, [&](const Device *each) { return identityOf(*each) == identity; });
        return found == all.end() ? nullptr : *found;
    }
    /// The gateways with devices of a class, in the order in which the run binds them.
    template<typename Device> QStringList gateways() const
    {
        QStringList found;
        for (const Device *device : devices<Device>())
            found.append(gatewayOf(*device));
        found.removeDuplicates();
        return found;
    }

    /// The name under which a console shows a device or a page for it, and the gateway where a
    /// device of another one has the same label.
    template<typename Device> QString titleOf(const Device &device, const QString &name) const
    {
        const bool isTwice = std::ranges::any_of(devices<Device>(), [&](const Device *each) {
            return each->property("Etichetta") == device.property("Etichetta")
                && gatewayOf(*each) != gatewayOf(device);
        });
        return isTwice ? name + u'-' + device.shownAddress() : name;
    }

    /// Section of the places file for one of several consoles: "frmCentraleT_1". By the gateway's
    /// number, from 1, where there is one console for each gateway.
    template<typename Device> QString section(const QString &name, const QString &gateway) const
    {
        return name + u'_' + QString::number(gateways<Device>().indexOf(gateway) + 1);
    }
    /// The same for consoles that are numbered as they are first opened.
    QString section(const QString &name) const;

signals:
    /// A console wants a command of the main window.
    void commandRequested(const QString &key);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    QWidget &m_mainWindow;
    SheetWindows &m_sheets;
    ImpiantoQBL20 &m_installation;
    Project *m_project = nullptr;
    ClipFolder m_clips;
    RunDevices m_devices;
    BalloonTimer m_details;
    Timer m_hold;
    QPointer<SheetObject> m_held;
    QHash<std::pair<const QMetaObject *, QString>, QPointer<ConsoleWindow>> m_consoles;
};
