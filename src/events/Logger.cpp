#include "events/Logger.h"

#include "common/Folders.h"
#include "common/Formats.h"
#include "common/Program.h"
#include "toolkit/Clock.h"

#include <QFile>

using namespace Qt::StringLiterals;

Logger::Logger(const QString &path, const QString &project, EventDatabase::enMode mode)
    : m_database(path, project, mode)
{
    log(u"Richiesta START servizio"_s);
}

Logger::~Logger()
{
    log(u"STOP Servizio"_s);
}

bool Logger::InsertEvent(const Evento &event)
{
    log(u"Inserimento in Database Evento "_s + event.ID_EVENTO);
    if (m_database.insert(event))
        return true;
    log(u"ERRORE "_s + m_database.lastError());
    if (!std::exchange(m_hasFailed, true))
        emit failed();
    return false;
}

void Logger::log(const QString &text)
{
    if (!Program::LogEnabled)
        return;
    const QDateTime now = Clock::now();
    QFile file(DataFolder() + "/LOGS/Tessilo_"_L1 + now.toString(u"yyyyMMdd"_s) + ".log"_L1);
    if (file.open(QFile::Append))
        file.write((LogTime(now) + u'\t' + text + "\r\n"_L1).toUtf8());
}
