#pragma once

#include "protocol/OutgoingFrame.h"

#include <functional>

/// The frames that wait for a gateway: which one goes first, when it may leave, and whether one
/// that was sent in vain is sent anew.
class WaitingFrames
{
public:
    /// What ended a try before the gateway had accepted the frame.
    enum class Setback {
        Refused,
        BrokenOff, ///< Something more urgent goes first.
        TimeUp,    ///< No answer came.
        SessionLost,
    };
    static constexpr qint64 Never = std::numeric_limits<qint64>::max();

    void add(OutgoingFrame frame);
    /// Takes back what is to be sent anew; false when it is given up.
    bool takeBack(OutgoingFrame frame, Setback setback);

    /// The most urgent frame that may leave by now, or null.
    const OutgoingFrame *next() const;
    /// When the first frame may leave.
    qint64 dueAt() const;
    /// When the first may leave that is more urgent than the one whose answer is to come.
    qint64 dueBefore(const OutgoingFrame &sent) const;

    bool isEmpty() const { return m_frames.isEmpty(); }
    auto begin() const { return m_frames.begin(); }
    auto end() const { return m_frames.end(); }
    void clear() { m_frames.clear(); }
    OutgoingFrame take(const OutgoingFrame *frame) { return m_frames.takeAt(frame - &*begin()); }
    QList<OutgoingFrame> takeIf(const std::function<bool(const OutgoingFrame &)> &condition);

private:
    void insert(OutgoingFrame frame);
    qint64 dueAt(const OutgoingFrame &frame) const;

    QList<OutgoingFrame> m_frames; ///< In the order in which they go.
    qint64 m_lastUrgentAt = 0;
    qint64 m_urgentFrom = 0; ///< Nothing urgent leaves before: a refused click is to be first.
};
