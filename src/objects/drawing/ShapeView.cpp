#include "objects/drawing/ShapeView.h"

#include "objects/drawing/SheetShape.h"
#include "toolkit/Units.h"

#include <QPainter>

ShapeView::ShapeView(SheetShape *object, QWidget *parent)
    : ObjectView(object, parent), m_shape(*object)
{
}

void ShapeView::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.fillRect(rect(), toColour(m_shape.BackColor));
    if (m_shape.BorderStyle == 1)
        paintBorder(painter);
}
