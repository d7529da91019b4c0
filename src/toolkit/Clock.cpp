#include "toolkit/Clock.h"

#include <QCoreApplication>
#include <QPointer>
#include <QSocketNotifier>

#include <sys/timerfd.h>
#include <unistd.h>

namespace {

constexpr int ShortestSleep = 1000;

ManualClock *manual = nullptr;

qint64 milliseconds(clockid_t clock)
{
    timespec time;
    clock_gettime(clock, &time);
    return time.tv_sec * 1000LL + time.tv_nsec / 1'000'000;
}

/// How long the computer has slept since it was started.
qint64 timeAsleep()
{
    return milliseconds(CLOCK_BOOTTIME) - milliseconds(CLOCK_MONOTONIC);
}

} // namespace

QDateTime Clock::now()
{
    return manual ? manual->m_start.addMSecs(manual->m_elapsed - manual->m_startedAt)
                  : QDateTime::currentDateTime();
}

qint64 Clock::monotonic()
{
    static const qint64 start = milliseconds(CLOCK_BOOTTIME);
    return manual ? manual->m_elapsed : milliseconds(CLOCK_BOOTTIME) - start;
}

Sleep &Sleep::instance()
{
    static QPointer<Sleep> shared;
    if (!shared)
        shared = new Sleep(QCoreApplication::instance());
    return *shared;
}

Sleep::Sleep(QObject *parent)
    : QObject(parent),
      m_alarm(new QSocketNotifier(
          timerfd_create(CLOCK_REALTIME, TFD_NONBLOCK | TFD_CLOEXEC), QSocketNotifier::Read, this)),
      m_slept(timeAsleep())
{
    setAlarm();
    connect(m_alarm, &QSocketNotifier::activated, this, &Sleep::clockWasSet);
}

Sleep::~Sleep()
{
    m_alarm->setEnabled(false);
    close(int(m_alarm->socket()));
}

void Sleep::setAlarm()
{
    const itimerspec never{{}, {std::numeric_limits<time_t>::max(), 0}};
    timerfd_settime(
        int(m_alarm->socket()), TFD_TIMER_ABSTIME | TFD_TIMER_CANCEL_ON_SET, &never, nullptr);
}

void Sleep::clockWasSet()
{
    setAlarm();
    if (timeAsleep() - std::exchange(m_slept, timeAsleep()) >= ShortestSleep)
        emit ended();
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

void ManualClock::sleep(qint64 milliseconds)
{
    m_elapsed += milliseconds;
    for (Timer *timer : std::as_const(m_timers))
        timer->m_due += milliseconds;
    emit Sleep::instance().ended();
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
