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
#include "objects/household/CentraleAILNK.h"
#include "project/Project.h"
#include "project/RunDevices.h"
#include "toolkit/Clock.h"
#include "toolkit/Members.h"

using namespace Qt::StringLiterals;

namespace {

/// An event of a burglar alarm unit: which of its properties keeps the alarm's identifier, and the
/// text for where it happened. Without a property the event is over at once.
struct UnitEvent
{
    int first;
    int last;
    const char *property;
    bool starts;
    int place;
};
constexpr UnitEvent unitEvents[] = {
    {3, 3, "ID_EVENTO_BATTERIA", true, 854},
    {4, 4, "ID_EVENTO_BATTERIA", false, 854},
    {71, 71, "ID_EVENTO_RETE", true, 854},
    {72, 72, "ID_EVENTO_RETE", false, 854},
    {5, 5, "ID_EVENTO_ALLARME_INT", true, 2536},
    {6, 6, "ID_EVENTO_ALLARME_24H", true, 2536},
    {7, 7, "ID_EVENTO_ANTIPANIC", true, 2536},
    {21, 29, "ID_EVENTO_AUX", true, 852},
    {31, 39, "ID_EVENTO_AUX", false, 852},
    {66, 70, "", false, 854},
    {73, 73, "", false, 854},
};
constexpr int Armed = 73; ///< Ends every alarm in the zones.

QString textOf(const DeviceObject &device, const QString &property)
{
    return GetProp(&device, property).value_or(QVariant()).toString();
}

/// The device's address, as the list of events shows it.
QString originOf(const DeviceObject &device)
{
    if (const QString contact = textOf(device, u"NumContact"_s); !contact.isEmpty())
        return GetLangString(1928) + u'=' + contact;
    if (const QString load = textOf(device, u"ADDCarico"_s); !load.isEmpty())
        return GetLangString(831) + u' ' + load;
    return "A="_L1 + textOf(device, u"Configuratore_A"_s) + " PL="_L1
        + textOf(device, u"Configuratore_PL"_s);
}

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
    glMyLog.reset();
    m_alarms = 0;
    m_hasOpenTreatment = false;
}

void EventLog::closeList()
{
    if (glMyQryLog)
        glMyQryLog->HideDisplay();
    glMyQryLog.reset();
}

void EventLog::count()
{
    m_alarms = glMyLog->database().GetNumAllarm();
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

void EventLog::followAlarm(DeviceObject &device, const AlarmEvent &event)
{
    if (qobject_cast<CentraleAILNK *>(&device))
        return followUnit(device, event);
    // A lamp's fault may go on beside the alarm of its state.
    const bool isFault =
        (event.CodeAllarm == 52 || event.CodeAllarm == 62) && GetProp(&device, u"ID_EVENTODamage");
    record(device, event, event.starts, isFault ? u"ID_EVENTODamage"_s : u"ID_EVENTO"_s,
        originOf(device));
}

void EventLog::followUnit(DeviceObject &unit, const AlarmEvent &event)
{
    if (event.CodeAllarm == Armed) {
        for (const UnitEvent &each : unitEvents) {
            if (each.place != 2536)
                continue;
            AlarmEvent over = event;
            const QString property = each.property;
            const auto open = GetProp(&unit, property).value_or(QVariant()).toStringList();
            for (over.marker = 0; over.marker < open.size(); ++over.marker) {
                over.ParamAll = QString::number(over.marker);
                record(unit, over, false, property, GetLangString(2536) + u' ' + over.ParamAll);
            }
        }
    }
    const auto *known = std::ranges::find_if(unitEvents, [&](const UnitEvent &each) {
        return event.CodeAllarm >= each.first && event.CodeAllarm <= each.last;
    });
    if (known == std::end(unitEvents))
        return;
    const QString number = known->place == 2536 ? u' ' + event.ParamAll
        : known->place == 852                   ? u' ' + QString::number(event.marker)
                                                : QString();
    record(unit, event, known->starts, known->property, GetLangString(known->place) + number);
}

void EventLog::record(DeviceObject &device, const AlarmEvent &event, bool starts,
    const QString &property, const QString &origin)
{
    Evento record;
    record.DATA_EVENTO = event.DateALL;
    record.PARAM_EVENTO = event.ParamAll;
    record.DESCRI_EVENTO = event.DescriAllarm;
    record.PROVENIENZA_EVENTO = origin;
    if (property.isEmpty()) {
        BuildCtrlToolTip(device, record);
        return;
    }

    // The device keeps the identifier while the alarm goes on; some have several by number.
    QVariant kept = GetProp(&device, property).value_or(QVariant());
    QStringList list = kept.toStringList();
    const bool isList = kept.metaType() == QMetaType::fromType<QStringList>();
    if (isList && (event.marker < 0 || event.marker >= list.size()))
        return;
    QString identifier = isList ? list[event.marker] : kept.toString();
    if (starts != identifier.isEmpty())
        return;
    if (starts)
        identifier = NewGUID();
    record.ID_EVENTO = identifier;
    record.ID_CATEGORIA = AlarmEvents;
    record.TIPO_EVENTO = starts ? AlarmStarts : AlarmEnds;
    if (!BuildCtrlToolTip(device, record) || !starts)
        identifier.clear();
    if (isList)
        list[event.marker] = identifier;
    LetProp(&device, property, isList ? QVariant(list) : identifier);
    AlarmSilenced = AlarmSilenced && !starts;
}

bool EventLog::BuildCtrlToolTip(const DeviceObject &device, Evento record)
{
    const Connector connection;
    const auto gateways = connection->WebServers();
    const auto found = std::ranges::find(gateways, device.ownGateway().identity(),
        [](const auto &each) { return each->identity(); });
    // A lamp whose gateway is lost is in alarm no more. Who wouldn't write that down would have the
    // alarm go on for ever.
    if (found == gateways.end() || !((*found)->IsOnLine || record.TIPO_EVENTO == AlarmEnds))
        return false;
    const WebServer *const gateway = found->get();
    const QString label = gateway->Etichetta;
    record.DESCRI_INTERFACCIA = label.isEmpty() ? "LAN:"_L1 + gateway->IP : label;
    record.ADDR_INTERFACCIA = device.ServerIp();
    record.PORTA_INTERFACCIA = gateway->Port;
    const QString model = GatewayModel(gateway->Tipo);
    record.ART_INTERFACCIA = model.isEmpty() ? GetLangString(830) : model;
    record.VER_FRW_INTERFACCIA = gateway->VERS_FRW;

    record.DESCRI_PROGETTO = m_window.project()->settings()->nomeprj;
    const QString name = textOf(device, u"Etichetta"_s);
    record.DESCRI_PROVENIENZA = !device.ToolTipText.isEmpty() ? device.ToolTipText
        : !name.isEmpty()                                     ? name
                                                              : record.PROVENIENZA_EVENTO;
    const auto layer = std::size_t(device.WhatsThisHelpID);
    if (layer < Layers::All.size())
        record.DESCRI_TIPOLOGIA = GetLangString(Layers::All[layer].description);
    return glMyLog->InsertEvent(record);
}
