#include "toolkit/Clock.h"

#include <gmock/gmock.h>

#include <QCoreApplication>

using testing::ElementsAre;

TEST(ClockTest, TimersFireInOrderAtTheirOwnMoments)
{
    ManualClock clock(QDateTime({2026, 5, 4}, {23, 59, 59}));
    std::vector<std::pair<QString, qint64>> fired;
    const qint64 start = Clock::monotonic();
    Timer fast;
    Timer slow;
    QObject::connect(&fast, &Timer::timeout, [&] {
        fired.emplace_back("fast", Clock::monotonic() - start);
        if (fired.size() == 4)
            fast.stop();
    });
    QObject::connect(
        &slow, &Timer::timeout, [&] { fired.emplace_back("slow", Clock::monotonic() - start); });
    slow.setSingleShot(true);
    slow.start(500);
    fast.start(200);

    clock.advance(2000);

    using Fired = std::pair<QString, qint64>;
    EXPECT_THAT(fired,
        ElementsAre(
            Fired("fast", 200), Fired("fast", 400), Fired("slow", 500), Fired("fast", 600)));
    EXPECT_FALSE(fast.isActive());
    EXPECT_FALSE(slow.isActive());
    EXPECT_EQ(Clock::now(), QDateTime({2026, 5, 5}, {0, 0, 1}));
}

TEST(ClockTest, CorrectingTheDateLeavesRunningTimersAlone)
{
    ManualClock clock;
    int fired = 0;
    QObject context;
    Timer::singleShot(1000, &context, [&] { ++fired; });
    clock.setDateTime(QDateTime({2030, 1, 1}, {0, 0}));
    clock.advance(999);
    EXPECT_EQ(fired, 0);
    clock.advance(1);
    EXPECT_EQ(fired, 1);
    EXPECT_EQ(Clock::now(), QDateTime({2030, 1, 1}, {0, 0, 1}));
}

TEST(ClockTest, AMomentThatHasPassedIsAsGoodAsNow)
{
    Timer timer;
    timer.setSingleShot(true);
    bool hasFired = false;
    QObject::connect(&timer, &Timer::timeout, [&] { hasFired = true; });
    timer.start(-1);
    QCoreApplication::processEvents();
    EXPECT_TRUE(hasFired);
}

TEST(ClockTest, TimersMayEndInTheirOwnTimeout)
{
    const auto expectEnd = [](const std::function<void()> &wait) {
        int fired = 0;
        auto *const owner = new QObject;
        auto *const timer = new Timer(owner);
        QObject::connect(timer, &Timer::timeout, owner, [&, owner] {
            ++fired;
            delete owner;
        });
        auto *const context = new QObject;
        Timer::singleShot(0, context, [&, context] {
            delete context;
            ++fired;
        });
        timer->start(0);
        while (fired < 2)
            wait();
        wait();
        EXPECT_EQ(fired, 2);
    };
    expectEnd([] { QCoreApplication::processEvents(); });
    ManualClock clock;
    expectEnd([&] { clock.advance(5); });
}
