#pragma once

#include "consoles/SteppedValue.h"

#include <QPointer>

#include <array>

class ConsoleFace;
class StopGo;

/// The times that can be set in a breaker, with two buttons each.
class BreakerSettings
{
public:
    explicit BreakerSettings(ConsoleFace &face) : m_face(face) { }

    /// What waits to be sent goes to the breaker before.
    void setBreaker(StopGo *breaker);
    /// Sends what waits.
    void finish();
    void click(int code);
    void refresh();

private:
    static constexpr int TimeInView = 9000;

    ConsoleFace &m_face;
    QPointer<StopGo> m_breaker;
    std::array<SteppedValue, 3> m_values{
        SteppedValue(TimeInView), SteppedValue(TimeInView), SteppedValue(TimeInView)};
};
