#pragma once

#include "consoles/RefreshHold.h"

#include <functional>
#include <optional>

/// A setting that the operator changes in steps. It is sent once, a second after the last step, and
/// stays in view until the device has had time to report it. Whatever happens meanwhile, it goes to
/// the device that it was set for.
class SteppedValue : public QObject
{
public:
    using Send = std::function<void(double value)>;

    /// In view for so long after it was sent, in milliseconds.
    explicit SteppedValue(int inView);

    void set(double value, const Send &send);
    /// Before something else is chosen or sent: sends what waits and gives way to the device.
    void finish();
    /// Nothing is sent any more.
    void drop();

    /// Nothing while the device's own counts.
    std::optional<double> inView() const;

private:
    const int m_timeInView;
    double m_value = 0;
    Send m_send;
    Timer m_later;
    RefreshHold m_hold;
};
