#pragma once

#include <QObject>

#include <memory>

class DeviceObject;
class EventDatabase;
class EventWindow;
class Logger;
class MDIForm1;
class OpenAlarms;
class RunDevices;
struct AlarmEvent;
struct Evento;

/// The main program's side of the event log: records the alarms and events of the devices during a
/// run, knows whether alarms go on, and shows the event window. What can't be written in a run is
/// tried further in a pause and counts in the next run.
class EventLog : public QObject
{
    Q_OBJECT

public:
    explicit EventLog(MDIForm1 &window);
    ~EventLog() override;

    /// A run begins; in a project without alarm manager nothing is recorded.
    void begin(const RunDevices &devices);
    void end();
    bool isOn() const { return m_run != nullptr; }

    bool AlarmsOpen() const;
    /// The alarm with this key goes on, perhaps since an earlier run.
    bool goesOn(const QString &alarm) const;
    /// Alarms go on, and nobody has silenced them.
    bool isSounding() const { return AlarmsOpen() && !AlarmSilenced; }
    /// An alarm is over, but not everything is done about it.
    bool hasOpenTreatment() const { return m_hasOpenTreatment; }

    /// Records what the program or its user does.
    void InsertAgentEvent(
        const QString &description, const QString &value = {}, const QString &parameter = {});
    /// Shows the list of alarms, or what is still to be done when they are over; in a pause too.
    void LoadAllarmi();

private:
    void followAlarm(const DeviceObject &device, const AlarmEvent &event);
    /// To screen readers: those who see have the bell.
    void announce(const Evento &alarm) const;
    /// Adds what the device and its gateway tell of themselves.
    void BuildCtrlToolTip(const DeviceObject &device, Evento &record) const;
    void count();
    /// That of the open project, whether or not a run goes on.
    EventDatabase &database();
    /// The open project's log ends. Gives what is to be told of events that are lost with it.
    QString close();
    void closeList();

    MDIForm1 &m_window;
    std::unique_ptr<EventDatabase> m_database;
    std::unique_ptr<Logger> glMyLog;
    std::unique_ptr<EventWindow> glMyQryLog;
    std::unique_ptr<OpenAlarms> m_alarms; ///< In a pause it judges what waits.
    std::unique_ptr<QObject> m_run;       ///< What it listens to in a run ends with this.
    bool m_hasOpenTreatment = false;
    bool AlarmSilenced = false;
};
