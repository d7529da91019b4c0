#include "protocol/VelkManager.h"

#include "protocol/VELK_Prot.h"

using namespace Qt::StringLiterals;

std::shared_ptr<VelkManager> VelkManager::instance()
{
    static std::weak_ptr<VelkManager> shared;
    std::shared_ptr<VelkManager> manager = shared.lock();
    if (!manager)
        shared = manager = std::make_shared<VelkManager>();
    return manager;
}

VELK_Prot *VelkManager::newProtocol(VelkDriver &driver)
{
    return new VELK_Prot(shared_from_this(), driver);
}

void VelkManager::appendToLog(const QString &folder, const QDateTime &moment, const QString &line)
{
    const QString path = folder + "/VELK_"_L1 + moment.toString(u"ddMMyyyy") + ".LOG"_L1;
    if (m_log.fileName() != path) {
        m_log.close();
        m_log.setFileName(path);
    }
    if (!m_log.isOpen() && !m_log.open(QIODevice::Append))
        return;
    m_log.write(
        QString(moment.toString(u"yyyy-MM-dd hh:mm:ss.zzz") + u'\t' + line + "\r\n"_L1).toUtf8());
    m_log.flush();
}
