#include "objects/climate/ProbeView.h"

#include "objects/climate/Sonda.h"
#include "toolkit/Units.h"

#include <QPainter>

using namespace Qt::StringLiterals;

ProbeView::ProbeView(Sonda *probe, QWidget *parent)
    : StatePictureView(probe, parent), m_probe(probe)
{
}

void ProbeView::paintMore(QPainter &painter)
{
    paintText(painter, m_probe->lblTemp, m_probe->caption());
    if (!m_probe->hasFan())
        return;
    const int speed = m_probe->FAN_Mode();
    if (speed == 0)
        paintText(painter, m_probe->lblFAN, u"A"_s);
    for (int bar = 0; bar < speed && speed <= 3; ++bar)
        paintMark(painter, m_probe->shpFan[bar]);
}
