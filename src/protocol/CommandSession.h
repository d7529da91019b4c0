#pragma once

#include "protocol/GatewaySession.h"
#include "protocol/OutgoingFrame.h"

/// Carries frames to a gateway, one at a time, and brings back what it answers.
///
/// Every frame that was queued ends in answered() with an accepting or refusing frame or in
/// failed(), unless the gateway is lost before. Whoever tagged a request hears of its first refusal
/// or of its silence and goes on. What was refused is repeated without the tag, since the gateway
/// may just be busy; what stayed without an answer he has to ask again himself.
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
    /// Drops the requests of queue 3 and ends the session, unless a click is just being carried
    /// out. The next frame opens it again.
    void close();
    /// Breaks the opening of the session off and tries it again soon.
    void postpone();
    /// Ends the session for good. The last command may still be on its way and shall arrive.
    void finish() { m_session.close(); }

signals:
    void connected();
    void answered(const OutgoingFrame &sent, const QString &received, bool isRefused);
    void failed(const OutgoingFrame &frame);
    void passwordRefused();

private:
    enum class Silence { SessionLost, TimeUp };

    /// To the end of its queue, or right behind an older click that it could contradict.
    void append(OutgoingFrame frame);
    qint64 dueAt(const OutgoingFrame &frame) const;
    /// The place of the most urgent frame that may leave by now, or -1.
    qsizetype nextDue() const;
    void sendNext();
    /// The kind of session that the frame may leave in.
    QString kindFor(const OutgoingFrame &frame) const;
    void transmit(OutgoingFrame frame);
    void rest();
    /// A command waits for the answer to what nobody has clicked for.
    bool isCommandHeldUp() const;
    void watchAnswer();
    void frameReceived(const QString &text);
    void refused(const QString &text);
    void repeatLater(OutgoingFrame frame);
    /// Ends the session and gives the frame whose answer nobody waits for any more.
    OutgoingFrame endWithoutAnswer();
    /// Lets a command go first.
    void breakOff();
    void unanswered(Silence reason);
    /// Takes out what else a silent device is to tell those who wait for it: each question would
    /// take as long again.
    QList<OutgoingFrame> takeQuestionsLike(const VelkFrame &question);
    void sessionEnded(GatewaySession::End reason);
    void timeUp();
    void dropOld();
    /// Takes out the frames for which it is too late.
    QList<OutgoingFrame> takeOld();
    void watchAge();
    qint64 tooOldAt(const OutgoingFrame &frame) const;
    /// Takes out the frames that the condition holds for.
    template<typename Condition> QList<OutgoingFrame> take(Condition condition);
    void fail(const QList<OutgoingFrame> &frames);

    GatewaySession m_session;
    QList<OutgoingFrame> m_waiting;         ///< Queue after queue.
    std::optional<OutgoingFrame> m_current; ///< Sent and not yet answered.
    bool m_isOnLine = false;
    bool m_isBlocked = false; ///< The session could not be opened; the next try comes later.
    qint64 m_sentAt = 0;
    qint64 m_heardAt = 0;      ///< The last sign of life since then; 0 when it stayed out.
    qint64 m_commandsFrom = 0; ///< No command leaves before.
    qint64 m_lastCommandAt = 0;
    /// What it measures depends on the state; when nothing can leave, how long that lasts.
    Timer m_timer;
    Timer m_age; ///< Runs while frames wait for a session.
};
