#include "events/OpenAlarms.h"

#include "common/Formats.h"
#include "events/EventDatabase.h"

#include <QSet>

namespace {

/// What stands for the key in alarms that were written without one.
QString textsOf(const Evento &event)
{
    QString texts;
    for (const QString &text :
        {event.ADDR_INTERFACCIA, event.PROVENIENZA_EVENTO, event.DESCRI_PROVENIENZA,
            event.DESCRI_TIPOLOGIA, event.PARAM_EVENTO, event.DESCRI_EVENTO})
        texts += u'\n' + text.left(50); // The database cuts them.
    return texts;
}

} // namespace

OpenAlarms::OpenAlarms(EventDatabase &database) : m_database(database)
{
    for (const Evento &alarm : database.openAlarms().value_or(QList<Evento>())) {
        const QString &key = alarm.CHIAVE_ALLARME;
        m_alarms.insert(key.isEmpty() ? textsOf(alarm) : key, {alarm.ID_EVENTO, true});
    }
    connect(&database, &EventDatabase::changed, this, &OpenAlarms::compare);
}

bool OpenAlarms::follow(Evento &event)
{
    const QString &key = event.CHIAVE_ALLARME;
    if (event.TIPO_EVENTO == AlarmEnds) {
        event.ID_EVENTO = m_alarms.take(key).identifier;
        return !event.ID_EVENTO.isEmpty();
    }
    if (m_alarms.contains(key))
        return false;
    if (const Alarm known = m_alarms.take(textsOf(event)); known.isWritten) {
        m_alarms.insert(key, known);
        return false;
    }
    event.ID_EVENTO = NewGUID();
    m_alarms.insert(key, {event.ID_EVENTO});
    return true;
}

void OpenAlarms::compare()
{
    const auto alarms = m_database.openAlarms();
    if (!alarms)
        return;
    QSet<QString> open;
    for (const Evento &alarm : *alarms)
        open.insert(alarm.ID_EVENTO);
    m_alarms.removeIf([&open](QHash<QString, Alarm>::iterator alarm) {
        const bool isOpen = open.contains(alarm->identifier);
        return std::exchange(alarm->isWritten, isOpen) && !isOpen;
    });
}
