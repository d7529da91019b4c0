/*
 * Works out where objects may lie on a sheet and how large they may become. The helper Side treats
 * one axis at a time, so that resized() can use the same sums for width and height. An object that
 * already sticks out may keep its place and size in limited() and room(), while pulledInside()
 * moves it back. Nothing here changes an object; the callers get the results.
 */
#include "project/SheetGeometry.h"

#include "toolkit/Units.h"

namespace {

/// A side of an object, along one of the axes.
struct Side
{
    double start;
    double extent;
    double sheet;   ///< Extent of the sheet.
    bool isAtStart; ///< The dragged corner is the one at its start.

    // The largest extent possible. Growing about the centre uses both sides, so the narrower gap
    // counts twice: start 100 and extent 200 on a sheet of 1000 give 400, against 300 for a corner
    // at the start and 900 for one at the end.
    double room(SheetGeometry::Sizing how) const
    {
        const double before = start;
        const double behind = sheet - start - extent;
        const double growth = how == SheetGeometry::Sizing::Centre ? 2 * std::min(before, behind)
            : isAtStart                                            ? before
                                                                   : behind;
        return extent + std::max(growth, 0.0);
    }
    double grown(double way, SheetGeometry::Sizing how) const
    {
        return extent + (isAtStart ? -way : way) * (how == SheetGeometry::Sizing::Centre ? 2 : 1);
    }
    // Growth at a start corner moves the start back by as much, which keeps the far edge in place.
    double newStart(double newExtent, SheetGeometry::Sizing how) const
    {
        const double growth = newExtent - extent;
        return start - (how == SheetGeometry::Sizing::Centre ? growth / 2 : isAtStart ? growth : 0);
    }
};

} // namespace

SheetGeometry::SheetGeometry(const QSize &pixels, int GridWidth)
    : m_area(toTwips(QRect({}, pixels))), m_step(toTwips(GridWidth))
{
}

double SheetGeometry::snap(double value) const
{
    // Rounding to whole twips first keeps 299.9999 from losing a step of 100: it gives 300, not
    // 200. Truncation goes towards zero, so -250 becomes -200.
    return std::trunc(std::round(value) / m_step) * m_step;
}

QPointF SheetGeometry::nearestInside(const QPointF &place) const
{
    return {
        std::clamp(place.x(), 0.0, m_area.right()), std::clamp(place.y(), 0.0, m_area.bottom())};
}

QPointF SheetGeometry::limited(const QPointF &way, const QRectF &bounds) const
{
    const auto limit = [](double way, double start, double end, double sheet) {
        return std::clamp(way, std::min(-start, 0.0), std::max(sheet - end, 0.0));
    };
    return {limit(way.x(), bounds.left(), bounds.right(), m_area.width()),
        limit(way.y(), bounds.top(), bounds.bottom(), m_area.height())};
}

QRectF SheetGeometry::pulledInside(QRectF bounds) const
{
    if (bounds.right() > m_area.right())
        bounds.moveLeft(snap(m_area.right() - bounds.width()));
    if (bounds.bottom() > m_area.bottom())
        bounds.moveTop(snap(m_area.bottom() - bounds.height()));
    return bounds;
}

QRectF SheetGeometry::resized(
    const QRectF &bounds, Qt::Corner corner, const QPointF &way, Sizing how) const
{
    if (way.isNull())
        return bounds;
    const bool isLeft = corner == Qt::TopLeftCorner || corner == Qt::BottomLeftCorner;
    const bool isTop = corner == Qt::TopLeftCorner || corner == Qt::TopRightCorner;
    const Side x{bounds.x(), bounds.width(), m_area.width(), isLeft};
    const Side y{bounds.y(), bounds.height(), m_area.height(), isTop};
    // An object already smaller than the minimum keeps its extent as the lower limit. Including
    // the maximum keeps the range valid for std::clamp.
    const auto limited = [&](const Side &side, double way, double least, double most) {
        return std::clamp(side.grown(way, how), std::min({least, side.extent, most}), most);
    };

    const double least = 4 * m_step;
    double width = limited(x, way.x(), least, x.room(how));
    double height = limited(y, way.y(), least, y.room(how));
    if (how == Sizing::Proportion && !bounds.isEmpty()) {
        const double ratio = bounds.height() / bounds.width();
        if (std::abs(way.x()) >= std::abs(way.y())) {
            // The leading side must also respect the limits of the other, converted by the ratio:
            // with a least of 400 and a ratio of 0.5 the width needs 800 for a height of 400.
            width = limited(x, way.x(), std::max(least, least / ratio),
                std::min(x.room(how), y.room(how) / ratio));
            // The following side is snapped, so the ratio holds only to within a step.
            height = snap(width * ratio);
        } else {
            height = limited(y, way.y(), std::max(least, least * ratio),
                std::min(y.room(how), x.room(how) * ratio));
            width = snap(height / ratio);
        }
    }
    return {x.newStart(width, how), y.newStart(height, how), width, height};
}
