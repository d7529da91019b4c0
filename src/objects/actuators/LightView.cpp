/*
 * Paints what a light adds to its state picture: a level bar under a dimmer's picture and a fault
 * marker. Both read the light when painting and keep no copy.
 */
#include "objects/actuators/LightView.h"

#include "objects/actuators/AttLuciQBL30.h"

#include <QPainter>

using namespace Qt::StringLiterals;

LightView::LightView(AttLuciQBL30 *light, QWidget *parent)
    : StatePictureView(light, parent), m_light(light)
{
}

QRect LightView::levelBar() const
{
    // The strip from the picture's lower edge to the widget's: 100 pixels high with a picture of
    // 80 leaves 20.
    return rect().adjusted(0, toPixels(m_light->pictureArea()).height(), 0, 0);
}

void LightView::paintMore(QPainter &painter)
{
    if (m_light->isDimmer()) {
        const bool isKnown = m_light->Status() != AttLuciQBL30::Unknown;
        paintLevel(painter, levelBar(), isKnown ? m_light->level() / 100.0 : 0);
    }
    // Status() Faulty gets no marker; a fault that lasts under another status does.
    if (m_light->hasFault() && m_light->Status() != AttLuciQBL30::Faulty) {
        QRectF marker(0, 0, 20, 20);
        marker.moveCenter(QRectF(rect()).center());
        painter.setPen(QPen(Qt::white, 1.5));
        painter.setBrush(Qt::red);
        painter.drawEllipse(marker.adjusted(1, 1, -1, -1));
        QFont font = painter.font();
        font.setPixelSize(14);
        font.setBold(true);
        painter.setFont(font);
        painter.drawText(marker, Qt::AlignCenter, u"!"_s);
    }
}

QString LightView::toolTipAt(const QPoint &place) const
{
    // Without a known level to tell, the base class answers.
    if (!m_light->isDimmer() || !levelBar().contains(place)
        || m_light->Status() == AttLuciQBL30::Unknown)
        return StatePictureView::toolTipAt(place);
    return m_light->levelText();
}
