#pragma once

#include <QString>

/// A frame on its way to a gateway.
struct OutgoingFrame
{
    QString text;
    QString tag;
    int queue = 1;
    int serviceType = 0;
    qint64 queuedAt = 0;
    int refusals = 0;
    bool wasSent = false; ///< And not refused: it may have been carried out.
    bool wasRepeated = false;
};
