#include "protocol/ProtocolLog.h"

#include "protocol/VelkManager.h"
#include "toolkit/Clock.h"

ProtocolLog::ProtocolLog(
    std::shared_ptr<VelkManager> manager, const QString &folder, const QString &gateway)
    : m_manager(std::move(manager)), m_folder(folder), m_gateway(gateway)
{
}

void ProtocolLog::write(const QString &session, const char *event, const QString &text)
{
    if (!isOn)
        return;
    const QDateTime now = Clock::now();
    const QString line = session + u'\t' + m_gateway + u'\t' + QLatin1String(event) + text;
    m_manager->appendToLog(m_folder, now, line);
    emit written(now, line);
}
