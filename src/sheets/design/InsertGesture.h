#pragma once

#include "objects/ObjectKind.h"
#include "project/Outline.h"
#include "sheets/design/DesignGesture.h"

class SheetDesign;

/// Inserts an object where the mouse was pressed. A drawing takes its size from the way of the
/// mouse.
class InsertGesture : public DesignGesture
{
public:
    InsertGesture(SheetDesign &design, const ObjectKind &kind, const ObjectKind::Tool &tool,
        const SheetGeometry &sheet, const QPointF &press);

    void follow(const QPointF &place, Qt::KeyboardModifiers keys) override;
    void paint(QPainter &painter) const override;
    void finish() override;

private:
    SheetDesign &m_design;
    const ObjectKind &m_kind;
    const ObjectKind::Tool &m_tool;
    SheetGeometry m_sheet;
    Outline m_outline;
};
