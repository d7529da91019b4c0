#pragma once

#include <QDateTime>
#include <QFile>

#include <memory>

class VELK_Prot;
class VelkDriver;

/// Makes the protocol objects and keeps the one thing they share, the daily protocol log. It lives
/// as long as somebody holds it.
class VelkManager : public std::enable_shared_from_this<VelkManager>
{
public:
    static std::shared_ptr<VelkManager> instance();

    /// A protocol object with the driver's properties, which raises the driver's events.
    VELK_Prot *newProtocol(VelkDriver &driver);
    /// The folder must exist; what can't be written is left out.
    void appendToLog(const QString &folder, const QDateTime &moment, const QString &line);

private:
    QFile m_log;
};
