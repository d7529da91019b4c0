#pragma once

#include "common/VelkFrame.h"

/// A frame on its way to a gateway: a click, which changes something in the house; a question that
/// came with a click, such as that of a console; or what nobody has clicked for.
struct OutgoingFrame
{
    /// The queue of what nobody has clicked for; the others have lower numbers.
    static constexpr int RequestQueue = 3;
    /// The type of session in which scenario modules answer, and learn what is operated.
    static constexpr int ScenarioService = 9;
    /// So many milliseconds after a click it is better not carried out any more.
    static constexpr int LongestWait = 10000;

    QString text;
    QString tag;
    int queue = 1;
    int serviceType = 0;
    qint64 queuedAt = 0;
    qint64 dueAt = 0;       ///< It doesn't leave before.
    qint64 brokenOffAt = 0; ///< When others first went before its answer; 0: never.
    int refusals = 0;
    bool wasSent = false; ///< And not refused: it may have been carried out.
    bool wasRepeated = false;

    /// Somebody has clicked for it.
    bool isUrgent() const { return queue < RequestQueue; }
    /// Asks and changes nothing, so it may be sent twice.
    bool isRequest() const { return VelkFrame(text).isRequest(); }
    /// May be sent only once, and in its order among others.
    bool isClick() const { return isUrgent() && !isRequest(); }
    /// Lower ones go first: clicks, then the questions that came with clicks, then all others.
    int rank() const { return isClick() ? 0 : isUrgent() ? 1 : 2; }
    /// Whoever tags a request goes on only after its answer, which is as good when it comes late.
    bool isAwaited() const { return !tag.isEmpty() && isRequest(); }
};
