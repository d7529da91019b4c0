#pragma once

#include <QObject>

/// The slider of a command button: its colours, and how much of the object's height it takes.
class SliderLook
{
    Q_GADGET
    Q_PROPERTY(int BackColor MEMBER BackColor)
    Q_PROPERTY(int ForeColor MEMBER ForeColor)
    Q_PROPERTY(int SliderHeight READ SliderHeight WRITE setSliderHeight)
    Q_PROPERTY(int PercSliderHeight READ PercSliderHeight WRITE setPercSliderHeight)

public:
    int BackColor = 0xFFFFFF;
    int ForeColor = 0x0FABFF;

    // A height in twips and one in percent exclude each other. Without either it is half.
    int SliderHeight() const { return m_twips; }
    void setSliderHeight(int twips);
    int PercSliderHeight() const { return m_percent; }
    void setPercSliderHeight(int percent);
    double heightIn(double objectHeight) const;

private:
    int m_twips = 0;
    int m_percent = 50;
};
