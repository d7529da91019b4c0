#include "objects/household/AlarmUnitView.h"

#include "objects/household/CentraleAILNK.h"
#include "toolkit/Units.h"

#include <QPainter>

AlarmUnitView::AlarmUnitView(CentraleAILNK *unit, QWidget *parent)
    : StatePictureView(unit, parent), m_unit(unit)
{
}

void AlarmUnitView::paintMore(QPainter &painter)
{
    if (!m_unit->isIconShown())
        return;
    const AlarmIcon &look = m_unit->Shape1;
    painter.setPen(QPen(toColour(look.BorderColor), look.BorderWidth));
    painter.setBrush(toColour(look.FillColor));
    painter.drawEllipse(toPixels(m_unit->icon()));
}
