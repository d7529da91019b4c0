#pragma once

#include "events/Evento.h"

#include <QHash>
#include <QObject>

class Logger;

/// The alarms that go on in the installation, each known by its key. They go on from the moment in
/// which a device tells of them, whether or not their events could be written yet.
class OpenAlarms : public QObject
{
    Q_OBJECT

public:
    /// Begins with what earlier runs have left open.
    explicit OpenAlarms(Logger &log);

    int count() const;
    bool goesOn(const QString &key) const { return m_alarms.value(key).goesOn; }
    /// Takes an event before it is written, and tells the start or end of an alarm which alarm it
    /// belongs to. False when it is no news: such an alarm goes on already, or none does.
    bool follow(Evento &event);

private:
    void read();

    struct Alarm
    {
        /// The last one and, before it, those that operators have reset and that haven't ended.
        QStringList identifiers;
        bool goesOn = false; ///< Nobody has reset the last one.
    };
    Logger &m_log;
    QHash<QString, Alarm> m_alarms; ///< By key, or by texts for those without one.
    bool m_isRead = false;          ///< What earlier runs have left is known.
};
