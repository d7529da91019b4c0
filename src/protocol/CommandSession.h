#pragma once

#include "protocol/GatewaySession.h"
#include "protocol/OutgoingFrame.h"

#include <QQueue>

#include <array>

/// Carries frames to a gateway, one at a time, and brings back what it answers. Every frame that
/// was queued ends in answered() with an accepting or refusing frame or in failed(), unless the
/// gateway is lost before.
class CommandSession : public QObject
{
    Q_OBJECT

public:
    CommandSession(const GatewayAccess &access, ProtocolLog &log);

    void queue(OutgoingFrame frame);
    /// Frames leave only while the gateway is on line. When it is lost, all that waits is dropped:
    /// an old command must not reach the installation later.
    void setOnLine(bool isOnLine);
    bool isClosed() const { return m_session.isClosed(); }
    /// Ends the session and drops the requests of queue 3. The next frame opens it again.
    void close();

signals:
    void answered(const OutgoingFrame &sent, const QString &received, bool isRefused);
    void failed(const OutgoingFrame &frame);
    void passwordRefused();

private:
    enum class State {
        Ready,    ///< Free for the next frame, which may still wait for the session to open.
        Awaiting, ///< The present frame is sent and not yet answered.
        Pausing,  ///< It was refused and is sent again in a moment.
        Blocked,  ///< The session could not be opened; the next try comes later.
    };

    void sendNext();
    void transmit();
    void frameReceived(const QString &text);
    void unanswered();
    void sessionEnded(GatewaySession::End reason);
    void timeUp();
    void dropOld();
    /// Takes out the frames for which it is too late.
    QList<OutgoingFrame> takeOld();
    void watchAge();
    /// Takes out the frames that the condition holds for.
    template<typename Condition> QList<OutgoingFrame> take(Condition condition);
    void fail(const QList<OutgoingFrame> &frames);

    GatewaySession m_session;
    std::array<QQueue<OutgoingFrame>, 3> m_queues;
    std::optional<OutgoingFrame> m_current;
    State m_state = State::Ready;
    bool m_isOnLine = false;
    qint64 m_sentAt = 0;
    /// What it measures depends on the state; when ready, how long nothing was sent.
    Timer m_timer;
    Timer m_age; ///< Runs while frames wait for a session.
};
