#include "toolkit/HeldButton.h"

HeldButton::HeldButton(int firstDelay, int period, QObject *parent)
    : QObject(parent), m_firstDelay(firstDelay)
{
    connect(&m_timer, &Timer::timeout, this, [this, period] {
        if (m_timer.interval() != period)
            m_timer.start(period);
        emit repeated();
    });
}
