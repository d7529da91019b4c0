#pragma once

#include "protocol/FrameReader.h"
#include "protocol/ProtocolLog.h"
#include "protocol/SessionOpening.h"
#include "toolkit/Clock.h"

#include <QScopedPointer>
#include <QTcpSocket>

/// Where a gateway is and how to get in.
struct GatewayAccess
{
    QString host;
    QString port;
    QString password;
    bool mayMove = false; ///< Its address may pass to another gateway.
};

/// One TCP session with a gateway, from the connection over the opening to the last frame. While it
/// is closed it holds no socket.
class GatewaySession : public QObject
{
    Q_OBJECT

public:
    enum class End { Lost, Refused, WrongPassword, Silent, Rubbish };

    GatewaySession(const GatewayAccess &access, ProtocolLog &log);
    ~GatewaySession() override;

    /// Opens a session of a kind, in place of the present one.
    void open(const QString &kind);
    /// Ends the session; ended() is for the ends that come from outside. What was sent may still be
    /// on its way.
    void close();
    /// Ends it at once: what the gateway hasn't received by now never reaches it.
    void abort();
    bool isClosed() const { return !m_socket; }
    bool isOpen() const { return m_isOpen; }
    const QString &kind() const { return m_kind; }
    /// The peer doesn't react. Only where it may move is it asked often enough to tell.
    bool isPeerSilent() const;
    /// The peer's system has confirmed all that was sent.
    bool isDelivered() const;
    void send(const QString &frame);

signals:
    /// Somebody is there, but nothing was said yet.
    void connected();
    void opened();
    void frameReceived(const QString &frame);
    void ended(GatewaySession::End reason);

private:
    void release();
    void end(End reason);
    void read();
    void openingFrameReceived(const QString &frame);
    /// After a change from cable to Wi-Fi nothing comes here any more, and the system would wait
    /// for a minute.
    void watchAddress();

    bool isMonitor() const;
    QString logName() const;

    const GatewayAccess m_access;
    ProtocolLog &m_log;
    QString m_kind;
    QScopedPointer<QTcpSocket, QScopedPointerDeleteLater> m_socket;
    SessionOpening m_opening;
    FrameReader m_reader;
    Timer m_openingTimeout;
    Timer m_addressWatch;
    bool m_hasMoved = false; ///< When that was last looked for.
    bool m_isOpen = false;
    /// Where on this computer the last open session began; 0 once the gateway has ended it.
    QHostAddress m_oldAddress;
    quint16 m_oldPort = 0;
    bool m_isOldPortNext = false;
};
