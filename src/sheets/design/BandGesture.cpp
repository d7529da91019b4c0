#include "sheets/design/BandGesture.h"

#include "project/Sheet.h"
#include "sheets/SheetSelection.h"
#include "sheets/design/OutlinePainter.h"

BandGesture::BandGesture(
    SheetSelection &selection, const SheetGeometry &sheet, const QPointF &press, bool toggles)
    : m_selection(selection), m_sheet(sheet), m_press(sheet.snap(press)), m_toggles(toggles),
      m_band(m_press, QSizeF())
{
}

void BandGesture::follow(const QPointF &place, Qt::KeyboardModifiers)
{
    m_band = QRectF(m_press, m_sheet.nearestInside(m_sheet.snap(place))).normalized();
}

void BandGesture::paint(QPainter &painter) const
{
    OutlinePainter::paintBand(painter, m_band);
}

void BandGesture::finish()
{
    QList<SheetObject *> inside;
    for (SheetObject *object : m_selection.sheet()->objects()) {
        const QRectF bounds = object->bounds();
        if (object->Visible() && m_band.left() <= bounds.left() && bounds.right() <= m_band.right()
            && m_band.top() <= bounds.top() && bounds.bottom() <= m_band.bottom())
            inside.prepend(object); // From the bottom up.
    }
    if (m_toggles)
        m_selection.toggle(inside);
    else if (!inside.isEmpty())
        m_selection.select(inside);
}
