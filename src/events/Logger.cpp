#include "events/Logger.h"

#include "common/Folders.h"
#include "common/Formats.h"
#include "common/Program.h"
#include "events/EventDatabase.h"

using namespace Qt::StringLiterals;

Logger::Logger(EventDatabase &database) : m_database(database)
{
    log(u"Richiesta START servizio"_s);
    tmrRetry.setSingleShot(true);
    connect(&tmrRetry, &Timer::timeout, this, &Logger::retry);
}

Logger::~Logger()
{
    log(u"STOP Servizio"_s);
}

void Logger::InsertEvent(const Evento &event)
{
    if (m_waiting.size() == MostWaiting) {
        // An alarm is the last that may be lost.
        const auto least = std::ranges::find_if(
            m_waiting, [](const Evento &each) { return each.ID_CATEGORIA != AlarmEvents; });
        m_waiting.erase(least != m_waiting.end() ? least : m_waiting.begin());
        ++m_dropped;
    }
    m_waiting.append(event);
    // While others wait, a try for each new one would only keep the user waiting too.
    if (m_waiting.size() == 1) {
        if (write(1))
            return;
        tmrRetry.start(1000);
    }
    emit delayed();
}

void Logger::review(const std::function<bool(Evento &)> &isNews)
{
    for (Evento &event : std::exchange(m_waiting, {})) {
        if (isNews(event))
            m_waiting.append(event);
    }
}

bool Logger::write(qsizetype count)
{
    // This comes first, since it may bring to light that some of them are no news.
    bool isWritten = m_database.upgrade();
    for (; isWritten && count > 0 && !m_waiting.isEmpty(); --count) {
        log(u"Inserimento in Database Evento "_s + m_waiting.first().ID_EVENTO);
        isWritten = m_database.insert(m_waiting.first());
        if (isWritten)
            m_waiting.removeFirst();
    }
    if (!isWritten)
        log(u"ERRORE "_s + m_database.lastError());
    return isWritten;
}

void Logger::retry()
{
    constexpr int atOnce = 100; // So that the user doesn't notice.
    const bool isWritten = write(atOnce);
    if (!m_waiting.isEmpty())
        tmrRetry.start(isWritten ? 10 : 1000);
}

bool Logger::writeWaiting()
{
    write(m_waiting.size());
    return lost() == 0;
}

void Logger::log(const QString &text)
{
    if (!Program::LogEnabled)
        return;
    const QDateTime now = Clock::now();
    AppendToLog(LogFolder() + now.toString(u"/'Tessilo_'yyyyMMdd'.log'"_s),
        LogTime(now) + u'\t' + text + "\r\n"_L1);
}
