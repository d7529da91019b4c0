#include "protocol/CommandSession.h"

namespace {

constexpr int AnswerTimeout = 5000;
constexpr int AnswerTimeoutBeforeCommand = 500;
/// On a weak network the system repeats what it has sent for the fifth time after some 6.5 seconds.
constexpr int DeliveryTimeout = 8000;
constexpr int LongestAnswer = 60000;
constexpr int RefusalPause = 200;
constexpr int BusyPause = 2000;
constexpr int MaxRefusals = 3;
constexpr int QuietTime = 1000;
constexpr int IdleTimeout = 30000;
constexpr int ReopenPause = 1000;
constexpr int WrongPasswordPause = 60000;
constexpr int LongestWait = OutgoingFrame::LongestWait;

/// Whoever tags a request goes on only after its answer, and that is as good when it comes late.
bool isAwaited(const OutgoingFrame &frame)
{
    return !frame.tag.isEmpty() && frame.isRequest();
}

/// The devices that a frame is for: all of a kind, or one lamp or shutter. 0 stands for any.
struct Receivers
{
    int kind = 0;
    int point = 0;
};

Receivers receiversOf(const OutgoingFrame &outgoing)
{
    const VelkFrame frame(outgoing.text);
    // Lights, shutters, climate, video, sound, energy. Others, such as scenarios and locks, reach
    // any device.
    static const QList<int> kinds = {1, 2, 4, 6, 16, 18};
    const int kind = frame.pieces(1).last().toInt();
    if (!kinds.contains(kind))
        return {};
    // Calls to several have an odd number of digits, or zeros alone.
    const QStringView where = frame.where().split(u'#').first();
    const bool isPoint = kind <= 2 && where.size() % 2 == 0;
    return {kind, isPoint ? where.toInt() : 0};
}

/// The order of the two matters: both may be for the same device.
bool mayMeet(const Receivers &one, const Receivers &other)
{
    const auto overlap = [](int a, int b) { return a == 0 || b == 0 || a == b; };
    return overlap(one.kind, other.kind) && overlap(one.point, other.point);
}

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
    frame.queuedAt = Clock::monotonic();
    frame.queue = std::clamp(frame.queue, 1, OutgoingFrame::RequestQueue);
    if (frame.isUrgent())
        m_lastCommandAt = frame.queuedAt;
    append(std::move(frame));
    sendNext();
}

void CommandSession::setOnLine(bool isOnLine)
{
    m_isOnLine = isOnLine;
    if (isOnLine) {
        sendNext();
        return;
    }
    m_session.abort();
    m_timer.stop();
    m_age.stop();
    m_isBlocked = false;
    m_current.reset();
    m_waiting.clear();
}

void CommandSession::close()
{
    const QList<OutgoingFrame> dropped =
        take([](const OutgoingFrame &frame) { return !frame.isUrgent(); });
    if (!m_current)
        m_session.close();
    m_isBlocked = false;
    sendNext();
    fail(dropped);
}

void CommandSession::postpone()
{
    m_session.abort();
    sessionEnded(GatewaySession::End::Lost);
}

void CommandSession::append(OutgoingFrame frame)
{
    const auto end = std::ranges::upper_bound(m_waiting, frame.queue, {}, &OutgoingFrame::queue);
    // The last click must have the last word, but "Stop" can't wait for a button with fifty lamps.
    const auto older = std::find_if(m_waiting.rbegin(), std::reverse_iterator(end),
        [receivers = receiversOf(frame)](const OutgoingFrame &older) {
            return older.isCommand() && mayMeet(receiversOf(older), receivers);
        });
    const auto place = older.base();
    if (place != end)
        frame.queue = older->queue;
    m_waiting.insert(place, std::move(frame));
}

qint64 CommandSession::dueAt(const OutgoingFrame &frame) const
{
    // The gateway may never answer what was broken off, and each command would wait for it again.
    const qint64 due = frame.brokenOffAt == 0
        ? frame.dueAt
        : std::min(m_lastCommandAt + QuietTime, frame.brokenOffAt + LongestWait);
    return frame.isUrgent() ? std::max(due, m_commandsFrom) : due;
}

qsizetype CommandSession::nextDue() const
{
    const qint64 now = Clock::monotonic();
    const auto next = std::ranges::find_if(
        m_waiting, [&](const OutgoingFrame &frame) { return dueAt(frame) <= now; });
    return next == m_waiting.end() ? -1 : next - m_waiting.begin();
}

void CommandSession::sendNext()
{
    if (!m_isOnLine || m_isBlocked) {
        watchAge();
        return;
    }
    if (m_current) {
        watchAnswer();
        return;
    }
    const qsizetype next = nextDue();
    if (next < 0) {
        rest();
        return;
    }
    const QString kind = kindFor(m_waiting[next]);
    if (m_session.isClosed() || m_session.kind() != kind) {
        m_timer.stop();
        m_session.open(kind);
    } else if (m_session.isOpen()) {
        transmit(m_waiting.takeAt(next));
    }
}

QString CommandSession::kindFor(const OutgoingFrame &frame) const
{
    // What is only repeated ends no session in which a scenario module may be learning.
    const QString learning = QString::number(OutgoingFrame::ScenarioService);
    const bool isRepeated = !frame.isUrgent() && (frame.refusals > 0 || frame.wasSent);
    return isRepeated && m_session.isOpen() && m_session.kind() == learning
        ? learning
        : QString::number(frame.serviceType);
}

void CommandSession::transmit(OutgoingFrame frame)
{
    frame.wasSent = true;
    m_current = std::move(frame);
    m_sentAt = m_heardAt = Clock::monotonic();
    watchAnswer();
    m_session.send(m_current->text);
}

void CommandSession::rest()
{
    const qint64 now = Clock::monotonic();
    qint64 end = now + IdleTimeout;
    for (const OutgoingFrame &frame : std::as_const(m_waiting))
        end = std::min(end, dueAt(frame));
    m_timer.start(int(end - now));
}

bool CommandSession::isCommandHeldUp() const
{
    return !m_current->isCommand() && !m_waiting.isEmpty() && m_waiting.first().isUrgent();
}

void CommandSession::watchAnswer()
{
    qint64 end = m_heardAt + AnswerTimeout;
    if (isCommandHeldUp()) {
        for (qsizetype i = 0; i < m_waiting.size() && m_waiting[i].isUrgent(); ++i)
            end = std::min(end, dueAt(m_waiting[i]));
        end = std::max(end, m_heardAt + AnswerTimeoutBeforeCommand);
    }
    m_timer.start(int(end - Clock::monotonic()));
}

void CommandSession::frameReceived(const QString &text)
{
    if (!m_current)
        return;
    if (Clock::monotonic() - m_heardAt >= LongestWait) {
        // The computer slept, or the time would have been up. So it is for all that waits.
        unanswered(Silence::SessionLost);
        return;
    }
    const VelkFrame frame(text);
    if (frame.isRefused()) {
        refused(text);
        return;
    }
    const OutgoingFrame sent = *m_current;
    if (frame.isAccepted())
        m_current.reset();
    else if (Clock::monotonic() - m_sentAt < LongestAnswer)
        m_heardAt = Clock::monotonic();
    sendNext();
    emit answered(sent, text, false);
}

void CommandSession::refused(const QString &text)
{
    OutgoingFrame sent = *std::exchange(m_current, std::nullopt);
    const bool isLast = ++sent.refusals == MaxRefusals;
    if (!isLast)
        repeatLater(sent);
    sendNext();
    if (isLast || isAwaited(sent))
        emit answered(sent, text, true);
}

void CommandSession::repeatLater(OutgoingFrame frame)
{
    frame.wasSent = false;
    frame.brokenOffAt = 0;
    frame.dueAt = Clock::monotonic() + RefusalPause;
    if (frame.isCommand()) {
        // In front of all others, which wait with it: the last click must have the last word, and a
        // question that belongs to it would bring the old state.
        m_commandsFrom = frame.dueAt;
        frame.queue = 1;
        m_waiting.prepend(std::move(frame));
        return;
    }
    if (frame.isRequest()) {
        frame.tag.clear();
        if (frame.refusals > 1)
            frame.dueAt = Clock::monotonic() + BusyPause;
    }
    append(std::move(frame));
}

OutgoingFrame CommandSession::endWithoutAnswer()
{
    // Answers don't say what they answer: a late one must not be taken for that of the next frame.
    const OutgoingFrame sent = *std::exchange(m_current, std::nullopt);
    if (sent.isRequest())
        m_session.close(); // It does no harm when it comes late.
    else
        m_session.abort();
    return sent;
}

void CommandSession::breakOff()
{
    OutgoingFrame sent = endWithoutAnswer();
    const qint64 now = Clock::monotonic();
    if (sent.brokenOffAt == 0)
        sent.brokenOffAt = now;
    // In a lesson it would be broken off again and again, and the session with it. Whoever waits
    // for the answer asks again later.
    const bool isLesson = m_waiting.first().serviceType == OutgoingFrame::ScenarioService;
    const bool isAskedAgain = isLesson && !sent.isUrgent() && !sent.tag.isEmpty();
    const bool isGivenUp = isAskedAgain || now - sent.brokenOffAt >= LongestWait;
    if (!isGivenUp)
        append(sent); // It is no command, so it does no harm twice.
    sendNext();
    if (isGivenUp)
        emit failed(sent);
}

void CommandSession::unanswered(Silence reason)
{
    OutgoingFrame sent = endWithoutAnswer();
    m_heardAt = 0;
    QList<OutgoingFrame> lost = takeOld();
    // A command or a dimension write may have been carried out. Whoever waits for an answer decides
    // by himself whether to wait as long once more.
    const bool isTimeUp = reason == Silence::TimeUp;
    if (sent.isRequest() && !sent.wasRepeated && !(isTimeUp && isAwaited(sent))) {
        sent.wasRepeated = true;
        append(sent);
    } else {
        lost.prepend(sent);
    }
    if (isTimeUp)
        lost += takeQuestionsLike(VelkFrame(sent.text));
    sendNext();
    fail(lost);
}

QList<OutgoingFrame> CommandSession::takeQuestionsLike(const VelkFrame &question)
{
    return take([&](const OutgoingFrame &frame) {
        const VelkFrame other(frame.text);
        return isAwaited(frame) && other.who() == question.who()
            && other.where() == question.where();
    });
}

void CommandSession::sessionEnded(GatewaySession::End reason)
{
    if (m_current) {
        unanswered(Silence::SessionLost);
        return;
    }
    if (nextDue() < 0) {
        rest(); // Nobody needs it now.
        return;
    }
    const bool isWrongPassword = reason == GatewaySession::End::WrongPassword;
    // The next try is for the most urgent frame: the gateway may refuse this one's service type.
    m_isBlocked = true;
    m_timer.start(isWrongPassword ? WrongPasswordPause : ReopenPause);
    watchAge();
    if (isWrongPassword)
        emit passwordRefused();
}

void CommandSession::timeUp()
{
    if (m_current) {
        // It can't be sent anew, since it may have arrived without a confirmation.
        const qint64 left = m_heardAt + DeliveryTimeout - Clock::monotonic();
        if (left > 0 && m_current->isCommand() && !m_session.isDelivered()) {
            m_timer.start(int(left));
            return;
        }
        if (isCommandHeldUp())
            breakOff();
        else
            unanswered(Silence::TimeUp);
        return;
    }
    m_isBlocked = false;
    if (m_waiting.isEmpty())
        m_session.close();
    else
        dropOld();
}

void CommandSession::dropOld()
{
    const QList<OutgoingFrame> old = takeOld();
    // The session may be opening for one of them.
    sendNext();
    fail(old);
}

QList<OutgoingFrame> CommandSession::takeOld()
{
    const qint64 now = Clock::monotonic();
    return take([&](const OutgoingFrame &frame) {
        return tooOldAt(frame) <= now && !(m_isOnLine && isAwaited(frame));
    });
}

void CommandSession::watchAge()
{
    if (m_age.isActive())
        return;
    constexpr qint64 never = std::numeric_limits<qint64>::max();
    const qint64 now = Clock::monotonic();
    qint64 next = never;
    for (const OutgoingFrame &frame : std::as_const(m_waiting)) {
        if (const qint64 end = tooOldAt(frame); end > now)
            next = std::min(next, end);
    }
    if (next != never)
        m_age.start(int(next - now));
}

qint64 CommandSession::tooOldAt(const OutgoingFrame &frame) const
{
    // While the gateway listens, a frame only waits for its turn.
    return std::max(frame.queuedAt, m_heardAt) + LongestWait;
}

template<typename Condition> QList<OutgoingFrame> CommandSession::take(Condition condition)
{
    QList<OutgoingFrame> taken;
    if (m_current && condition(*m_current))
        taken.append(*std::exchange(m_current, std::nullopt));
    m_waiting.removeIf([&](const OutgoingFrame &frame) {
        const bool isTaken = condition(frame);
        if (isTaken)
            taken.append(frame);
        return isTaken;
    });
    return taken;
}

void CommandSession::fail(const QList<OutgoingFrame> &frames)
{
    for (const OutgoingFrame &frame : frames)
        emit failed(frame);
}
