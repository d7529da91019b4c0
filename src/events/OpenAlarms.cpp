#include "events/OpenAlarms.h"

#include "common/Formats.h"
#include "events/EventDatabase.h"
#include "events/Logger.h"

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

OpenAlarms::OpenAlarms(Logger &log) : m_log(log)
{
    connect(&log.database(), &EventDatabase::alarmsReviewed, this, &OpenAlarms::read);
    read();
}

void OpenAlarms::read()
{
    const auto written = m_log.database().alarmsWithoutEnd();
    m_isRead = written.has_value();
    m_alarms.clear();
    for (const Evento &event : written.value_or(QList<Evento>())) {
        const QString &key = event.CHIAVE_ALLARME;
        Alarm &alarm = m_alarms[key.isEmpty() ? textsOf(event) : key];
        alarm.identifiers.append(event.ID_EVENTO);
        alarm.goesOn = alarm.goesOn || event.TIPO_EVENTO == AlarmStarts;
    }
    m_log.review([this](Evento &event) { return follow(event); });
}

int OpenAlarms::count() const
{
    return int(std::ranges::count(m_alarms, true, &Alarm::goesOn));
}

bool OpenAlarms::follow(Evento &event)
{
    const QString &key = event.CHIAVE_ALLARME;
    if (event.TIPO_EVENTO == AlarmEnds) {
        event.endsToo = m_alarms.take(key).identifiers;
        const bool isKnown = !event.endsToo.isEmpty();
        event.ID_EVENTO = isKnown ? event.endsToo.takeLast() : QString();
        return isKnown || !m_isRead; // It may be the end of an alarm that couldn't be read yet.
    }
    if (event.TIPO_EVENTO != AlarmStarts)
        return true;
    if (goesOn(key))
        return false;
    const Alarm known = m_alarms.take(textsOf(event));
    for (const QString &identifier : known.identifiers)
        m_log.database().setKey(identifier, key);
    Alarm &alarm = m_alarms[key];
    alarm.identifiers += known.identifiers;
    if (!known.goesOn)
        alarm.identifiers.append(NewGUID());
    alarm.goesOn = true;
    event.ID_EVENTO = alarm.identifiers.last();
    return !known.goesOn;
}
