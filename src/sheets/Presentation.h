#pragma once

#include "toolkit/Clock.h"

#include <QPoint>

class SheetWindows;

/// Shows one sheet after the other by itself. A sheet that somebody uses stays for the whole delay,
/// and a new one takes no press before anybody can have seen it.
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
    /// While nobody sees the sheets. One whose time has come is shown afterwards.
    void pause(bool on);

signals:
    void changed(bool running);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void setRunning(bool running);
    void restartDelay();
    void followMouse();
    void showNext();
    void turn();

    SheetWindows &m_sheets;
    Timer m_next;
    Timer m_unseen; ///< Runs while whoever presses something still means the sheet before.
    QPoint m_mouse; ///< Where it last counted.
    bool m_running = false;
    bool m_isPaused = false;
    bool m_isDue = false;
};
