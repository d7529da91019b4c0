#pragma once

#include "editor/PropertyList.h"

#include <functional>
#include <optional>

/// One property of several objects. Their own rows for it may differ: in what is allowed, or in the
/// number that stands for a choice. What depends on the row alone is made once for each.
class SharedRow
{
public:
    SharedRow(const Targets &targets, QStringView name, const Project &project);

    /// The row for all of them; nothing where one has none, or where there is nothing to read or to
    /// choose. It is empty unless all takers have one value, allows what the rows of all takers
    /// allow, and is locked if there are none.
    std::optional<PropertyModel::Row> shown() const;
    /// Those whose own row isn't locked.
    Targets takers() const;

    /// Gets a taker, its own row and what the shown value is there.
    using Give = std::function<void(QObject &taker, const PropertyRow &row, const QVariant &value)>;
    void give(const QVariant &shown, const Give &give) const;

private:
    /// The targets that have one and the same row.
    struct Part
    {
        const PropertyRow *row;
        PropertyModel::Row made; ///< All but its value.
        std::function<QVariant(const QObject &target)> value;
        Targets targets = {};
        Targets takers = {};
    };
    /// Its choices stand for those of the others.
    const Part &lead() const;
    QVariant sharedValue() const;

    QList<Part> m_parts;
};
