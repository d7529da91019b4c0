#pragma once

#include <QDateTime>
#include <QObject>

class VELK_Prot;

/// Drives one gateway: keeps its sessions, queues frames for it and reports what it says.
class VelkDriver : public QObject
{
    Q_OBJECT

public:
    explicit VelkDriver(QObject *parent = nullptr);
    ~VelkDriver() override;

    QString RemoteHost = QStringLiteral("127.0.0.1");
    QString RemotePort = QStringLiteral("20000");
    QString PwdVelk;
    /// The gateway has no fixed address, so another one may get it.
    bool mayMove = false;
    bool Logging = false;
    QString PathLog;
    /// Service type of the frames that are queued from now on; each frame keeps its own.
    int ACTServiceType = 0;

    /// 0 while the command session is closed.
    int Status_ACT() const;
    /// The gateway isn't on line since it refuses the password.
    bool isPasswordRefused() const;
    void InitVELK();
    void CleanUpVELK();
    int CloseACT();
    /// Queues the frame, or several back to back; 0 when queued, -1 before InitVELK().
    int SendACTExtTAG(const QString &Frame, int WhichQueue, const QString &TAG);

signals:
    void ErrorVelk(
        int CodeErr, const QString &ParamError, const QString &ServerIp, const QString &PwdVelk);
    void ErrorVelkTAG(int CodeErr, const QString &ParamError, const QString &ServerIp,
        const QString &PwdVelk, const QString &TAG);
    void LoggingMessage(const QDateTime &DateLog, const QString &StringLog);
    void ChangeStatus(int IsOnline, int MonStatus, int ACTStatus);
    void RxFrameACT(const QString &FrameSent, const QString &FrameRx, const QString &ServerIp,
        const QString &RemotePort, const QString &PwdVelk);
    void RxFrameACTTAG(bool Esito, const QString &FrameSent, const QString &FrameRx,
        const QString &ServerIp, const QString &RemotePort, const QString &PwdVelk,
        const QString &TAG);
    void RxFrameMON(const QString &Frame, const QString &ServerIp, const QString &RemotePort,
        const QString &PwdVelk);

private:
    /// Ends through CleanUpVELK(), also in the middle of an event.
    VELK_Prot *m_protocol = nullptr;
};
