#pragma once

#include "common/VelkFrame.h"

/// A frame on its way to a gateway.
struct OutgoingFrame {
    QString text;
    QString tag;
    int queue = 1;
    int serviceType = 0;
    qint64 queuedAt = 0;
    int refusals = 0;
    bool wasSent = false; ///< And not refused: it may have been carried out.
    bool wasRepeated = false;

    /// A request changes nothing, so it may be asked twice. Commands and dimension writes may not.
    bool isRequest() const
    {
        const VelkFrame frame(text);
        return frame.hasDimension() && !frame.dimension().startsWith(u'#');
    }
};
