#pragma once

#include "toolkit/Clock.h"

#include <QEventLoop>
#include <QFile>

#include <ctime>
#include <malloc.h>
#include <unistd.h>

// What this process takes from the machine while it runs by itself.

inline double megabytes()
{
    QFile file(QStringLiteral("/proc/self/statm"));
    if (!file.open(QIODevice::ReadOnly))
        return 0;
    return file.readAll().split(' ').value(1).toDouble() * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

/// What of it is in use by now; the rest was freed and is kept for later.
inline double megabytesInUse()
{
    const struct mallinfo2 heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / 1e6;
}

inline void wait(int milliseconds)
{
    QEventLoop loop;
    Timer::singleShot(milliseconds, &loop, [&loop] { loop.quit(); });
    loop.exec();
}

/// Tells each minute.
inline void watch(const char *what, int minutes)
{
    for (int minute = 1; minute <= minutes; ++minute) {
        const std::clock_t before = std::clock();
        wait(60'000);
        qInfo("%s, minute %d: %.1f MB, %.2f %% of a processor", what, minute, megabytes(),
            double(std::clock() - before) / CLOCKS_PER_SEC / 0.6);
    }
}
