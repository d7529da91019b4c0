#pragma once

#include "toolkit/Clock.h"

class SheetWindows;

/// Shows one sheet after the other by itself. A sheet that somebody uses stays for the whole delay.
class Presentation : public QObject
{
    Q_OBJECT

public:
    explicit Presentation(SheetWindows &sheets);

    /// How long a sheet is seen. At 0 seconds nothing moves.
    void setDelay(int seconds);
    bool isRunning() const { return m_running; }
    void start() { setRunning(true); }
    void stop() { setRunning(false); }

signals:
    void changed(bool running);

private:
    void setRunning(bool running);
    void restartDelay();

    SheetWindows &m_sheets;
    Timer m_next;
    bool m_running = false;
};
