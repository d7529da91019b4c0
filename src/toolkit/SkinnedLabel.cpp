#include "toolkit/SkinnedLabel.h"

#include "toolkit/FittingFont.h"
#include "toolkit/PlainToolTip.h"

#include <QHelpEvent>
#include <QPainter>
#include <QToolTip>

void SkinnedLabel::setCaption(const QString &caption)
{
    if (caption == m_caption)
        return;
    m_caption = caption;
    setAccessibleName(caption);
    update();
}

bool SkinnedLabel::captionFits() const
{
    QFont needed = font();
    return fit(needed);
}

double SkinnedLabel::captionSize() const
{
    QFont needed = font();
    fit(needed);
    return needed.pointSizeF();
}

bool SkinnedLabel::fit(QFont &font) const
{
    return FitFont(font, [this](const QFont &tried) {
        const QFontMetrics metrics(tried);
        if (!WordWrap)
            return metrics.size(0, m_caption).width() <= width();
        const QRect needed = metrics.boundingRect(0, 0, width(), 0, Qt::TextWordWrap, m_caption);
        return needed.width() <= width() && needed.height() <= height();
    });
}

bool SkinnedLabel::event(QEvent *event)
{
    if (event->type() != QEvent::ToolTip || captionFits())
        return SkinnedControl::event(event);
    QToolTip::showText(
        static_cast<QHelpEvent *>(event)->globalPos(), plainToolTip(m_caption), this);
    return true;
}

void SkinnedLabel::paintEvent(QPaintEvent *)
{
    constexpr int across[] = {Qt::AlignLeft, Qt::AlignRight, Qt::AlignHCenter};
    const int alignment = across[Alignment >= 0 && Alignment < 3 ? Alignment : 0];
    QPainter painter(this);
    if (BackStyle == 1)
        painter.fillRect(rect(), toColour(BackColor));
    painter.setPen(toColour(ForeColor));
    QFont needed = font();
    const bool fits = fit(needed);
    if (fits)
        painter.setFont(needed);
    const QString shown =
        WordWrap || fits ? m_caption : fontMetrics().elidedText(m_caption, Qt::ElideRight, width());
    painter.drawText(
        rect(), alignment | Qt::AlignVCenter | (WordWrap ? Qt::TextWordWrap : 0), shown);
}
