/*
 * Either leaves every object in place or scales all positions by the ratio of the new sheet size
 * to the old. The old size comes from the project's settings, so the call has to precede the
 * storing of the new one. Questions to the user come before the first move, which is why a refusal
 * leaves nothing half done.
 */
#include "project/BuildMonitorConfig.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "objects/drawing/SheetLine.h"
#include "project/Project.h"
#include "project/SheetGeometry.h"

namespace {
constexpr int MayMoveObjects = 2241; // A text for the user.

bool fits(const SheetObject &object, const QRectF &area)
{
    const QPointF end = object.bounds().bottomRight();
    // A line on the edge can't be seen.
    return qobject_cast<const SheetLine *>(&object)
        ? end.x() < area.right() && end.y() < area.bottom()
        : end.x() <= area.right() && end.y() <= area.bottom();
}

bool allFit(const Project &project, const QRectF &area)
{
    return std::ranges::all_of(
        project.objects(), [&area](const SheetObject *object) { return fits(*object, area); });
}
} // namespace

bool BuildMonitorConfig(Project &project, const QSize &size, bool keepObjects)
{
    const SheetGeometry geometry(size);
    if (keepObjects) {
        if (allFit(project, geometry.area()))
            return true;
        if (!ask(GetLangString(MayMoveObjects)))
            return false;
    }
    const ProjectSettings &old = *project.settings();
    // At least 1 as divisor, so that an old size of 0 doesn't divide by zero. From 800 to 1200
    // pixels the scale is 1.5, and x = 100 goes to 150.
    const double scaleX = double(size.width()) / std::max(old.prj_w, 1);
    const double scaleY = double(size.height()) / std::max(old.prj_h, 1);
    const auto scaled = [&](double x, double y) { return QPointF(x * scaleX, y * scaleY); };
    for (SheetObject *object : project.objects()) {
        // A line is given by its two ends, which scale separately, so its length changes with the
        // sheet. Other objects keep their size and only their corner is scaled.
        if (auto *const line = qobject_cast<SheetLine *>(object)) {
            line->setEnds(geometry.snap(scaled(line->X1(), line->Y1())),
                geometry.snap(scaled(line->X2(), line->Y2())));
            continue;
        }
        // Off the grid, else those that stand close together would overlap.
        const QRectF place(scaled(object->Left(), object->Top()), object->bounds().size());
        object->moveTo(geometry.cornerInside(place));
    }
    return true;
}
