#include "objects/drawing/LabelView.h"

#include "objects/drawing/SheetLabel.h"
#include "toolkit/Units.h"

#include <QPainter>

namespace {
int textFlags(const SheetLabel &label)
{
    constexpr int horizontal[] = {Qt::AlignLeft, Qt::AlignRight, Qt::AlignHCenter};
    const bool isKnown = label.Alignment >= 0 && label.Alignment < 3;
    return Qt::AlignTop | horizontal[isKnown ? label.Alignment : 0]
        | (label.WordWrap ? Qt::TextWordWrap : 0);
}
} // namespace

LabelView::LabelView(SheetLabel *object, QWidget *parent)
    : ObjectView(object, parent), m_label(*object)
{
}

void LabelView::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    if (m_label.BackStyle == 1)
        painter.fillRect(rect(), toColour(m_label.BackColor));
    painter.setPen(Qt::black);
    if (m_label.BorderStyle == 1)
        painter.drawRect(rect().adjusted(0, 0, -1, -1));

    const int margin = m_label.BorderStyle == 1 ? 2 : 0;
    painter.setFont(toPixels(m_label.Font));
    painter.setPen(toColour(m_label.ForeColor));
    painter.drawText(
        rect().adjusted(margin, margin, -margin, -margin), textFlags(m_label), m_label.Caption);
}
