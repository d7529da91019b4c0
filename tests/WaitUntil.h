#pragma once

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QTimer>

#include <functional>

/// Lets the sockets work until it is so; the time set by hand stands still.
inline bool waitUntil(const std::function<bool()> &isSo)
{
    QTimer wake; // Ends each wait for events, so that a failing test ends too.
    wake.start(20);
    QDeadlineTimer deadline(10'000);
    while (!isSo() && !deadline.hasExpired())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    return isSo();
}
