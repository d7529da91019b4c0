#include "consoles/RunConsoles.h"

#include "consoles/ConsoleWindow.h"
#include "consoles/navigation/frmTelecomando.h"
#include "project/Project.h"

namespace {

/// What a click on an object of a class opens.
struct Opener
{
    const QMetaObject *object;
    void (*open)(RunConsoles &consoles, SheetObject &object);
};

template<typename Object, void (*open)(RunConsoles &, Object &)> [[maybe_unused]] Opener opens()
{
    return {&Object::staticMetaObject, [](RunConsoles &consoles, SheetObject &object) {
                open(consoles, static_cast<Object &>(object));
            }};
}

/// Which console belongs to which class: opens<CentraleT, frmCentraleT::openFor>().
const QList<Opener> &openers()
{
    static const QList<Opener> all = {
        // Heating and air conditioning

        // Sound

        // Breakers, loads and energy

        // Alarm, scenarios and clock

        // Cameras and gateways
    };
    return all;
}

} // namespace

RunConsoles::RunConsoles(QWidget &mainWindow, SheetWindows &sheets, ImpiantoQBL20 &installation)
    : m_mainWindow(mainWindow), m_sheets(sheets), m_installation(installation)
{
}

void RunConsoles::begin(Project &project, const QList<DeviceObject *> &devices)
{
    m_project = &project;
    m_devices = {devices.begin(), devices.end()};
}

void RunConsoles::end(bool isPause)
{
    const auto stays = [isPause](const ConsoleWindow *console) {
        return isPause && qobject_cast<const frmTelecomando *>(console);
    };
    for (ConsoleWindow *console : all()) {
        if (stays(console))
            continue;
        console->CloseMe();
        console->hide(); // One may refuse while the run goes on.
        // Perhaps it is its own button that ends the run.
        console->deleteLater();
    }
    m_consoles.removeIf([&](const auto &each) { return !stays(each.value()); });
    m_devices.clear();
}

void RunConsoles::open(SheetObject *object)
{
    for (const Opener &opener : openers()) {
        if (object->metaObject()->inherits(opener.object))
            return opener.open(*this, *object);
    }
}

void RunConsoles::ShowTelecomando()
{
    console<frmTelecomando>()->open();
}

void RunConsoles::CloseFloatingConsoles()
{
    for (ConsoleWindow *console : all()) {
        if (!qobject_cast<frmTelecomando *>(console))
            console->CloseMe();
    }
}

QList<ConsoleWindow *> RunConsoles::all() const
{
    QList<ConsoleWindow *> consoles;
    for (const QPointer<ConsoleWindow> &console : m_consoles) {
        if (console)
            consoles.append(console);
    }
    return consoles;
}

QString RunConsoles::gatewayOf(const DeviceObject &device)
{
    const QList<ServerEntry> gateways = device.gateways();
    return gateways.isEmpty() ? QString() : gateways.first().identity();
}
