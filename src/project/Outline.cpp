#include "project/Outline.h"

#include "objects/drawing/SheetLine.h"
#include "toolkit/Units.h"

namespace {
constexpr Qt::Corner corners[] = {
    Qt::TopLeftCorner, Qt::TopRightCorner, Qt::BottomLeftCorner, Qt::BottomRightCorner};

double distance(const QPointF &place, const QPointF &begin, const QPointF &end)
{
    const QPointF line = end - begin;
    const double length = QPointF::dotProduct(line, line);
    const double part =
        length > 0 ? std::clamp(QPointF::dotProduct(place - begin, line) / length, 0.0, 1.0) : 0;
    return QLineF(place, begin + part * line).length();
}
} // namespace

Outline Outline::of(const SheetObject &object)
{
    if (const auto *line = qobject_cast<const SheetLine *>(&object)) {
        const double reach = std::max(toTwips(3), toTwips(line->BorderWidth()) / 2);
        return {{line->X1(), line->Y1()}, {line->X2(), line->Y2()}, true, reach};
    }
    const QRectF bounds = object.bounds();
    return {bounds.topLeft(), bounds.bottomRight()};
}

void Outline::applyTo(SheetObject &object) const
{
    if (auto *line = qobject_cast<SheetLine *>(&object))
        line->setEnds(begin, end);
    else
        object.setBounds(bounds());
}

bool Outline::isHit(const QPointF &place) const
{
    if (isLine)
        return distance(place, begin, end) <= reach;
    // The pixel behind the last one belongs to the neighbour.
    return bounds().adjusted(0, 0, -1, -1).contains(place);
}

QList<QPointF> Outline::handles() const
{
    if (isLine)
        return {begin, end};
    const QRectF box = bounds();
    return {box.topLeft(), box.topRight(), box.bottomLeft(), box.bottomRight()};
}

Outline Outline::resized(
    int handle, const QPointF &way, SheetGeometry::Sizing how, const SheetGeometry &sheet) const
{
    Outline result = *this;
    if (isLine) {
        QPointF &dragged = handle == 0 ? result.begin : result.end;
        dragged += sheet.limited(way, {dragged, dragged});
    } else {
        const QRectF box = sheet.resized(bounds(), corners[handle], way, how);
        result.begin = box.topLeft();
        result.end = box.bottomRight();
    }
    return result;
}
