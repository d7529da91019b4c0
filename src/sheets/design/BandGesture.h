#pragma once

#include "project/SheetGeometry.h"
#include "sheets/design/DesignGesture.h"

class SheetSelection;

/// Chooses what lies wholly inside a rectangle, or turns the choice of it over.
class BandGesture : public DesignGesture
{
public:
    BandGesture(
        SheetSelection &selection, const SheetGeometry &sheet, const QPointF &press, bool toggles);

    void follow(const QPointF &place, Qt::KeyboardModifiers keys) override;
    void paint(QPainter &painter) const override;
    void finish() override;

private:
    SheetSelection &m_selection;
    SheetGeometry m_sheet;
    QPointF m_press;
    bool m_toggles;
    QRectF m_band;
};
