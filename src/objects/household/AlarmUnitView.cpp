#include "objects/household/AlarmUnitView.h"

#include "objects/household/CentraleAILNK.h"

#include <QPainter>

AlarmUnitView::AlarmUnitView(CentraleAILNK *unit, QWidget *parent)
    : StatePictureView(unit, parent), m_unit(unit)
{
}

void AlarmUnitView::paintMore(QPainter &painter)
{
    if (!m_unit->isIconShown())
        return;
    painter.setPen(QPen(Qt::white, 1.5));
    painter.setBrush(Qt::red);
    painter.drawEllipse(toPixels(m_unit->icon()));
}
