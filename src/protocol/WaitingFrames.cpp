#include "protocol/WaitingFrames.h"

#include "toolkit/Clock.h"

namespace {

constexpr int MaxRefusals = 3;
constexpr int RefusalPause = 200;
constexpr int BusyPause = 2000;
/// After whatever is urgent, before a question is asked again that it has broken off.
constexpr int QuietTime = 1000;
constexpr int LongestWait = OutgoingFrame::LongestWait;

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

/// The order of two clicks matters: both may be for the same device.
bool mayMeet(const OutgoingFrame &one, const OutgoingFrame &other)
{
    const auto overlap = [](int a, int b) { return a == 0 || b == 0 || a == b; };
    const Receivers a = receiversOf(one);
    const Receivers b = receiversOf(other);
    return overlap(a.kind, b.kind) && overlap(a.point, b.point);
}

/// In a form that commands and questions share: "*4*303*#3##" and "*#4*3##" are for one zone.
QString deviceOf(const OutgoingFrame &outgoing)
{
    const VelkFrame frame(outgoing.text);
    return QString(frame.who() % u' ' % frame.where()).remove(u'#');
}

bool goesBefore(const OutgoingFrame &frame, const OutgoingFrame &older)
{
    if (frame.rank() != older.rank())
        return frame.rank() < older.rank();
    // The last click must have the last word, but "Stop" can't wait for a button with fifty lamps.
    return frame.queue < older.queue && !(frame.isClick() && mayMeet(frame, older));
}

} // namespace

void WaitingFrames::add(OutgoingFrame frame)
{
    frame.queuedAt = Clock::monotonic();
    frame.queue = std::clamp(frame.queue, 1, OutgoingFrame::RequestQueue);
    if (frame.isUrgent())
        m_lastUrgentAt = frame.queuedAt;
    insert(std::move(frame));
}

void WaitingFrames::insert(OutgoingFrame frame)
{
    qsizetype place = m_frames.size();
    while (place > 0 && goesBefore(frame, m_frames.at(place - 1)))
        --place;
    if (frame.isClick()) {
        // Whoever may pass the older click that this one waits for may pass both.
        if (place > 0)
            frame.queue = std::max(frame.queue, m_frames.at(place - 1).queue);
        // Consoles go step by step: what they have just asked the same device stays before it.
        qsizetype asked = m_frames.size() - 1;
        while (asked >= place && !m_frames.at(asked).isUrgent())
            --asked;
        if (asked >= place && deviceOf(m_frames.at(asked)) == deviceOf(frame))
            m_frames.move(asked, place++);
    }
    m_frames.insert(place, std::move(frame));
}

bool WaitingFrames::takeBack(OutgoingFrame frame, Setback setback)
{
    const qint64 now = Clock::monotonic();
    switch (setback) {
    case Setback::Refused: // The gateway may just be busy.
        if (++frame.refusals == MaxRefusals)
            return false;
        frame.wasSent = false;
        frame.brokenOffAt = 0;
        frame.dueAt = now + RefusalPause;
        if (frame.isClick()) {
            // In front of all others, which wait with it: the last click must have the last word,
            // and a question that belongs to it would bring the old state.
            m_urgentFrom = frame.dueAt;
            frame.queue = 1;
            m_frames.prepend(std::move(frame));
            return true;
        }
        if (frame.isRequest()) {
            frame.tag.clear(); // Whoever waited for the answer has gone on.
            if (frame.refusals > 1)
                frame.dueAt = now + BusyPause;
        }
        break;
    case Setback::BrokenOff: // It is no click, so it does no harm twice.
        if (frame.brokenOffAt == 0)
            frame.brokenOffAt = now;
        if (now - frame.brokenOffAt >= LongestWait)
            return false;
        // It would end the session of a lesson, again and again. Whoever waits for the answer asks
        // once more later.
        if (m_frames.first().serviceType == OutgoingFrame::ScenarioService && !frame.isUrgent()
            && !frame.tag.isEmpty())
            return false;
        break;
    case Setback::TimeUp: // Whoever waits for the answer decides whether to wait as long again.
        if (frame.isAwaited())
            return false;
        [[fallthrough]];
    case Setback::SessionLost: // Anything but a request may have been carried out.
        if (!frame.isRequest() || frame.wasRepeated)
            return false;
        frame.wasRepeated = true;
        break;
    }
    insert(std::move(frame));
    return true;
}

const OutgoingFrame *WaitingFrames::next() const
{
    const qint64 now = Clock::monotonic();
    const auto next = std::ranges::find_if(
        m_frames, [&](const OutgoingFrame &frame) { return dueAt(frame) <= now; });
    return next == m_frames.end() ? nullptr : &*next;
}

qint64 WaitingFrames::dueAt() const
{
    qint64 first = Never;
    for (const OutgoingFrame &frame : m_frames)
        first = std::min(first, dueAt(frame));
    return first;
}

qint64 WaitingFrames::dueBefore(const OutgoingFrame &sent) const
{
    qint64 first = Never;
    for (const OutgoingFrame &frame : m_frames) {
        if (frame.rank() < sent.rank())
            first = std::min(first, dueAt(frame));
    }
    return first;
}

qint64 WaitingFrames::dueAt(const OutgoingFrame &frame) const
{
    // What was broken off may never be answered, and whatever is urgent would wait for it again.
    const qint64 due = frame.brokenOffAt == 0
        ? frame.dueAt
        : std::min(m_lastUrgentAt + QuietTime, frame.brokenOffAt + LongestWait);
    return frame.isUrgent() ? std::max(due, m_urgentFrom) : due;
}

QList<OutgoingFrame> WaitingFrames::takeIf(
    const std::function<bool(const OutgoingFrame &)> &condition)
{
    const auto taken = std::ranges::stable_partition(m_frames, std::not_fn(condition));
    const QList<OutgoingFrame> result(taken.begin(), taken.end());
    m_frames.erase(taken.begin(), taken.end());
    return result;
}
