/*
 * Draws a round presence mark and the light's text on the probe's picture, as far as the probe's
 * two flags ask for them.
 */
#include "objects/lighting/LuxView.h"

#include "objects/lighting/Luxmetro.h"
#include "toolkit/Units.h"

#include <QPainter>

LuxView::LuxView(Luxmetro *probe, QWidget *parent) : StatePictureView(probe, parent), m_probe(probe)
{
}

void LuxView::paintMore(QPainter &painter)
{
    if (m_probe->ShowPresence()) {
        const bool isFull = m_probe->isSomebodyThere();
        painter.setPen(QPen(isFull ? QColor(Qt::white) : QColor(0x98A3AE), 1.5));
        painter.setBrush(isFull ? QColor(0xE02B2B) : QColor(Qt::white));
        painter.drawEllipse(toPixels(m_probe->presenceMark()));
    }
    if (m_probe->ShowLux()) {
        painter.setFont(toPixels(m_probe->Font));
        painter.setPen(toColour(m_probe->ForeColor));
        // Keeps the size of the view and moves only its centre, so the text is centred on the
        // light's place and may reach over the edge.
        QRect place = rect();
        place.moveCenter((m_probe->lightPlace() / TwipsPerPixel).toPoint());
        painter.drawText(place, Qt::AlignCenter | Qt::TextDontClip, m_probe->lightText());
    }
}
