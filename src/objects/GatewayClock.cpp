#include "objects/GatewayClock.h"

#include "toolkit/Clock.h"

QDateTime GatewayClock::now() const
{
    return start.addMSecs(Clock::monotonic() - startedAt);
}

void GatewayClock::setDate(const QDate &date)
{
    start = QDateTime(date, hasTime ? now().time() : QTime(0, 0), Qt::UTC);
    startedAt = Clock::monotonic();
    hasDate = true;
}

void GatewayClock::setTime(const QTime &time)
{
    const QDateTime last = now();
    start = QDateTime(hasDate ? last.date() : Clock::now().date(), time, Qt::UTC);
    // A clock that goes a little wrong may be a day off at midnight. More than that was set.
    constexpr int almostDay = 24 * 3600 - 60;
    if (hasDate && hasTime && std::abs(last.secsTo(start)) > almostDay)
        start = start.addDays(last < start ? -1 : 1);
    startedAt = Clock::monotonic();
    hasTime = true;
}
