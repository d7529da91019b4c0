#include "protocol/CommandSession.h"

#include "common/VelkFrame.h"

namespace {

constexpr int AnswerTimeout = 5000;
constexpr int LongestAnswer = 60000;
constexpr int RefusalPause = 200;
constexpr int MaxRefusals = 3;
constexpr int IdleTimeout = 30000;
constexpr int ReopenPause = 1000;
constexpr int WrongPasswordPause = 60000;
constexpr int LongestWait = 10000;

/// Whoever tags a request goes on only after its answer, and that is as good when it comes late.
bool isAwaited(const OutgoingFrame &frame)
{
    return !frame.tag.isEmpty() && VelkFrame(frame.text).isRequest();
}

} // namespace

CommandSession::CommandSession(const GatewayAccess &access, ProtocolLog &log)
    : m_session(access, log)
{
    m_timer.setSingleShot(true);
    m_age.setSingleShot(true);
    connect(&m_timer, &Timer::timeout, this, &CommandSession::timeUp);
    connect(&m_age, &Timer::timeout, this, &CommandSession::dropOld);
    connect(&m_session, &GatewaySession::opened, this, [this] {
        m_age.stop();
        sendNext();
    });
    connect(&m_session, &GatewaySession::frameReceived, this, &CommandSession::frameReceived);
    connect(&m_session, &GatewaySession::ended, this, &CommandSession::sessionEnded);
}

void CommandSession::queue(OutgoingFrame frame)
{
    frame.queuedAt = Clock::monotonic();
    frame.queue = std::clamp(frame.queue, 1, int(m_queues.size()));
    m_queues[frame.queue - 1].enqueue(std::move(frame));
    sendNext();
    watchAge();
}

void CommandSession::setOnLine(bool isOnLine)
{
    m_isOnLine = isOnLine;
    if (isOnLine) {
        sendNext();
        return;
    }
    m_session.close();
    m_timer.stop();
    m_state = State::Ready;
    m_age.stop();
    m_current.reset();
    m_queues = {};
}

void CommandSession::close()
{
    const QList<OutgoingFrame> dropped =
        take([](const OutgoingFrame &frame) { return frame.queue == 3 || frame.wasSent; });
    m_session.close();
    m_timer.stop();
    m_state = State::Ready;
    sendNext();
    fail(dropped);
}

void CommandSession::sendNext()
{
    if (!m_isOnLine || m_state != State::Ready)
        return;
    const auto queue = std::find_if(
        m_queues.begin(), m_queues.end(), [](const auto &waiting) { return !waiting.isEmpty(); });
    if (!m_current && queue != m_queues.end())
        m_current = queue->dequeue();
    if (!m_current) {
        if (m_session.isOpen())
            m_timer.start(IdleTimeout);
        return;
    }
    const QString kind = QString::number(m_current->serviceType);
    if (m_session.isClosed() || m_session.kind() != kind) {
        m_timer.stop();
        m_session.open(kind);
    } else if (m_session.isOpen()) {
        transmit();
    }
}

void CommandSession::transmit()
{
    m_state = State::Awaiting;
    m_sentAt = Clock::monotonic();
    m_timer.start(AnswerTimeout);
    m_current->wasSent = true;
    m_session.send(m_current->text);
}

void CommandSession::frameReceived(const QString &text)
{
    if (m_state != State::Awaiting)
        return;
    const VelkFrame frame(text);
    const bool isRefused = frame.isRefused();
    if (isRefused && ++m_current->refusals < MaxRefusals) {
        m_current->wasSent = false;
        m_state = State::Pausing;
        m_timer.start(RefusalPause);
        return;
    }
    const OutgoingFrame sent = *m_current;
    if (frame.isAccepted() || isRefused) {
        m_current.reset();
        m_state = State::Ready;
        sendNext();
    } else if (Clock::monotonic() - m_sentAt < LongestAnswer) {
        m_timer.start(AnswerTimeout);
    }
    emit answered(sent, text, isRefused);
}

void CommandSession::unanswered()
{
    m_session.close();
    m_state = State::Ready;
    OutgoingFrame sent = *std::exchange(m_current, std::nullopt);
    QList<OutgoingFrame> lost = takeOld();
    // A request may be asked twice. A command or a dimension write may have been carried out.
    if (VelkFrame(sent.text).isRequest() && !std::exchange(sent.wasRepeated, true))
        m_current = sent;
    else
        lost.prepend(sent);
    sendNext();
    fail(lost);
}

void CommandSession::sessionEnded(GatewaySession::End reason)
{
    if (m_state == State::Awaiting) {
        unanswered();
    } else if (m_state == State::Ready && m_current) {
        // The next try is for the most urgent frame: the gateway may refuse this one's service
        // type.
        m_queues[m_current->queue - 1].prepend(*m_current);
        m_current.reset();
        const bool isWrongPassword = reason == GatewaySession::End::WrongPassword;
        m_state = State::Blocked;
        m_timer.start(isWrongPassword ? WrongPasswordPause : ReopenPause);
        watchAge();
        if (isWrongPassword)
            emit passwordRefused();
    }
}

void CommandSession::timeUp()
{
    if (m_state == State::Awaiting) {
        unanswered();
    } else if (m_state == State::Ready) {
        m_session.close();
    } else {
        m_state = State::Ready;
        sendNext();
    }
}

void CommandSession::watchAge()
{
    if (!m_session.isOpen() && !m_age.isActive())
        m_age.start(LongestWait);
}

void CommandSession::dropOld()
{
    const QList<OutgoingFrame> old = takeOld();
    // The present frame may be among them, and the session opens for the next one.
    sendNext();
    fail(old);
}

QList<OutgoingFrame> CommandSession::takeOld()
{
    const qint64 now = Clock::monotonic();
    qint64 oldest = now;
    const QList<OutgoingFrame> old = take([&](const OutgoingFrame &frame) {
        if (now - frame.queuedAt >= LongestWait)
            return !m_isOnLine || !isAwaited(frame);
        oldest = std::min(oldest, frame.queuedAt);
        return false;
    });
    if (oldest < now)
        m_age.start(int(oldest + LongestWait - now));
    return old;
}

template<typename Condition> QList<OutgoingFrame> CommandSession::take(Condition condition)
{
    QList<OutgoingFrame> taken;
    if (m_current && condition(*m_current))
        taken.append(*std::exchange(m_current, std::nullopt));
    for (QQueue<OutgoingFrame> &queue : m_queues) {
        QQueue<OutgoingFrame> kept;
        for (const OutgoingFrame &frame : std::as_const(queue))
            (condition(frame) ? static_cast<QList<OutgoingFrame> &>(taken) : kept).append(frame);
        queue.swap(kept);
    }
    return taken;
}

void CommandSession::fail(const QList<OutgoingFrame> &frames)
{
    for (const OutgoingFrame &frame : frames)
        emit failed(frame);
}
