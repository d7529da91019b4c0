#include "sheets/AlignSelection.h"

#include "objects/SheetObject.h"
#include "project/Outline.h"

namespace {
/// Bounds along one axis.
struct Span
{
    double start;
    double extent;

    Span(const QRectF &bounds, Qt::Orientation axis)
        : start(axis == Qt::Horizontal ? bounds.x() : bounds.y()),
          extent(axis == Qt::Horizontal ? bounds.width() : bounds.height())
    {
    }
    double end() const { return start + extent; }
    double middle() const { return start + extent / 2; }
    void applyTo(QRectF &bounds, Qt::Orientation axis) const
    {
        if (axis == Qt::Horizontal)
            bounds = {start, bounds.y(), extent, bounds.height()};
        else
            bounds = {bounds.x(), start, bounds.width(), extent};
    }
};
} // namespace

void AlignSelection(const QList<SheetObject *> &objects, const SheetObject &reference,
    Alignment how, Qt::Orientations axes, const QRectF &visible, const SheetGeometry &sheet)
{
    const QRectF model = reference.bounds();
    const auto align = [&](const SheetObject &object, Span &span, Qt::Orientation axis) {
        const Span same(model, axis);
        switch (how) {
        case Alignment::Near:
            span.start = same.start;
            return;
        case Alignment::Far:
            span.start = same.end() - span.extent;
            return;
        case Alignment::Middle:
            span.start = sheet.snap(sheet.snap(same.middle()) - span.extent / 2);
            return;
        case Alignment::Centre:
            span.start = sheet.snap(Span(visible, axis).middle() - span.extent / 2);
            return;
        case Alignment::Extent:
            // Of a level or upright line nothing would be left to be seen.
            if (same.extent > 0)
                span.extent = Outline::of(object).isLine
                    ? sheet.snap(span.start + same.extent) - span.start
                    : same.extent;
        }
    };
    for (SheetObject *object : objects) {
        if (object == &reference && how != Alignment::Centre)
            continue;
        QRectF bounds = object->bounds();
        for (const Qt::Orientation axis : {Qt::Horizontal, Qt::Vertical}) {
            if (!axes.testFlag(axis))
                continue;
            Span span(bounds, axis);
            align(*object, span, axis);
            span.applyTo(bounds, axis);
        }
        object->setBounds(bounds);
    }
}
