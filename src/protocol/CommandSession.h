#pragma once

#include "protocol/GatewaySession.h"
#include "protocol/WaitingFrames.h"

/// Carries frames to a gateway, one at a time, and brings back what it answers.
///
/// Every frame that was queued ends in answered() with an accepting or refusing frame or in
/// failed(), unless the gateway is lost before. Whoever tagged a request hears of its first refusal
/// or of its silence and goes on. What was refused is repeated without the tag, since the gateway
/// may just be busy; what stayed without an answer he has to ask again himself.
///
/// WaitingFrames knows which frame goes first and which is sent anew. Here is how long an answer is
/// waited for, when a frame is too old, and when the session begins and ends.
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
    using Setback = WaitingFrames::Setback;

    /// Does what can be done by now, and sets the timer for the rest.
    void goOn();
    /// The same, and then tells what was given up.
    void goOnWithout(const QList<OutgoingFrame> &lost);
    /// Sends one of the frames that wait, or opens the session that it needs.
    void send(const OutgoingFrame *next);
    void open(const QString &kind);
    void watchAnswer();
    /// The last sign of life since the frame was sent, or that moment.
    qint64 heardAt() const { return std::max(m_sentAt, m_answeredAt); }
    void frameReceived(const QString &text);
    /// Ends the session, since nobody waits for the answer any more.
    void endWithoutAnswer(Setback setback);
    void sessionEnded(GatewaySession::End reason);
    void timeUp();
    void answerTimeUp();
    void dropOld();
    void watchAge();
    qint64 tooOldAt(const OutgoingFrame &frame) const;

    GatewaySession m_session;
    WaitingFrames m_waiting;
    std::optional<OutgoingFrame> m_current; ///< Sent and not yet answered.
    /// Sent since the last question. Some gateways repeat them, which tells no state.
    QSet<QString> m_commands;
    bool m_isOnLine = false;
    bool m_isLesson = false;     ///< A module may be learning from the clicks in this session.
    bool m_isSubstitute = false; ///< The session is for all frames: another kind was refused.
    bool m_knowsLessons = false; ///< The gateway has answered in a session for them.
    bool m_isBlocked = false; ///< The session couldn't be opened; the timer says when to try again.
    std::optional<bool> m_wasAccepted; ///< The last frame answered in this session.
    /// Some gateways end each session after an answer, others only after a refusal. A click that is
    /// sent into its end gets lost, and can't be sent anew, since nobody knows that for sure. The
    /// first sessions tell, for a refusal and for an acceptance.
    std::array<std::optional<bool>, 2> m_keepsSessions;
    qint64 m_sentAt = 0;
    qint64 m_answeredAt = 0; ///< When the gateway last answered anything.
    /// For what comes next: an answer, another try to open the session, a frame that is to leave
    /// later, or the end of an idle session.
    Timer m_timer;
    Timer m_age; ///< While there is no session: fires when the first frame is too old.
};
