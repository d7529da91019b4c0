#pragma once

#include "protocol/CommandSession.h"
#include "protocol/ProtocolLog.h"

class VelkDriver;

/// Speaks with one gateway: hears what happens in the installation on the monitor session, which it
/// keeps open, and sends commands and requests on the command session. It raises the driver's
/// events.
class VELK_Prot : public QObject
{
    Q_OBJECT

public:
    /// The first argument of ErrorVelk and ErrorVelkTAG; the second one names the frame.
    enum ErrorCode { WrongPassword = 1, NoAnswer = 2, NotSent = 3 };

    /// With the driver's properties, whose events it raises.
    explicit VELK_Prot(VelkDriver &driver);

    void start();
    /// Raises no event but the one that the gateway is off line. The object can't be started again.
    void stop();

    /// That is why the gateway isn't on line.
    bool isPasswordRefused() const { return m_isPasswordRefused; }

    int Status_ACT() const { return m_commands.isClosed() ? 0 : 1; }
    int CloseACT();
    int SendACTExtTAG(const QString &Frame, int WhichQueue, const QString &TAG, int ServiceType);

private:
    /// Takes the gateway for lost, whatever the system says.
    void lose();
    void monitorEnded(GatewaySession::End reason);
    void setOnLine(bool isOnLine);
    void answered(const OutgoingFrame &sent, const QString &received, bool isRefused);
    void failed(const OutgoingFrame &frame);
    void passwordRefused();

    VelkDriver &m_driver;
    const GatewayAccess m_access;
    ProtocolLog m_log;
    GatewaySession m_monitor;
    CommandSession m_commands;
    Timer m_reopen;
    bool m_isOnLine = false;
    bool m_isPasswordRefused = false;
};
