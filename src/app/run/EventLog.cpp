#include "app/run/EventLog.h"

#include "app/MDIForm1.h"
#include "common/AppConfig.h"
#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/Formats.h"
#include "common/GatewayModel.h"
#include "common/Language.h"
#include "connection/WebServer.h"
#include "events/EventDatabase.h"
#include "events/EventWindow.h"
#include "events/Logger.h"
#include "events/OpenAlarms.h"
#include "objects/DeviceObject.h"
#include "project/Project.h"
#include "project/RunDevices.h"
#include "toolkit/Announcement.h"
#include "toolkit/Clock.h"
#include "toolkit/Members.h"

#include <QCoreApplication>

using namespace Qt::StringLiterals;

namespace {

constexpr int EventsWait = 2625; // Texts for the user.
constexpr int EventsLost = 2626;
constexpr int CannotShowEvents = 319;
constexpr int MonitoringStarts = 318;
constexpr int MonitoringEnds = 322;
constexpr int AnAlarm = 909;

/// Tells of the events that can't be written, of alarms first.
QString lossOf(const Logger &log)
{
    constexpr int mostShown = 10;
    QList<Evento> events = log.waiting();
    // While the database can't be read, every sound device seems to end an alarm.
    const auto unknown = events.removeIf([](const Evento &event) {
        return event.TIPO_EVENTO == AlarmEnds && event.ID_EVENTO.isEmpty();
    });
    const qsizetype lost = log.lost() - unknown;
    std::ranges::stable_partition(
        events, [](const Evento &event) { return event.ID_CATEGORIA == AlarmEvents; });
    QStringList lines{GetLangString(EventsLost).replace(u"%1"_s, QString::number(lost))};
    for (const Evento &event : events.first(std::min<qsizetype>(events.size(), mostShown))) {
        lines.append(screenMoment(event.DATA_EVENTO) + ", "_L1 + event.DESCRI_PROVENIENZA + ", "_L1
            + event.DESCRI_EVENTO);
    }
    if (lost > mostShown)
        lines.append(u"…"_s);
    return lines.join(u'\n');
}

} // namespace

EventLog::EventLog(MDIForm1 &window) : m_window(window)
{
    connect(&window, &MDIForm1::projectChanged, this, [this] {
        if (const QString loss = close(); !loss.isEmpty())
            tellAside(loss, MsgError);
    });
    connect(&window, &MDIForm1::closing, this, [this] {
        if (const QString loss = close(); !loss.isEmpty())
            tell(loss, MsgError);
    });
    // Only a log-out ends the program in a run.
    connect(qApp, &QCoreApplication::aboutToQuit, this, [this] {
        if (isOn())
            end();
    });
}

EventLog::~EventLog()
{
    close();
}

QString EventLog::close()
{
    closeList();
    m_run.reset();
    const QString loss = !glMyLog || glMyLog->writeWaiting() ? QString() : lossOf(*glMyLog);
    m_alarms.reset();
    glMyLog.reset();
    m_database.reset();
    return loss;
}

EventDatabase &EventLog::database()
{
    const ProjectSettings &settings = *m_window.project()->settings();
    const auto mode =
        settings.tipo_progetto != 0 ? EventDatabase::ModeResidential : EventDatabase::ModeHome;
    if (!m_database) {
        m_database = std::make_unique<EventDatabase>(
            DataFolder() + "/Logging/dat/LogQuorvane.mdb"_L1, settings.id_progetto, mode);
    } else if (m_database->mode() != mode) {
        closeList();
        m_database->setMode(mode);
    }
    return *m_database;
}

void EventLog::begin(const RunDevices &devices)
{
    const ProjectSettings &settings = *m_window.project()->settings();
    if (!settings.abilitato || !settings.enable_alarmmanager)
        return;
    EventDatabase &events = database();
    if (!glMyLog)
        glMyLog = std::make_unique<Logger>(events);
    m_alarms = std::make_unique<OpenAlarms>(*glMyLog);
    m_run = std::make_unique<QObject>();
    connect(
        glMyLog.get(), &Logger::delayed, m_run.get(),
        [] { tellAside(GetLangString(EventsWait), MsgError); },
        Qt::ConnectionType(Qt::QueuedConnection | Qt::SingleShotConnection));
    connect(&events, &EventDatabase::changed, m_run.get(), [this] { count(); });
    for (DeviceObject *device : devices.all()) {
        connect(device, &DeviceObject::RaiseAllarm, m_run.get(),
            [this, device](const AlarmEvent &event) { followAlarm(*device, event); });
    }
    AlarmSilenced = false;
    count();
    InsertAgentEvent(GetLangString(MonitoringStarts), ClassQBL::Version(), APPConfig.AppName);
}

void EventLog::end()
{
    closeList();
    InsertAgentEvent(GetLangString(MonitoringEnds));
    m_run.reset();
    m_hasOpenTreatment = false;
}

bool EventLog::AlarmsOpen() const
{
    return isOn() && m_alarms->count() > 0;
}

bool EventLog::goesOn(const QString &alarm) const
{
    return isOn() && m_alarms->goesOn(alarm);
}

void EventLog::closeList()
{
    if (glMyQryLog)
        glMyQryLog->HideDisplay();
    glMyQryLog.reset();
}

void EventLog::count()
{
    m_hasOpenTreatment =
        m_database->mode() == EventDatabase::ModeResidential && m_database->hasOpenTreatment();
}

void EventLog::LoadAllarmi()
{
    if (!glMyQryLog) {
        EventDatabase &events = database();
        if (!events.isSound()) {
            tell(GetLangString(CannotShowEvents), MsgError);
            return;
        }
        glMyQryLog =
            std::make_unique<EventWindow>(events, DataFolder() + "/Logging/system"_L1, &m_window);
        connect(
            glMyQryLog.get(), &EventWindow::ACTStopAllarm, this, [this] { AlarmSilenced = true; });
    }
    // The list that the banner's bell stands for.
    const bool isOver = !AlarmsOpen() && m_hasOpenTreatment;
    glMyQryLog->ShowDisplay(isOver ? EventWindow::Treatments : EventWindow::Alarms);
}

void EventLog::InsertAgentEvent(
    const QString &description, const QString &value, const QString &parameter)
{
    if (!isOn())
        return;
    Evento event;
    event.DESCRI_PROGETTO = m_window.project()->settings()->nomeprj;
    event.DATA_EVENTO = Clock::now();
    event.PROVENIENZA_EVENTO = GetLangString(826);
    event.DESCRI_PROVENIENZA = GetLangString(827);
    event.DESCRI_TIPOLOGIA = GetLangString(828);
    event.DESCRI_EVENTO = description;
    event.PARAM_EVENTO = parameter;
    event.VALORE = value;
    glMyLog->InsertEvent(event);
}

void EventLog::followAlarm(const DeviceObject &device, const AlarmEvent &event)
{
    const bool isAlarm = event.phase != AlarmEvent::OverAtOnce;
    const bool starts = event.phase == AlarmEvent::Starts;
    Evento record;
    record.DATA_EVENTO = event.DateALL;
    record.PARAM_EVENTO = event.ParamAll;
    record.DESCRI_EVENTO = event.DescriAllarm;
    record.PROVENIENZA_EVENTO = event.place;
    BuildCtrlToolTip(device, record);
    if (isAlarm) {
        record.CHIAVE_ALLARME = event.key;
        record.ID_CATEGORIA = AlarmEvents;
        record.TIPO_EVENTO = starts ? AlarmStarts : AlarmEnds;
        if (!m_alarms->follow(record))
            return;
        AlarmSilenced = AlarmSilenced && !starts;
        if (starts)
            announce(record);
    }
    glMyLog->InsertEvent(record);
}

void EventLog::announce(const Evento &alarm) const
{
    QStringList texts{GetLangString(AnAlarm), alarm.DESCRI_PROVENIENZA, alarm.PROVENIENZA_EVENTO,
        alarm.DESCRI_EVENTO};
    texts.removeDuplicates();
    Announcement::make(texts.join(u", "_s), m_window);
}

void EventLog::BuildCtrlToolTip(const DeviceObject &device, Evento &record) const
{
    const Connector connection;
    const auto gateways = connection->WebServers();
    const auto found = std::ranges::find(gateways, device.ownGateway().identity(),
        [](const auto &each) { return each->identity(); });
    if (found != gateways.end()) {
        const WebServer &gateway = **found;
        const QString model = GatewayModel(gateway.Tipo);
        record.DESCRI_INTERFACCIA = connection->nameOf(gateway);
        record.PORTA_INTERFACCIA = gateway.Port;
        record.ART_INTERFACCIA = model.isEmpty() ? GetLangString(830) : model;
        record.VER_FRW_INTERFACCIA = gateway.VERS_FRW;
    }
    record.ADDR_INTERFACCIA = device.ServerIp();
    record.DESCRI_PROGETTO = m_window.project()->settings()->nomeprj;
    const QString name = GetProp(&device, u"Etichetta"_s).value_or(QVariant()).toString();
    const QString toolTip = device.toolTip();
    record.DESCRI_PROVENIENZA = !toolTip.isEmpty() ? toolTip
        : !name.isEmpty()                          ? name
                                                   : record.PROVENIENZA_EVENTO;
    const auto layer = std::size_t(device.WhatsThisHelpID);
    if (layer < Layers::All.size())
        record.DESCRI_TIPOLOGIA = GetLangString(Layers::All[layer].description);
}
