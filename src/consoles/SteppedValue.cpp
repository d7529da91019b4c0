/*
 * Each step restarts a single-shot timer, so only the last value of a run is sent, through the
 * function that came with it.
 */
#include "consoles/SteppedValue.h"

namespace {
constexpr int AfterLastStep = 1000;
}

SteppedValue::SteppedValue(int inView) : m_timeInView(inView)
{
    m_later.setSingleShot(true);
    connect(&m_later, &Timer::timeout, this, [this] {
        m_send(m_value);
        m_hold.begin(m_timeInView);
    });
    connect(&Sleep::instance(), &Sleep::ended, this, &SteppedValue::drop);
}

void SteppedValue::set(double value, const Send &send)
{
    m_value = value;
    m_send = send;
    m_later.start(AfterLastStep);
    // Spans the wait and the time after sending: 4000 ms for an inView of 3000.
    m_hold.begin(AfterLastStep + m_timeInView);
}

void SteppedValue::finish()
{
    if (m_later.isActive())
        m_send(m_value);
    drop();
}

void SteppedValue::drop()
{
    m_later.stop();
    m_hold.end();
}

std::optional<double> SteppedValue::inView() const
{
    return m_hold.isActive() ? std::optional(m_value) : std::nullopt;
}
