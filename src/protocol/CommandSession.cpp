#include "protocol/CommandSession.h"

namespace {

constexpr int AnswerTimeout = 5000;
/// While something more urgent waits.
constexpr int ShortAnswerTimeout = 500;
/// On a weak network the system repeats what it has sent for the fifth time after some 6.5 seconds.
constexpr int DeliveryTimeout = 8000;
/// One that never ends holds up the others only so long.
constexpr int LongestAnswer = 60000;
/// Some gateways have a single place for the commands of all panels.
constexpr int IdleTimeout = 2000;
/// A scenario module may be learning.
constexpr int IdleLesson = 30000;
constexpr int ReopenPause = 1000;
constexpr int WrongPasswordPause = 60000;
constexpr int LongestWait = OutgoingFrame::LongestWait;
const QString Ordinary = QStringLiteral("0");
/// The kind of session in which scenario modules learn.
const QString Lesson = QString::number(OutgoingFrame::ScenarioService);
const QString EndOfLesson = QStringLiteral("*0*41#");

} // namespace

CommandSession::CommandSession(const GatewayAccess &access, ProtocolLog &log)
    : m_session(access, log)
{
    m_timer.setSingleShot(true);
    m_age.setSingleShot(true);
    connect(&m_timer, &Timer::timeout, this, &CommandSession::timeUp);
    connect(&m_age, &Timer::timeout, this, &CommandSession::dropOld);
    connect(&m_session, &GatewaySession::connected, this, &CommandSession::connected);
    connect(&m_session, &GatewaySession::opened, this, [this] {
        m_age.stop();
        dropOld();
    });
    connect(&m_session, &GatewaySession::frameReceived, this, &CommandSession::frameReceived);
    connect(&m_session, &GatewaySession::ended, this, &CommandSession::sessionEnded);
}

void CommandSession::queue(OutgoingFrame frame)
{
    m_waiting.add(std::move(frame));
    goOn();
}

void CommandSession::setOnLine(bool isOnLine)
{
    m_isOnLine = isOnLine;
    if (isOnLine) {
        goOn();
        return;
    }
    m_session.abort();
    m_timer.stop();
    m_age.stop();
    m_isBlocked = false;
    m_keepsSessions = {};
    m_knowsLessons = false;
    m_current.reset();
    m_waiting.clear();
}

void CommandSession::close()
{
    QList<OutgoingFrame> dropped =
        m_waiting.takeIf([](const OutgoingFrame &frame) { return !frame.isUrgent(); });
    if (m_current && !m_current->isUrgent())
        dropped.prepend(*std::exchange(m_current, std::nullopt));
    if (!m_current)
        m_session.close();
    m_isBlocked = false;
    goOnWithout(dropped);
}

void CommandSession::postpone()
{
    m_session.abort();
    sessionEnded(GatewaySession::End::Lost);
}

void CommandSession::goOn()
{
    if (!m_isOnLine || m_isBlocked) {
        watchAge();
    } else if (m_current) {
        watchAnswer();
    } else if (const OutgoingFrame *next = m_waiting.next()) {
        send(next);
    } else {
        const qint64 pause = m_waiting.dueAt() - Clock::monotonic();
        m_timer.start(int(std::min<qint64>(pause, m_isLesson ? IdleLesson : IdleTimeout)));
    }
}

void CommandSession::goOnWithout(const QList<OutgoingFrame> &lost)
{
    goOn();
    for (const OutgoingFrame &frame : lost)
        emit failed(frame);
}

void CommandSession::send(const OutgoingFrame *next)
{
    // What is only repeated ends no session in which a scenario module may be learning.
    const bool isRepeated = !next->isUrgent() && (next->refusals > 0 || next->wasSent);
    const bool keepsLesson = m_isLesson && m_session.isOpen() && isRepeated;
    const QString kind = keepsLesson ? Lesson : QString::number(next->serviceType);
    if (m_session.isClosed() || (m_session.kind() != kind && !m_isSubstitute)) {
        m_isSubstitute = false;
        open(kind);
    } else if (m_session.isOpen()) {
        m_current = m_waiting.take(next);
        m_current->wasSent = true;
        if (m_session.kind() == Lesson && m_current->isClick())
            m_isLesson = !m_current->text.startsWith(EndOfLesson);
        if (m_current->isRequest())
            m_commands.clear();
        else
            m_commands.insert(m_current->text);
        m_sentAt = Clock::monotonic();
        watchAnswer();
        m_session.send(m_current->text);
    }
}

void CommandSession::open(const QString &kind)
{
    m_timer.stop();
    m_wasAccepted.reset();
    m_isLesson = false;
    m_session.open(kind);
}

void CommandSession::watchAnswer()
{
    const qint64 end = std::clamp(
        m_waiting.dueBefore(*m_current), heardAt() + ShortAnswerTimeout, heardAt() + AnswerTimeout);
    m_timer.start(int(end - Clock::monotonic()));
}

void CommandSession::frameReceived(const QString &text)
{
    if (m_commands.contains(text))
        return;
    const VelkFrame frame(text);
    if (!m_current) {
        // Once a gateway has answered twice, each answer is taken for that of the next question,
        // and nobody waits for the last one any more.
        if (!frame.endsAnswer())
            emit answered({}, text, false);
        return;
    }
    const qint64 now = Clock::monotonic();
    if (now - heardAt() >= LongestWait) {
        // The computer slept, or the time would have been up.
        endWithoutAnswer(Setback::SessionLost);
        return;
    }
    if (now - m_sentAt < LongestAnswer)
        m_answeredAt = now;
    const OutgoingFrame sent = *m_current;
    if (frame.endsAnswer()) {
        m_current.reset();
        if (m_wasAccepted)
            m_keepsSessions[*m_wasAccepted] = true;
        m_wasAccepted = frame.isAccepted();
        m_knowsLessons |= m_session.kind() == Lesson;
        if (m_keepsSessions[*m_wasAccepted] == false)
            m_session.close();
    }
    const bool isRepeated = frame.isRefused() && m_waiting.takeBack(sent, Setback::Refused);
    goOn();
    if (!isRepeated || sent.isAwaited())
        emit answered(sent, text, frame.isRefused());
}

void CommandSession::endWithoutAnswer(Setback setback)
{
    const OutgoingFrame sent = *std::exchange(m_current, std::nullopt);
    // Answers don't say what they answer: a late one must not be taken for that of the next frame.
    if (sent.isRequest())
        m_session.close();
    else
        m_session.abort(); // A command that is still on its way would come late.

    QList<OutgoingFrame> lost;
    if (!m_waiting.takeBack(sent, setback))
        lost.append(sent);
    if (setback == Setback::TimeUp) {
        // What else a silent device is to tell those who wait for it would take as long again.
        lost += m_waiting.takeIf([question = VelkFrame(sent.text)](const OutgoingFrame &frame) {
            const VelkFrame other(frame.text);
            return frame.isAwaited() && other.who() == question.who()
                && other.where() == question.where();
        });
    }
    goOnWithout(lost);
}

void CommandSession::sessionEnded(GatewaySession::End reason)
{
    if (m_wasAccepted && !m_keepsSessions[*m_wasAccepted].has_value())
        m_keepsSessions[*m_wasAccepted] = false;
    if (m_current) {
        endWithoutAnswer(Setback::SessionLost);
        return;
    }
    if (!m_waiting.next()) {
        goOn(); // Nobody needs it now.
        return;
    }
    // Only a full gateway refuses an ordinary session, or a lesson after it has given others. It
    // may not know any other kind: then an ordinary session serves.
    const bool isFull =
        m_session.kind() == Ordinary || (m_session.kind() == Lesson && m_knowsLessons);
    if (reason == GatewaySession::End::Refused && !isFull) {
        m_isSubstitute = true;
        open(Ordinary);
        return;
    }
    const bool isWrongPassword = reason == GatewaySession::End::WrongPassword;
    m_isBlocked = true;
    m_timer.start(isWrongPassword ? WrongPasswordPause : ReopenPause);
    watchAge();
    if (isWrongPassword)
        emit passwordRefused();
}

void CommandSession::timeUp()
{
    if (m_current) {
        answerTimeUp();
        return;
    }
    m_isBlocked = false;
    if (m_waiting.isEmpty())
        m_session.close();
    else
        dropOld();
}

void CommandSession::answerTimeUp()
{
    // A click can't be sent anew, since it may have arrived: the system has time to deliver it.
    const qint64 left = heardAt() + DeliveryTimeout - Clock::monotonic();
    const bool holdsUp = m_waiting.dueBefore(*m_current) != WaitingFrames::Never;
    if (left > 0 && m_current->isClick() && !m_session.isDelivered())
        m_timer.start(int(left));
    else
        endWithoutAnswer(holdsUp ? Setback::BrokenOff : Setback::TimeUp);
}

void CommandSession::dropOld()
{
    goOnWithout(m_waiting.takeIf([this, now = Clock::monotonic()](const OutgoingFrame &frame) {
        return tooOldAt(frame) <= now;
    }));
}

void CommandSession::watchAge()
{
    if (m_age.isActive())
        return;
    qint64 first = WaitingFrames::Never;
    for (const OutgoingFrame &frame : m_waiting)
        first = std::min(first, tooOldAt(frame));
    if (first != WaitingFrames::Never)
        m_age.start(int(first - Clock::monotonic()));
}

qint64 CommandSession::tooOldAt(const OutgoingFrame &frame) const
{
    if (m_isOnLine && frame.isAwaited())
        return WaitingFrames::Never;
    // While the gateway answers, a frame only waits for its turn.
    return std::max(frame.queuedAt, m_answeredAt) + LongestWait;
}
