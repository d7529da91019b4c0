#include "app/run/EventLog.h"

#include "app/MDIForm1.h"
#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/Formats.h"
#include "common/GatewayModel.h"
#include "common/Language.h"
#include "connection/WebServer.h"
#include "events/EventWindow.h"
#include "events/Logger.h"
#include "events/OpenAlarms.h"
#include "project/Project.h"
#include "project/RunDevices.h"
#include "toolkit/Clock.h"
#include "toolkit/Members.h"

using namespace Qt::StringLiterals;

namespace {

/// A Logger or an EventDatabase for the events of a project.
template<typename Events> std::unique_ptr<Events> openEvents(const ProjectSettings &settings)
{
    return std::make_unique<Events>(DataFolder() + "/Logging/dat/LogQuorvane.mdb"_L1,
        settings.id_progetto,
        settings.tipo_progetto != 0 ? EventDatabase::ModeResidential : EventDatabase::ModeHome);
}

} // namespace

EventLog::EventLog(MDIForm1 &window) : m_window(window) { }

EventLog::~EventLog() = default;

void EventLog::begin(const RunDevices &devices)
{
    const ProjectSettings &settings = *m_window.project()->settings();
    closeList(); // It shows what was before.
    m_past.reset();
    if (!settings.abilitato || !settings.enable_alarmmanager)
        return;
    glMyLog = openEvents<Logger>(settings);
    if (!glMyLog->isReady()) {
        glMyLog.reset();
        tell(GetLangString(317), MsgError);
        return;
    }
    connect(
        glMyLog.get(), &Logger::failed, this, [] { tell(GetLangString(444), MsgError); },
        Qt::QueuedConnection);
    connect(&glMyLog->database(), &EventDatabase::changed, this, &EventLog::count);
    m_alarms = std::make_unique<OpenAlarms>(glMyLog->database());
    // They end with the log.
    for (DeviceObject *device : devices.all()) {
        connect(device, &DeviceObject::RaiseAllarm, glMyLog.get(),
            [this, device](const AlarmEvent &event) { followAlarm(*device, event); });
    }
    AlarmSilenced = false;
    count();
    InsertAgentEvent(GetLangString(318), ClassQBL::Version());
}

void EventLog::end()
{
    if (!isOn())
        return;
    InsertAgentEvent(GetLangString(322));
    closeList();
    m_alarms.reset();
    glMyLog.reset();
    m_hasOpenTreatment = false;
}

bool EventLog::AlarmsOpen() const
{
    return isOn() && m_alarms->count() > 0;
}

void EventLog::closeList()
{
    if (glMyQryLog)
        glMyQryLog->HideDisplay();
    glMyQryLog.reset();
}

void EventLog::count()
{
    m_hasOpenTreatment = glMyLog->database().mode() == EventDatabase::ModeResidential
        && glMyLog->database().hasOpenTreatment();
}

void EventLog::LoadAllarmi()
{
    if (!glMyQryLog) {
        if (!isOn())
            m_past = openEvents<EventDatabase>(*m_window.project()->settings());
        EventDatabase &events = isOn() ? glMyLog->database() : *m_past;
        if (!events.isSound()) {
            tell(GetLangString(319), MsgError);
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

void EventLog::InsertAgentEvent(const QString &description, const QString &value)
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
    event.VALORE = value;
    glMyLog->InsertEvent(event);
}

void EventLog::followAlarm(const DeviceObject &device, const AlarmEvent &event)
{
    const bool isAlarm = event.phase != AlarmEvent::OverAtOnce;
    const bool starts = event.phase == AlarmEvent::Starts;
    if (isAlarm && m_alarms->goesOn(event.key) == starts)
        return;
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
    }
    glMyLog->InsertEvent(record);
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
        record.DESCRI_INTERFACCIA =
            gateway.Etichetta.isEmpty() ? "LAN:"_L1 + gateway.IP : gateway.Etichetta;
        record.PORTA_INTERFACCIA = gateway.Port;
        record.ART_INTERFACCIA = model.isEmpty() ? GetLangString(830) : model;
        record.VER_FRW_INTERFACCIA = gateway.VERS_FRW;
    }
    record.ADDR_INTERFACCIA = device.ServerIp();
    record.DESCRI_PROGETTO = m_window.project()->settings()->nomeprj;
    const QString name = GetProp(&device, u"Etichetta"_s).value_or(QVariant()).toString();
    record.DESCRI_PROVENIENZA = !device.ToolTipText.isEmpty() ? device.ToolTipText
        : !name.isEmpty()                                     ? name
                                                              : record.PROVENIENZA_EVENTO;
    const auto layer = std::size_t(device.WhatsThisHelpID);
    if (layer < Layers::All.size())
        record.DESCRI_TIPOLOGIA = GetLangString(Layers::All[layer].description);
}
