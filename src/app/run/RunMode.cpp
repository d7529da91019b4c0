#include "app/run/RunMode.h"

#include "app/MDIForm1.h"
#include "app/project/ProjectCheck.h"
#include "app/project/frmPWD.h"
#include "app/project/frmWait.h"
#include "app/run/GatewayBinding.h"
#include "app/run/RunBanner.h"
#include "app/run/frmEXIT.h"
#include "app/run/frmHomeTheatre.h"
#include "app/run/frmNavigation.h"
#include "app/run/frmStatus.h"
#include "common/Addresses.h"
#include "common/AppConfig.h"
#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/IniFile.h"
#include "common/Language.h"
#include "common/Program.h"
#include "common/RunningProgram.h"
#include "common/WindowKeeper.h"
#include "connection/ClassQBL.h"
#include "connection/Connector.h"
#include "connection/WebServer.h"
#include "editor/energy/frmCustomContaimpulsi.h"
#include "objects/DeviceObject.h"
#include "project/Project.h"
#include "protocol/SearchMessage.h"
#include "settings/frmOptRunTime.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmWork.h"
#include "toolkit/FileWork.h"

#include <QApplication>
#include <QFileInfo>
#include <QLayout>
#include <QRandomGenerator>
#include <QToolBar>

using namespace Qt::StringLiterals;

namespace {

constexpr int GatewayTwice = 1938; // Texts for the user.
constexpr int MayStart = 310;
constexpr int OtherPasswords = 315;
constexpr int CannotStart = 314;
constexpr int HasErrors = 392;
constexpr int HowToLeave = 934;

constexpr int RandomDelay = 9999; ///< Many programs that start together must not ask together.
constexpr int LongestAnswer = 2000;

/// Where searches for gateways go when the computer's networks have no broadcasts; else null.
QHostAddress searchTarget()
{
    return QHostAddress(withoutZeros(ReadIni(ProgramIniFile(), u"Generale"_s, u"GATEWAYSEARCH"_s)));
}

/// Milliseconds to wait before the gateways are asked: whole units of two seconds.
int accessDelay(int setting)
{
    const int seconds = setting == RandomDelay ? QRandomGenerator::global()->bounded(2, 121)
                                               : std::min(setting, RandomDelay);
    return seconds / 2 * 2000;
}

void awaitLastAnswers(const QList<DeviceObject *> &devices)
{
    Timer patience;
    patience.setSingleShot(true);
    patience.start(LongestAnswer);
    while (patience.isActive() && std::ranges::any_of(devices, &DeviceObject::awaitsAnswer))
        QApplication::processEvents(
            QEventLoop::ExcludeUserInputEvents | QEventLoop::WaitForMoreEvents);
}

void tellObjects(const Project &project, ProgramMode::Mode mode)
{
    for (SheetObject *object : project.objects()) {
        object->setRunning(mode == ProgramMode::Run);
        if (mode == ProgramMode::Design)
            object->forgetRun();
    }
}

} // namespace

RunMode::RunMode(MDIForm1 &window)
    : QObject(&window), m_window(window), m_sheets(window.sheetWindows()),
      m_banner(new RunBanner(window)), m_search(searchTarget(), SearchMessage::DefaultPort),
      m_cycle(ImpiantoQBL201,
          [this](int system) { return m_search.GetIPFromSysAddress(QString::number(system)); }),
      m_events(window), m_presentation(m_sheets),
      m_navigation(new frmNavigation(window, m_presentation)),
      m_homeTheatre(new frmHomeTheatre(window)), m_consoles(window, m_sheets, ImpiantoQBL201)
{
    ImpiantoQBL201.setTipoMedia(ClassQBL::NetworkMedium);
    addCommands();
    connect(&m_screenSaver, &ScreenSaver::activeChanged, &m_presentation, &Presentation::pause);

    auto *strip = new QToolBar(&window);
    strip->setObjectName(u"banner"_s);
    strip->setMovable(false);
    strip->setContentsMargins({});
    strip->layout()->setContentsMargins({});
    strip->addWidget(m_banner);
    strip->hide();
    window.addToolBar(Qt::TopToolBarArea, strip);
    connect(&window, &MDIForm1::furnitureChanged, this, [this, strip](bool isRun) {
        if (isRun)
            m_banner->LoadSkin();
        strip->setVisible(isRun);
    });

    connect(&m_cycle, &RequestCycle::gatewayIsDouble, this, [this] {
        // No run ends below an open question. The cycle comes back to this.
        if (QApplication::activeModalWidget())
            return;
        tell(GetLangString(GatewayTwice), MsgError);
        askAndLeave(false);
    });
    connect(&m_cycle, &RequestCycle::gatewaySwitched, this, [this](const WebServer &gateway) {
        const int text = gateway.Disattivo ? 1976 : 1977;
        const QString name = Connector()->nameOf(gateway);
        m_events.InsertAgentEvent(GetLangString(text).replace(u"%1"_s, name), ClassQBL::Version());
    });
    connect(&m_consoles, &RunConsoles::commandRequested, &window.commands, &Commands::run);
    connect(&window, &MDIForm1::projectChanged, this, [this] { m_consoles.end(false); });
    Timer::singleShot(0, this, [this] { m_consoles.clips().recover(); });
    connect(&tmrALL, &Timer::timeout, this, &RunMode::tmrALL_Timer);
    tmrALL.start(AlarmSound::Interval);
}

RunMode::~RunMode()
{
    if (Program::mode().isRun())
        ImpiantoQBL201.StopQBL();
    Program::mode().set(ProgramMode::Design);
}

void RunMode::addCommands()
{
    m_window.commands.add({
        Commands::row(u"btRun"_s, When::NoRun, [this] { EnterRunMode(); }),
        Commands::row(u"btStop"_s, When::Run, [this] { LeaveRunMode(); }),
        Commands::row(u"btAllarme"_s, When::Always, [this] { m_events.LoadAllarmi(); }),
        Commands::row(u"btUpdQBL"_s, When::Run,
            [this] {
                m_cycle.updateAll();
                openStatus();
            }),
        Commands::row(u"frmStatus"_s, When::Always, [this] { openStatus(); }),
        Commands::row(u"ShowTelecomando"_s, When::Always, [this] { m_consoles.ShowTelecomando(); }),
        Commands::row(u"frmNavigation"_s, When::Always, [this] { m_navigation->toggle(); }),
        Commands::row(u"LoadConfigTariffeRunTime"_s, When::Always,
            [this] { frmCustomContaimpulsi(*m_window.project(), 0, &m_window).exec(); }),
        Commands::row(
            u"frmOptRunTime"_s, When::Always,
            [this] {
                if (frmOptRunTime(&m_window).exec() == QDialog::Accepted)
                    m_sound.load();
            },
            Selection::Kept),
    });
}

void RunMode::EnterRunMode()
{
    if (Program::mode().isRun())
        return;
    const RunDevices devices(*m_window.project());
    const bool isOpen = open(devices);
    Unattended::isOn = false; // Whoever comes now can answer.
    if (isOpen)
        begin(devices);
}

bool RunMode::open(const RunDevices &devices)
{
    if (!ask(GetLangString(MayStart), MsgQuestion, true))
        return false;
    if (Program::mode().isDesign())
        m_wasLocked = m_sheets.design().glDesignLocked;
    m_window.setDesignLocked(true);
    m_window.BloccaMdi(true, false);
    m_banner->showPause(false);

    BuildServerQBL(devices, ImpiantoQBL201);
    m_consoles.begin(*m_window.project(), devices); // The remote control is there in a pause too.
    const std::optional<QString> refusal =
        m_window.project()->settings()->abilitato ? openConnection() : std::nullopt;
    if (refusal) {
        end(!goesToDesign(*refusal));
    } else {
        setMode(ProgramMode::Run);
        m_events.begin(devices);
        for (DeviceObject *device : devices.all())
            device->resumeAlarms([this](const QString &key) { return m_events.goesOn(key); });
    }
    passOnWarnings();
    return !refusal;
}

bool RunMode::goesToDesign(const QString &refusal)
{
    const bool isPause = !Program::mode().isDesign();
    if (isPause && !Unattended::isOn && !refusal.isEmpty())
        return frmEXIT::ask(refusal, true, &m_window) == frmEXIT::Design && mayDesign();
    if (!refusal.isEmpty())
        tell(refusal, MsgError);
    return !isPause && !Unattended::isOn;
}

void RunMode::passOnWarnings()
{
    QStringList texts;
    for (const auto &[text, detail] : std::exchange(Unattended::warnings, {})) {
        texts.append(text);
        m_events.InsertAgentEvent(text, detail);
    }
    if (!texts.isEmpty() && !m_events.isOn())
        tellAside(texts.join(u'\n'));
}

std::optional<QString> RunMode::openConnection()
{
    if (ImpiantoQBL201.TipoMedia() != ClassQBL::NetworkMedium)
        return GetLangString(OtherPasswords) + u'\n' + GetLangString(CannotStart);
    if (!m_window.check().allowsRun())
        return m_window.check().hasErrors() ? GetLangString(HasErrors) : QString();
    ImpiantoQBL201.StopQBL();
    return ImpiantoQBL201.StartQBL() ? std::nullopt : std::optional(GetLangString(CannotStart));
}

bool RunMode::passAccessDelay()
{
    const int delay = accessDelay(m_window.project()->settings()->enable_delaysync);
    if (delay <= 0)
        return true;
    frmWait wait(GetLangString(1973), &m_window);
    wait.allowCancel();
    wait.startCountdown(GetLangString(1974), delay);
    return wait.exec() == QDialog::Accepted;
}

void RunMode::begin(const RunDevices &devices)
{
    const ProjectSettings &settings = *m_window.project()->settings();
    m_sound.load();
    m_homeTheatre->begin();
    if (settings.function_1 != 0) {
        FileWork().run([console = APPConfig.GetFunctionPath(1)] {
            if (QFileInfo(console).isFile() && !IsProgramRunning(console))
                StartCommand(console, {u"/silent"_s});
        });
    }

    if (settings.abilitato) {
        if (!passAccessDelay()) {
            LeaveRunMode();
            if (!Program::mode().isRun())
                return;
        }
        m_cycle.start(devices);
    }
    m_sheets.showHomeSheet();
    if (frmWork *const home = m_sheets.currentWindow())
        home->setFocus(); // Else the banner's first button would have the keyboard.
    ImpiantoQBL201.setLogging(Program::LogEnabled);
    showStatus();
    if (settings.fullscreen)
        m_window.setWindowState(m_window.windowState() | Qt::WindowFullScreen);
    m_presentation.setDelay(settings.enable_delaypresentation);
    m_presentation.start();
}

void RunMode::showStatus()
{
    const ProjectSettings &settings = *m_window.project()->settings();
    if (!Program::mode().isRun() || !settings.abilitato || !settings.enable_showsyncstartup)
        return;
    if (!m_status)
        m_status = new frmStatus(m_cycle, &m_window);
    ShowInFront(*m_status);
}

void RunMode::openStatus()
{
    showStatus();
    if (m_status)
        m_status->activateWindow();
}

bool RunMode::LeaveRunMode()
{
    return !m_consoles.clips().isBuilding() && askAndLeave(true);
}

bool RunMode::askAndLeave(bool canCancel)
{
    m_consoles.sendWaiting();
    const frmEXIT::Answer answer = frmEXIT::ask(GetLangString(HowToLeave), canCancel, &m_window);
    const bool ends = answer == frmEXIT::Pause || (answer == frmEXIT::Design && mayDesign());
    if (ends)
        end(answer == frmEXIT::Pause);
    return ends;
}

bool RunMode::mayDesign() const
{
    const ProjectSettings &settings = *m_window.project()->settings();
    if (!settings.isProtected())
        return true;
    const std::optional<QString> typed = frmPWD::ask(false);
    if (typed && *typed != settings.pwd)
        tell(GetLangString(frmPWD::WrongPassword), MsgInformation);
    return typed == settings.pwd;
}

void RunMode::end(bool isPause)
{
    m_window.setWindowState(m_window.windowState() & ~Qt::WindowFullScreen);
    m_events.end();
    m_cycle.stop();
    m_search.Stop();
    m_presentation.stop();
    m_navigation->hide();
    m_homeTheatre->hide();
    const QList<DeviceObject *> devices = m_consoles.runDevices().all();
    m_consoles.end(isPause);
    awaitLastAnswers(devices);
    delete m_status;
    if (m_window.project()->settings()->abilitato)
        ImpiantoQBL201.StopQBL();
    setMode(isPause ? ProgramMode::Pause : ProgramMode::Design);
    m_window.commands.ab_ToolClick(m_window.ab.Tools(u"btPuntatore"_s));
    m_window.BloccaMdi(false, isPause);
    m_banner->showPause(isPause);
    m_banner->showAlarm(false);
    if (!isPause)
        m_window.setDesignLocked(m_wasLocked);
}

void RunMode::setMode(ProgramMode::Mode mode)
{
    Program::mode().set(mode);
    tellObjects(*m_window.project(), mode);
    m_sheets.FlashAlarms(false);
    m_sheets.scrollBack();
}

void RunMode::tmrALL_Timer()
{
    if (!Program::mode().isRun())
        return;
    // With an event log the alarms flash as long as it knows of any.
    m_flash = !m_flash && (!m_events.isOn() || m_events.AlarmsOpen());
    m_sheets.FlashAlarms(m_flash);
    m_banner->showAlarm(
        m_events.AlarmsOpen() || m_events.hasOpenTreatment(), m_flash || !m_events.AlarmsOpen());
    m_banner->showAsking(m_cycle.ForceUPDActive());
    if (m_events.isSounding() && m_window.project()->settings()->beep)
        m_sound.play();
}
