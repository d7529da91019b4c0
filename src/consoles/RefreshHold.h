#pragma once

#include <algorithm>

/// Keeps what the operator has just set in view until the device has had time to report it. Begin
/// it with a command, count it down in tick(), and let refresh() leave that control alone
/// meanwhile.
class RefreshHold
{
public:
    void begin(int ticks) { m_left = ticks + 1; } // The first tick only ends the second at hand.
    void end() { m_left = 0; }
    void tick() { m_left = std::max(0, m_left - 1); }
    bool isActive() const { return m_left > 0; }

private:
    int m_left = 0;
};
