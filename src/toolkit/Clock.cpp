#include "toolkit/Clock.h"

#include <QElapsedTimer>

namespace {
ManualClock *manual = nullptr;
}

QDateTime Clock::now()
{
    return manual ? manual->m_start.addMSecs(manual->m_elapsed - manual->m_startedAt)
                  : QDateTime::currentDateTime();
}

qint64 Clock::monotonic()
{
    static const QElapsedTimer sinceStart = [] {
        QElapsedTimer timer;
        timer.start();
        return timer;
    }();
    return manual ? manual->m_elapsed : sinceStart.elapsed();
}

Timer::Timer(QObject *parent) : QObject(parent)
{
    connect(&m_real, &QTimer::timeout, this, &Timer::fire);
}

Timer::~Timer()
{
    stop();
}

void Timer::setInterval(int milliseconds)
{
    if (milliseconds == m_interval)
        return;
    m_interval = milliseconds;
    if (isActive())
        start();
}

bool Timer::isActive() const
{
    return m_due >= 0 || m_real.isActive();
}

void Timer::start()
{
    stop();
    if (manual) {
        m_due = manual->m_elapsed + m_interval;
        manual->m_timers.append(this);
    } else {
        m_real.start(m_interval);
    }
}

void Timer::start(int milliseconds)
{
    m_interval = std::max(0, milliseconds);
    start();
}

void Timer::stop()
{
    m_real.stop();
    m_due = -1;
    if (manual)
        manual->m_timers.removeAll(this);
}

void Timer::fire()
{
    if (m_singleShot)
        stop();
    emit timeout();
}

void Timer::singleShot(int milliseconds, QObject *context, std::function<void()> action)
{
    auto *timer = new Timer(context);
    timer->setSingleShot(true);
    connect(timer, &Timer::timeout, context, [timer, action = std::move(action)] {
        timer->deleteLater();
        action();
    });
    timer->start(milliseconds);
}

ManualClock::ManualClock(const QDateTime &start) : m_start(start)
{
    Q_ASSERT(!manual);
    manual = this;
}

ManualClock::~ManualClock()
{
    for (Timer *timer : std::as_const(m_timers))
        timer->m_due = -1;
    manual = nullptr;
}

void ManualClock::setDateTime(const QDateTime &now)
{
    m_start = now;
    m_startedAt = m_elapsed;
}

void ManualClock::advance(qint64 milliseconds)
{
    const qint64 end = m_elapsed + milliseconds;
    for (;;) {
        const auto next = std::min_element(m_timers.cbegin(), m_timers.cend(),
            [](const Timer *a, const Timer *b) { return a->m_due < b->m_due; });
        if (next == m_timers.cend() || (*next)->m_due > end)
            break;
        Timer *timer = *next;
        m_elapsed = std::max(m_elapsed, timer->m_due);
        // A timer without an interval fires once for each millisecond, so that time still passes.
        timer->m_due = m_elapsed + std::max(timer->m_interval, 1);
        m_timers.removeOne(timer);
        m_timers.append(timer);
        timer->fire();
    }
    m_elapsed = end;
}
