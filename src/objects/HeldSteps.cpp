#include "objects/HeldSteps.h"

HeldSteps::HeldSteps(QObject *parent) : QObject(parent)
{
    m_timer.setInterval(500);
    connect(&m_timer, &Timer::timeout, this, &HeldSteps::tick);
}

void HeldSteps::press()
{
    release();
    m_timer.start();
}

bool HeldSteps::release()
{
    m_timer.stop();
    m_pending.clear();
    return std::exchange(m_held, false);
}

void HeldSteps::interrupt()
{
    m_held |= m_timer.isActive();
    m_timer.stop();
    m_pending.clear();
}

void HeldSteps::answered(const QString &TAG)
{
    if (TAG == m_pending)
        m_pending.clear();
}

void HeldSteps::tick()
{
    m_held = true;
    if (!m_pending.isEmpty())
        return;
    m_pending = QString::number(Clock::monotonic());
    emit step(m_pending);
}
