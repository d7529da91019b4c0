#pragma once

#include "project/Outline.h"
#include "sheets/design/DesignGesture.h"

class SheetObject;

/// Sizes an object by one of its handles: with Ctrl on both sides, with Shift in its proportions.
class ResizeGesture : public DesignGesture
{
public:
    ResizeGesture(SheetObject &object, int handle, const SheetGeometry &sheet, const QPointF &press,
        Qt::KeyboardModifiers keys);

    void follow(const QPointF &place, Qt::KeyboardModifiers keys) override;
    void paint(QPainter &painter) const override;
    void finish() override;

private:
    SheetObject &m_object;
    int m_handle;
    SheetGeometry m_sheet;
    QPointF m_press;
    bool m_mayKeepProportions; ///< Shift must be down at the press already.
    Outline m_before;
    Outline m_outline;
};
