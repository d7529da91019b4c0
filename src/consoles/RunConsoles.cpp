#include "consoles/RunConsoles.h"

#include "common/AppConfig.h"
#include "common/Folders.h"
#include "common/OtherPrograms.h"
#include "consoles/ConsoleWindow.h"
#include "consoles/airconditioning/frmIrSplit.h"
#include "consoles/alarm/frmCentraleAI.h"
#include "consoles/breakers/frmStopGO.h"
#include "consoles/camera/frmCamera.h"
#include "consoles/climate/frmCentraleT.h"
#include "consoles/clock/frmClockSet.h"
#include "consoles/energy/frmContaimpulsi.h"
#include "consoles/gateway/frmWebServer.h"
#include "consoles/loads/frmCarichi.h"
#include "consoles/navigation/frmTelecomando.h"
#include "consoles/scenarios/frmModScenari.h"
#include "consoles/sound/frmAP.h"
#include "consoles/sound/frmSorgenti.h"
#include "objects/ObjectView.h"
#include "objects/PictureSource.h"
#include "objects/climate/CentraleT.h"
#include "objects/climate/Sonda.h"
#include "objects/drawing/LinkedDrawing.h"
#include "objects/energy/StopGo.h"
#include "objects/household/ElettroDLNK.h"
#include "objects/household/Launcher.h"
#include "objects/household/VelkClock.h"
#include "objects/lighting/LMZone.h"
#include "objects/lighting/Luxmetro.h"
#include "objects/scenarios/ModScenari.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"

#include <QApplication>
#include <QEvent>

using namespace Qt::StringLiterals;

namespace {

constexpr int LongPress = 2000;

/// What a click on an object of a class opens, or a long press.
struct Opener
{
    const QMetaObject *object;
    void (*open)(RunConsoles &consoles, SheetObject &object);
};

template<typename Object, auto open> Opener opens()
{
    return {&Object::staticMetaObject, [](RunConsoles &consoles, SheetObject &object) {
                open(consoles, static_cast<Object &>(object));
            }};
}

void openLightingProgram(RunConsoles &consoles, const DeviceObject &)
{
    const QString program = APPConfig.GetFunctionPath(1);
    if (consoles.project().settings()->function_1 != 0 && IsFile(program))
        RunProgram(program, u"/nosplash"_s);
}

void openPage(RunConsoles &, const Launcher &launcher)
{
    OpenUrlInBrowser(launcher.URL);
}

void followLink(RunConsoles &consoles, const LinkedDrawing &drawing)
{
    consoles.sheets().followLink(drawing);
}

/// Which console belongs to which class: opens<CentraleT, frmCentraleT::openFor>().
const QList<Opener> &clickOpeners()
{
    static const QList<Opener> all = {
        // Heating and air conditioning
        opens<CentraleT, frmCentraleT::openFor>(),
        opens<Sonda, frmCentraleT::openForProbe>(),
        opens<IrSplit, frmIrSplit::openFor>(),

        // Sound
        opens<Sorgente, frmSorgenti::openFor>(),

        // Breakers, loads and energy
        opens<StopGo, frmStopGO::openFor>(),
        opens<ElettroDLNK, frmCarichi::openFor>(),
        opens<Contaimpulsi, frmContaimpulsi::openFor>(),

        // Alarm, scenarios and clock
        opens<CentraleAILNK, frmCentraleAI::openFor>(),
        opens<ModScenari, frmModScenari::openFor>(),
        opens<VelkClock, frmClockSet::openFor>(),

        // Cameras and gateways
        opens<CameraLNK, frmCamera::openFor>(),
        opens<WSData, frmWebServer::openFor>(),

        // Other programs
        opens<Luxmetro, openLightingProgram>(),
        opens<LMZone, openLightingProgram>(),
        opens<Launcher, openPage>(),

        // Other sheets, pages and programs
        opens<LinkedDrawing, followLink>(),
    };
    return all;
}

const QList<Opener> &pressOpeners()
{
    static const QList<Opener> all = {opens<Ampli, frmAP::openFor>()};
    return all;
}

void openBy(const QList<Opener> &openers, RunConsoles &consoles, SheetObject *object)
{
    for (const Opener &opener : openers) {
        if (object && object->metaObject()->inherits(opener.object))
            return opener.open(consoles, *object);
    }
}

} // namespace

RunConsoles::RunConsoles(QWidget &mainWindow, SheetWindows &sheets, ImpiantoQBL20 &installation)
    : m_mainWindow(mainWindow), m_sheets(sheets), m_installation(installation),
      m_details(mainWindow)
{
    mainWindow.installEventFilter(this);
    m_hold.setSingleShot(true);
    connect(&m_hold, &Timer::timeout, this, [this] { openByLongPress(m_held); });
    connect(&sheets, &SheetWindows::objectClicked, this, &RunConsoles::open);
    connect(&sheets, &SheetWindows::objectReleased, &m_hold, &Timer::stop);
    connect(&sheets, &SheetWindows::objectPressed, this,
        [this](const ObjectView *view, const QPointF &at) {
            // Its buttons have a long press of their own.
            const auto *source = dynamic_cast<const PictureSource *>(view->object());
            m_held = source && source->pictureArea().contains(at) ? view->object() : nullptr;
            m_hold.start(LongPress);
        });
    connect(
        &sheets, &SheetWindows::objectHovered, this, [this](ObjectView *view, const QPointF &at) {
            if (m_project)
                m_details.SetBalloon(view, (at / TwipsPerPixel).toPoint(), *m_project->settings());
        });
}

void RunConsoles::begin(Project &project, const RunDevices &devices)
{
    m_project = &project;
    m_devices = devices;
}

void RunConsoles::sendWaiting()
{
    std::ranges::for_each(all(), &ConsoleWindow::sendWaiting);
}

void RunConsoles::end(bool isPause)
{
    std::ranges::for_each(m_devices.all(), &DeviceObject::runEnds);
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
    m_devices = {};
    m_details.Reset();
}

void RunConsoles::open(SheetObject *object)
{
    openBy(clickOpeners(), *this, object);
}

void RunConsoles::openByLongPress(SheetObject *object)
{
    openBy(pressOpeners(), *this, object);
}

void RunConsoles::ShowTelecomando()
{
    console<frmTelecomando>()->open();
}

/// A minimised main window leaves only the remote control open. A dialog may be about a console, so
/// while there is one all stay.
bool RunConsoles::eventFilter(QObject *, QEvent *event)
{
    if (event->type() == QEvent::WindowStateChange && m_mainWindow.isMinimized()
        && !QApplication::activeModalWidget()) {
        for (ConsoleWindow *console : all()) {
            if (!qobject_cast<frmTelecomando *>(console))
                console->CloseMe();
        }
    }
    return false;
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

QString RunConsoles::section(const QString &name) const
{
    const QList<ConsoleWindow *> others = all();
    const auto count = std::ranges::count(others, name, &QObject::objectName);
    return name + u'_' + QString::number(count + 1);
}

QString RunConsoles::gatewayOf(const DeviceObject &device)
{
    const QList<ServerEntry> gateways = device.gateways();
    return gateways.isEmpty() ? QString() : gateways.first().identity();
}

QString RunConsoles::identityOf(const DeviceObject &device)
{
    return gatewayOf(device) + u'/' + device.identity().value_or(QString());
}
