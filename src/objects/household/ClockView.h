#pragma once

#include "objects/ObjectView.h"

class VelkClock;

/// The time above the date.
class ClockView : public ObjectView
{
    Q_OBJECT

public:
    ClockView(VelkClock *clock, QWidget *parent);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    const VelkClock &m_clock;
};
