#pragma once

#include "toolkit/Clock.h"

/// Repeats an action while a button is held: first after a longer while, then at short intervals.
/// What the press itself does is the owner's.
class HeldButton : public QObject
{
    Q_OBJECT

public:
    /// Both in milliseconds.
    HeldButton(int firstDelay, int period, QObject *parent = nullptr);

    void press() { m_timer.start(m_firstDelay); }
    void release() { m_timer.stop(); }

signals:
    void repeated();

private:
    const int m_firstDelay;
    Timer m_timer;
};
