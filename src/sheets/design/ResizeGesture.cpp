#include "sheets/design/ResizeGesture.h"

#include "sheets/design/OutlinePainter.h"

ResizeGesture::ResizeGesture(SheetObject &object, int handle, const SheetGeometry &sheet,
    const QPointF &press, Qt::KeyboardModifiers keys)
    : m_object(object), m_handle(handle), m_sheet(sheet), m_press(press),
      m_mayKeepProportions(keys == Qt::ShiftModifier), m_before(Outline::of(object)),
      m_outline(m_before)
{
}

void ResizeGesture::follow(const QPointF &place, Qt::KeyboardModifiers keys)
{
    using enum SheetGeometry::Sizing;
    const bool isProportional = keys == Qt::ShiftModifier && m_mayKeepProportions;
    m_outline = m_before.resized(m_handle, m_sheet.snap(place - m_press),
        isProportional                    ? Proportion
            : keys == Qt::ControlModifier ? Centre
                                          : Corner,
        m_sheet);
}

void ResizeGesture::paint(QPainter &painter) const
{
    OutlinePainter::paint(painter, {m_outline});
}

void ResizeGesture::finish()
{
    // A mere click must not round anything.
    if (m_outline != m_before)
        m_outline.applyTo(m_object);
}
