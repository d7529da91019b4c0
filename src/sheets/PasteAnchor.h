#pragma once

#include <QPointF>

#include <optional>

/// Where pasted objects go, in twips: to the place last pressed on an empty part of a sheet, else
/// to the corner of what is seen of it. Each further paste goes two steps of the grid further,
/// until the place or the sheet is another one or the sheet was scrolled.
struct PasteAnchor
{
    std::optional<QPointF> place;
    int VoltePaste = 0; ///< Pastes since then.

    QPointF next(const QPointF &visibleCorner, double gridStep)
    {
        const double shift = 2 * gridStep * VoltePaste++;
        return place.value_or(visibleCorner) + QPointF(shift, shift);
    }
};
