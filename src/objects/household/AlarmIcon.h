#pragma once

#include <QObject>

/// The look of the sign that an alarm unit shows on its picture. The colours are the skin's.
class AlarmIcon
{
    Q_GADGET
    Q_PROPERTY(int FillColor MEMBER FillColor)
    Q_PROPERTY(int BorderColor MEMBER BorderColor)
    Q_PROPERTY(double BorderWidth MEMBER BorderWidth)

public:
    int FillColor = 0x0000FF; // Red.
    int BorderColor = 0xFFFFFF;
    double BorderWidth = 1.5; ///< In pixels.

    bool operator==(const AlarmIcon &) const = default;
};
