#include "objects/drawing/LineView.h"

#include "objects/drawing/SheetLine.h"
#include "toolkit/Units.h"

#include <QPainter>

LineView::LineView(SheetLine *object, QWidget *parent) : ObjectView(object, parent), m_line(*object)
{
    setAttribute(Qt::WA_TransparentForMouseEvents);
}

QRectF LineView::area() const
{
    const double pen = toTwips(m_line.BorderWidth());
    return m_line.bounds().adjusted(-pen, -pen, pen, pen);
}

void LineView::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(
        QPainter::Antialiasing, m_line.X1() != m_line.X2() && m_line.Y1() != m_line.Y2());
    painter.setPen(QPen(toColour(m_line.BorderColor), m_line.BorderWidth()));
    const QPointF corner = area().topLeft();
    painter.drawLine((QPointF(m_line.X1(), m_line.Y1()) - corner) / TwipsPerPixel,
        (QPointF(m_line.X2(), m_line.Y2()) - corner) / TwipsPerPixel);
}
