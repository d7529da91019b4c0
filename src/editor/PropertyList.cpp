#include "editor/PropertyList.h"

#include "common/Language.h"
#include "editor/SharedRow.h"
#include "objects/ObjectKind.h"
#include "project/Project.h"

namespace {
const PropertyRows &rowsOf(const QObject &target)
{
    const ObjectKind *const kind = ObjectKind::of(target.metaObject());
    return kind ? kind->maker.propertyRows() : Sheet::propertyRows();
}

struct Heading
{
    int text;
    Rows::List PropertyRows::*rows;
};
constexpr Heading headings[] = {{520, &PropertyRows::identification},
    {521, &PropertyRows::coordinates}, {522, &PropertyRows::appearance},
    {523, &PropertyRows::configuration}};

bool isOf(const PropertyRow &row, const QObject &target)
{
    return !row.isShown || row.isShown(target);
}
} // namespace

const PropertyRow *propertyRow(const QObject &target, QStringView name)
{
    const PropertyRows &rows = rowsOf(target);
    for (const Heading &heading : headings) {
        for (const PropertyRow &row : rows.*heading.rows) {
            if (name == QLatin1StringView(row.name) && isOf(row, target))
                return &row;
        }
    }
    return nullptr;
}

QList<PropertyModel::Category> propertyList(const Targets &targets, const Project &project)
{
    if (targets.isEmpty())
        return {};
    QList<PropertyModel::Category> categories;
    const QObject &first = *targets.first();
    for (const Heading &heading : headings) {
        PropertyModel::Category category{GetLangString(heading.text), {}};
        for (const PropertyRow &row : rowsOf(first).*heading.rows) {
            const QString name = row.name;
            const auto shown =
                isOf(row, first) ? SharedRow(targets, name, project).shown() : std::nullopt;
            if (shown)
                category.rows.append(*shown);
        }
        categories.append(category);
    }
    return categories;
}
