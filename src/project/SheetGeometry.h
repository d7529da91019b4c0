#pragma once

#include "common/ProgramSettings.h"

#include <QRectF>

/// The room on a sheet and its grid, for all that places objects. Everything is in twips.
class SheetGeometry
{
public:
    /// What a corner of an object does when it is dragged.
    enum class Sizing {
        Corner,     ///< The opposite one stays.
        Centre,     ///< The opposite one goes the other way.
        Proportion, ///< The opposite one stays, and the longer way leads.
    };

    explicit SheetGeometry(const QSize &pixels, int GridWidth = ProgramSettings::GridWidth);

    double step() const { return m_step; }
    QRectF area() const { return m_area; }

    /// The last line or point of the grid at or before a place; of a way, its whole steps.
    double snap(double value) const;
    QPointF snap(const QPointF &place) const { return {snap(place.x()), snap(place.y())}; }

    QPointF nearestInside(const QPointF &place) const;
    /// How far objects with these bounds can go that way without leaving the sheet. What sticks out
    /// already may do so, but not more.
    QPointF limited(const QPointF &way, const QRectF &bounds) const;
    /// Pulled inside at the right and at the bottom, to a point of the grid.
    QRectF pulledInside(QRectF bounds) const;
    /// Where the corner lies then. Of what is larger than the sheet the beginning is seen.
    QPointF cornerInside(const QRectF &bounds) const
    {
        return nearestInside(pulledInside(bounds).topLeft());
    }
    /// The bounds after one of the corners was dragged. No side becomes shorter than four steps.
    QRectF resized(const QRectF &bounds, Qt::Corner corner, const QPointF &way, Sizing how) const;

private:
    QRectF m_area;
    double m_step;
};
