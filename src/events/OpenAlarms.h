#pragma once

#include "events/Evento.h"

#include <QHash>
#include <QObject>

class EventDatabase;

/// The alarms that go on in the installation, each known by its key. They go on from the moment in
/// which a device tells of them, whether or not their events could be written yet.
class OpenAlarms : public QObject
{
    Q_OBJECT

public:
    /// Begins with what earlier runs have left open.
    explicit OpenAlarms(EventDatabase &database);

    int count() const { return int(m_alarms.size()); }
    bool goesOn(const QString &key) const { return m_alarms.contains(key); }
    /// Takes the start or end of an alarm before it is written, and gives it the identifier of the
    /// alarm. False when it is no news: such an alarm goes on already, or none does.
    bool follow(Evento &event);

private:
    QHash<QString, QString> m_alarms; ///< Identifiers by key, or by texts in those without one.
};
