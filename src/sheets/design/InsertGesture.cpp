#include "sheets/design/InsertGesture.h"

#include "objects/drawing/Drawing.h"
#include "objects/drawing/SheetLine.h"
#include "project/NewObject.h"
#include "sheets/SheetDesign.h"
#include "sheets/design/OutlinePainter.h"

InsertGesture::InsertGesture(SheetDesign &design, const ObjectKind &kind,
    const ObjectKind::Tool &tool, const SheetGeometry &sheet, const QPointF &press)
    : m_design(design), m_kind(kind), m_tool(tool), m_sheet(sheet)
{
    m_outline.begin = m_outline.end = sheet.snap(press);
    m_outline.isLine = kind.maker.meta->inherits(&SheetLine::staticMetaObject);
}

void InsertGesture::follow(const QPointF &place, Qt::KeyboardModifiers)
{
    if (m_kind.maker.meta->inherits(&Drawing::staticMetaObject))
        m_outline.end = m_sheet.nearestInside(m_sheet.snap(place));
}

void InsertGesture::paint(QPainter &painter) const
{
    OutlinePainter::paint(painter, {m_outline});
}

void InsertGesture::finish()
{
    SheetSelection &selection = m_design.selection;
    if (SheetObject *object = InsertObject(*selection.sheet(), m_kind, m_tool, m_outline, m_sheet))
        selection.select(object);
    emit m_design.pointerWanted();
}
