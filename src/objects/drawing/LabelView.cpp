#include "objects/drawing/LabelView.h"

#include "objects/drawing/SheetLabel.h"
#include "toolkit/FittingFont.h"
#include "toolkit/Units.h"

#include <QFontInfo>
#include <QPainter>

using namespace Qt::StringLiterals;

LabelView::LabelView(SheetLabel *object, QWidget *parent)
    : ObjectView(object, parent), m_label(*object)
{
}

void LabelView::refresh()
{
    setCursor(m_label.pointer());
    // Between and beside its letters the operator sees, and means, what lies below.
    setAttribute(Qt::WA_TransparentForMouseEvents,
        m_label.LinkType == LinkedDrawing::None && m_label.BackStyle == 0
            && m_label.ToolTipText.isEmpty());
}

QFont LabelView::shownFont() const
{
    const QFont own = toPixels(m_label.Font);
    const QString shown = QFontInfo(own).family(); // Perhaps with its maker behind it.
    const bool isThere = shown.startsWith(own.family(), Qt::CaseInsensitive);
    // Liberation is as wide as the fonts that it stands for: what it cuts the installer has cut.
    const bool isAsWide = shown.startsWith("Liberation"_L1);
    if (isThere || (isAsWide && !m_label.AutoSize))
        return own;

    QFont font = m_label.Font;
    const bool hasLines = m_label.WordWrap || m_label.Caption.contains(u'\n');
    const bool fits = FitFont(font, [&](const QFont &tried) {
        const QSize needed = m_label.captionSize(tried);
        return needed.width() <= width() && (!hasLines || needed.height() <= height());
    });
    // What is cut even in the smallest letters has always been.
    return fits || m_label.AutoSize ? toPixels(font) : own;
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
    painter.setLayoutDirection(Qt::LayoutDirectionAuto); // As it is written.
    painter.drawText(
        rect().adjusted(margin, margin, -margin, -margin), m_label.textFlags(), m_label.Caption);
}
