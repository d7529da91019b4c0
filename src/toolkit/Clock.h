#pragma once

#include <QDateTime>
#include <QObject>
#include <QTimer>

class ManualClock;
class QSocketNotifier;

/// Date and time for the whole program. Together with Timer it is the only clock there is, so a
/// test that turns it by hand with ManualClock turns everything.
namespace Clock {
QDateTime now();
/// Milliseconds from some fixed moment. Unlike now() it never jumps, and it goes on while the
/// computer sleeps.
qint64 monotonic();
}

/// Tells when the computer has slept: all timers stood still meanwhile.
class Sleep : public QObject
{
    Q_OBJECT

public:
    static Sleep &instance();
    ~Sleep() override;

signals:
    void ended();

private:
    explicit Sleep(QObject *parent);
    void setAlarm();
    void clockWasSet();

    /// It never rings. But the system cancels it when a clock is set, which it does after a sleep.
    QSocketNotifier *const m_alarm;
    qint64 m_slept;
};

/// A timer that follows the program's clock. It is used like QTimer.
class Timer : public QObject
{
    Q_OBJECT

public:
    explicit Timer(QObject *parent = nullptr);
    ~Timer() override;

    int interval() const { return m_interval; }
    /// Setting another interval on a running timer starts it anew.
    void setInterval(int milliseconds);
    void setSingleShot(bool singleShot) { m_singleShot = singleShot; }
    bool isActive() const;

    void start();
    /// A moment that has passed already is as good as now.
    void start(int milliseconds);
    void stop();

    /// Calls `action` once after the delay, unless `context` has ended by then.
    static void singleShot(int milliseconds, QObject *context, std::function<void()> action);

signals:
    void timeout();

private:
    friend class ManualClock;
    void fire();

    int m_interval = 0;
    bool m_singleShot = false;
    QTimer m_real;
    qint64 m_due = -1; ///< With a ManualClock: when it fires next; -1 while stopped.
};

/// While it lives, time stands still but for advance(). Timers started in that time belong to it.
class ManualClock
{
public:
    explicit ManualClock(const QDateTime &start = QDateTime({2026, 5, 4}, {12, 0}));
    ~ManualClock();
    Q_DISABLE_COPY_MOVE(ManualClock)

    /// Moves the time on and fires every timer that falls due, each at its own moment and in order.
    void advance(qint64 milliseconds);
    /// Sets date and time alone, as a user does who corrects the computer's clock.
    void setDateTime(const QDateTime &now);
    /// Has the computer sleep so long.
    void sleep(qint64 milliseconds);

private:
    friend class Timer;
    friend QDateTime Clock::now();
    friend qint64 Clock::monotonic();

    QDateTime m_start;
    qint64 m_startedAt = 0;
    qint64 m_elapsed = 0;
    QList<Timer *> m_timers; ///< The running ones, in the order in which they were started.
};
