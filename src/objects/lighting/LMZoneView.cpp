/*
 * Adds to the zone's picture its operation in the corner and its label above that, shortened to
 * fit. Both are read from the zone while painting, so the view keeps no copy that could grow old.
 */
#include "objects/lighting/LMZoneView.h"

#include "objects/lighting/LMZone.h"
#include "skin/SkinReader.h"
#include "toolkit/Units.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

QPixmap operationPicture(const LMZone &zone)
{
    // In the order of LMZone::Operation, whose value is the index.
    static const QString names[] = {u"operation-stopped"_s, u"operation-automatic"_s,
        u"operation-manual"_s, u"operation-modified"_s};
    return LoadSkinPicture(StatePicture::fileName(names[int(zone.operation())], zone.TipoIMM()));
}

/// The text, cut at its end until it fits into its place.
QString fitted(const QString &text, const QFontMetrics &metrics, const QRect &place, int flags)
{
    // Measures with the flags used for drawing, as word wrap decides the height.
    const auto fits = [&](const QString &shown) {
        const QSize size = metrics.boundingRect(place, flags, shown).size();
        return size.width() <= place.width() && size.height() <= place.height();
    };
    // A line holds no more characters than it has pixels.
    const qsizetype most = qsizetype(place.width()) * (place.height() / metrics.lineSpacing() + 1);
    if (text.size() <= most && fits(text))
        return text;
    qsizetype length = 0;
    // Halves the range: length fits with the ellipsis or is 0, tooLong is taken not to fit. If 6
    // of 10 characters fit, it tries 5, 7 and 6. If not even one fits, the ellipsis stands alone.
    for (qsizetype tooLong = std::min(text.size(), most); length + 1 < tooLong;) {
        const qsizetype middle = (length + tooLong) / 2;
        (fits(text.first(middle) + u'…') ? length : tooLong) = middle;
    }
    return text.first(length) + u'…';
}

} // namespace

LMZoneView::LMZoneView(LMZone *zone, QWidget *parent) : StatePictureView(zone, parent), m_zone(zone)
{
}

void LMZoneView::paintMore(QPainter &painter)
{
    constexpr Qt::Alignment alignments[] = {Qt::AlignLeft, Qt::AlignRight, Qt::AlignHCenter};
    const QRect operation = toPixels(m_zone->operationArea());
    painter.drawPixmap(operation, operationPicture(*m_zone));

    const int margin = m_zone->labelMargin();
    const QRect place(margin, 0, width() - 2 * margin, operation.top());
    // The clamp keeps an Alignment outside 0 to 2 from reading past the table.
    const int flags =
        Qt::TextWordWrap | Qt::AlignVCenter | int(alignments[std::clamp(m_zone->Alignment, 0, 2)]);
    painter.setFont(toPixels(m_zone->Font));
    painter.setPen(toColour(m_zone->ForeColor));
    painter.drawText(place, flags, fitted(m_zone->Etichetta, painter.fontMetrics(), place, flags));
}
