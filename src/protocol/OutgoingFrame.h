#pragma once

#include "common/VelkFrame.h"

/// A frame on its way to a gateway.
struct OutgoingFrame
{
    /// The queue of whatever nobody has clicked for.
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
    qint64 brokenOffAt = 0; ///< When a command first went before its answer.
    int refusals = 0;
    bool wasSent = false; ///< And not refused: it may have been carried out.
    bool wasRepeated = false;

    /// Somebody has clicked for it.
    bool isUrgent() const { return queue < RequestQueue; }
    /// Asks and changes nothing, so it may be sent twice.
    bool isRequest() const { return VelkFrame(text).isRequest(); }
    /// Its order among others of its kind matters.
    bool isCommand() const { return isUrgent() && !isRequest(); }
    /// The lower ones go first: a click, then its questions, then whatever nobody has clicked for.
    int rank() const { return isCommand() ? 0 : isUrgent() ? 1 : 2; }
    /// Whoever tags a request goes on only after its answer, which is as good when it comes late.
    bool isAwaited() const { return !tag.isEmpty() && isRequest(); }
};
