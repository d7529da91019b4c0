#pragma once

#include "project/Outline.h"
#include "sheets/design/DesignGesture.h"

class SheetSelection;

/// Moves the chosen objects, all by the same way.
class MoveGesture : public DesignGesture
{
public:
    MoveGesture(const SheetSelection &selection, const SheetGeometry &sheet, const QPointF &press);

    void follow(const QPointF &place, Qt::KeyboardModifiers keys) override;
    void paint(QPainter &painter) const override;
    void finish() override;

private:
    const SheetSelection &m_selection;
    SheetGeometry m_sheet;
    QPointF m_press;
    QList<Outline> m_outlines;
    QRectF m_bounds;
    QPointF m_way;
};
