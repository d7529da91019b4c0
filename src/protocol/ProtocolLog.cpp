#include "protocol/ProtocolLog.h"

#include "common/Folders.h"
#include "toolkit/Clock.h"

using namespace Qt::StringLiterals;

ProtocolLog::ProtocolLog(const QString &folder, const QString &gateway)
    : m_folder(folder), m_gateway(gateway)
{
}

void ProtocolLog::write(const QString &session, const char *event, const QString &text)
{
    if (!isOn)
        return;
    const QDateTime now = Clock::now();
    const QString line = session + u'\t' + m_gateway + u'\t' + QLatin1String(event) + text;
    AppendToLog(m_folder + now.toString(u"/'VELK_'ddMMyyyy'.LOG'"_s),
        now.toString(u"yyyy-MM-dd hh:mm:ss.zzz"_s) + u'\t' + line + "\r\n"_L1);
    emit written(now, line);
}
