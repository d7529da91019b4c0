#include "objects/household/ClockView.h"

#include "objects/household/VelkClock.h"
#include "toolkit/Units.h"

#include <QPainter>

ClockView::ClockView(VelkClock *clock, QWidget *parent) : ObjectView(clock, parent), m_clock(*clock)
{
}

void ClockView::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    if (m_clock.BackStyle == 1)
        painter.fillRect(rect(), toColour(m_clock.BackColor));
    if (m_clock.BorderStyle == 1)
        paintBorder(painter);
    painter.setFont(toPixels(m_clock.Font));
    painter.setPen(toColour(m_clock.ForeColor));
    const QRect upper = rect().adjusted(0, 0, 0, -height() / 2);
    painter.drawText(upper, Qt::AlignCenter, m_clock.timeText());
    painter.drawText(upper.translated(0, upper.height()), Qt::AlignCenter, m_clock.dateText());
}
