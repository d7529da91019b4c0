#pragma once

#include "project/SheetGeometry.h"

class SheetObject;

/// What lining up does to objects along an axis. All but Centre go by one of them, which stays.
enum class Alignment {
    Near,   ///< The same left or upper edge.
    Far,    ///< The same right or lower edge.
    Middle, ///< The same middle, on the grid.
    Centre, ///< The middle of what is seen of the sheet, on the grid.
    Extent, ///< The same width or height.
};

void AlignSelection(const QList<SheetObject *> &objects, const SheetObject &reference,
    Alignment how, Qt::Orientations axes, const QRectF &visible, const SheetGeometry &sheet);
