#include "objects/drawing/LabelView.h"

#include "objects/drawing/SheetLabel.h"
#include "toolkit/FittingFont.h"
#include "toolkit/Units.h"

#include <QFontInfo>
#include <QPainter>

LabelView::LabelView(SheetLabel *object, QWidget *parent)
    : ObjectView(object, parent), m_label(*object)
{
}

void LabelView::refresh()
{
    setCursor(m_label.pointer());
    // Between and beside its letters the operator sees, and means, what lies below.
    setAttribute(Qt::WA_TransparentForMouseEvents,
        m_label.LinkType == LinkedDrawing::None && m_label.BackStyle == 0);
}

QFont LabelView::shownFont() const
{
    QFont font = m_label.Font;
    if (!m_label.AutoSize || QFontInfo(toPixels(font)).exactMatch())
        return toPixels(font);
    const bool hasLines = m_label.WordWrap || m_label.Caption.contains(u'\n');
    FitFont(font, [&](const QFont &tried) {
        const QSize needed = m_label.captionSize(tried);
        return needed.width() <= width() && (!hasLines || needed.height() <= height());
    });
    return toPixels(font);
}

void LabelView::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    if (m_label.BackStyle == 1)
        painter.fillRect(rect(), toColour(m_label.BackColor));
    if (m_label.BorderStyle == 1)
        paintBorder(painter);

    const int margin = m_label.margin();
    painter.setFont(shownFont());
    painter.setPen(toColour(m_label.ForeColor));
    painter.drawText(
        rect().adjusted(margin, margin, -margin, -margin), m_label.textFlags(), m_label.Caption);
}
