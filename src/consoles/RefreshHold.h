#pragma once

#include "toolkit/Clock.h"

/// Keeps what the operator has just set in view until the device has had time to report it. Begin
/// it with a command, and let refresh() leave that control alone meanwhile.
class RefreshHold
{
public:
    void begin(int milliseconds) { m_end = Clock::monotonic() + milliseconds; }
    void end() { m_end = 0; }
    bool isActive() const { return Clock::monotonic() < m_end; }

private:
    qint64 m_end = 0;
};
