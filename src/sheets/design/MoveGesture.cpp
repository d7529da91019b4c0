#include "sheets/design/MoveGesture.h"

#include "objects/SheetObject.h"
#include "sheets/SheetSelection.h"
#include "sheets/design/OutlinePainter.h"

MoveGesture::MoveGesture(
    const SheetSelection &selection, const SheetGeometry &sheet, const QPointF &press)
    : m_selection(selection), m_sheet(sheet), m_press(press), m_outlines(selection.outlines())
{
    for (const Outline &outline : m_outlines)
        m_bounds |= outline.bounds();
}

void MoveGesture::follow(const QPointF &place, Qt::KeyboardModifiers)
{
    m_way = m_sheet.limited(m_sheet.snap(place - m_press), m_bounds);
}

void MoveGesture::paint(QPainter &painter) const
{
    OutlinePainter::paint(painter, m_outlines, m_way);
}

void MoveGesture::finish()
{
    for (SheetObject *object : m_selection.objects())
        object->moveTo(object->bounds().topLeft() + m_way);
}
