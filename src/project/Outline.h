#pragma once

#include "project/SheetGeometry.h"

#include <QList>

class SheetObject;

/// How an object lies on its sheet, for all that shows, hits and sizes it: a box, or a line from
/// end to end. In twips.
struct Outline
{
    QPointF begin; ///< Of a box the upper left corner.
    QPointF end;
    bool isLine = false;
    double reach = 0; ///< A line is hit at this distance.

    static Outline of(const SheetObject &object);
    void applyTo(SheetObject &object) const;

    bool operator==(const Outline &) const = default;
    QRectF bounds() const { return QRectF(begin, end).normalized(); }
    bool isHit(const QPointF &place) const;

    /// The places where it can be dragged to another size: four corners or two ends.
    QList<QPointF> handles() const;
    Outline resized(int handle, const QPointF &way, SheetGeometry::Sizing how,
        const SheetGeometry &sheet) const;
};
