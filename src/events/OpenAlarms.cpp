#include "events/OpenAlarms.h"

#include "common/Formats.h"
#include "events/EventDatabase.h"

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

OpenAlarms::OpenAlarms(EventDatabase &database)
{
    for (const Evento &alarm : database.openAlarms()) {
        const QString &key = alarm.CHIAVE_ALLARME;
        m_alarms.insert(key.isEmpty() ? textsOf(alarm) : key, alarm.ID_EVENTO);
    }
    connect(&database, &EventDatabase::alarmReset, this,
        [this](const QString &identifier) { m_alarms.remove(m_alarms.key(identifier)); });
}

bool OpenAlarms::follow(Evento &event)
{
    const QString &key = event.CHIAVE_ALLARME;
    if (event.TIPO_EVENTO == AlarmEnds) {
        event.ID_EVENTO = m_alarms.take(key);
        return !event.ID_EVENTO.isEmpty();
    }
    if (m_alarms.contains(key))
        return false;
    const QString known = m_alarms.take(textsOf(event));
    event.ID_EVENTO = known.isEmpty() ? NewGUID() : known;
    m_alarms.insert(key, event.ID_EVENTO);
    return known.isEmpty();
}
