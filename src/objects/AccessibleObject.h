#pragma once

#include "toolkit/AccessibleButton.h"

class SheetObject;

/// Tells screen readers of an object on a sheet: what it is called and what it shows.
class AccessibleObject : public AccessibleButton
{
public:
    /// For QAccessible::installFactory().
    static QAccessibleInterface *make(const QString &className, QObject *view);

    QString text(QAccessible::Text kind) const override;
    QAccessible::Role role() const override;

protected:
    QList<std::pair<QString, QPointF>> places() const override;

private:
    using AccessibleButton::AccessibleButton;
    const SheetObject &shown() const;
};
