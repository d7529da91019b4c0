#pragma once

#include <QDateTime>

/// The clock of a gateway, which runs on from its last answers.
struct GatewayClock
{
    QDateTime start; ///< What it showed at `startedAt`.
    qint64 startedAt = 0;
    bool hasDate = false;
    bool hasTime = false;
    int GMT = 0;

    QDateTime now() const;
    void setDate(const QDate &date);
    void setTime(const QTime &time);
};
