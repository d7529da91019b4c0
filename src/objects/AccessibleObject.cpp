#include "objects/AccessibleObject.h"

#include "objects/ObjectView.h"
#include "objects/drawing/LinkedDrawing.h"

using namespace Qt::StringLiterals;

QAccessibleInterface *AccessibleObject::make(const QString &className, QObject *view)
{
    return className == "ObjectView"_L1 ? new AccessibleObject(static_cast<QWidget *>(view))
                                        : nullptr;
}

const SheetObject &AccessibleObject::shown() const
{
    return *static_cast<const ObjectView *>(widget())->object();
}

QString AccessibleObject::text(QAccessible::Text kind) const
{
    const QString name = shown().toolTip();
    if (kind == QAccessible::Name)
        return name.isEmpty() ? shown().shownText() : name;
    if (kind == QAccessible::Description)
        return name.isEmpty() ? QString() : shown().shownText();
    return AccessibleButton::text(kind);
}

QAccessible::Role AccessibleObject::role() const
{
    if (qobject_cast<const Drawing *>(&shown())) {
        const auto *linked = qobject_cast<const LinkedDrawing *>(&shown());
        return linked && linked->LinkType != LinkedDrawing::None ? QAccessible::Link
                                                                 : QAccessible::StaticText;
    }
    // A command button consists of parts that are clicked by themselves.
    const bool hasParts = widget()->childAt(widget()->rect().center());
    return hasParts ? QAccessible::Grouping : QAccessible::Button;
}

QList<std::pair<QString, QPointF>> AccessibleObject::places() const
{
    const QAccessible::Role own = role();
    if (own != QAccessible::Button && own != QAccessible::Link)
        return {};
    QList<std::pair<QString, QPointF>> places = shown().clickPlaces();
    for (auto &[name, at] : places)
        at /= TwipsPerPixel;
    return places.isEmpty() ? AccessibleButton::places() : places;
}
