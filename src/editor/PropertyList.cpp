#include "editor/PropertyList.h"

#include "common/Language.h"
#include "common/ProgramSettings.h"
#include "editor/PropertyWindows.h"
#include "objects/BusAddress.h"
#include "objects/ObjectKind.h"
#include "project/Project.h"
#include "toolkit/Members.h"
#include "toolkit/Units.h"

using namespace Qt::StringLiterals;
using Row = PropertyModel::Row;
using Editor = PropertyModel::Editor;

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

QList<PropertyModel::Choice> choicesOf(const ValueList &values)
{
    QList<PropertyModel::Choice> choices;
    for (const ValueRange &range : values) {
        for (int value = range.value; value < range.value + range.count; ++value)
            choices.append({ValueLists::text({range}, value), value});
    }
    return choices;
}

/// Turns the property's value into what the grid shows, by the way in which it is edited.
class RowMaker
{
public:
    RowMaker(const QObject &target, const Project &project, const PropertyRow &row)
        : m_target(target), m_project(project)
    {
        made.key = row.name;
        made.caption = GetLangString(row.caption).trimmed() + row.suffix;
        made.enabled = !row.isLocked || !row.isLocked(target);
        made.value = GetProp(&target, made.key).value_or(QVariant());
        std::visit(*this, row.editor);
    }

    void operator()(Edit::Nothing) { }
    void operator()(Edit::Place place) { setPixels(0, std::max(2000, sheetSize(place.axis)), 5); }
    void operator()(Edit::Extent size)
    {
        setPixels(ProgramSettings::GridWidth, sheetSize(size.axis), 5);
    }
    void operator()(Edit::LineEnd end)
    {
        setPixels(0, std::max(2000, sheetSize(end.axis)), ProgramSettings::GridWidth);
    }
    void operator()(Edit::Number number)
    {
        made.editor = Editor::Number;
        made.least = number.least;
        made.greatest = number.greatest;
    }
    void operator()(const Edit::Text &text)
    {
        made.editor = Editor::Text;
        made.greatest = text.length;
        made.characters = text.characters;
        made.masked = text.isPassword;
        // A vertical label has each of its letters in a line of its own.
        const QString value = made.value.toString().remove(u'\r').remove(u'\n');
        made.value = text.isCut ? value.left(text.length) : value;
    }
    void operator()(const Edit::Label &label) { (*this)(Edit::Text{label.length}); }
    void operator()(const Edit::List &list) { setChoices(choicesOf(list.values)); }
    void operator()(Edit::OfProject what)
    {
        using enum Edit::OfProject;
        setChoices(what == Layers ? layers() : what == Sheets ? sheets() : tariffs());
        // A sheet or a tariff that is gone counts as none.
        const bool isThere = std::any_of(made.choices.begin(), made.choices.end(),
            [this](const auto &choice) { return choice.value == made.value; });
        if (what != Layers && !isThere)
            made.value = 0;
    }
    void operator()(Edit::YesNo texts)
    {
        setChoices({{GetLangString(texts.no), false}, {GetLangString(texts.yes), true}});
    }
    void operator()(Edit::Colour) { made.editor = Editor::Colour; }
    void operator()(Edit::Font) { made.editor = Editor::Font; }
    void operator()(Edit::Picture texts)
    {
        setButton(GetLangString(made.value.toString().isEmpty() ? texts.none : texts.chosen));
    }
    void operator()(Edit::Groups) { setButton(BarListToComma(made.value.toString())); }
    void operator()(Edit::Window window)
    {
        setButton(GetLangString(window.textOf ? window.textOf(m_target) : window.text));
    }

    Row made;

private:
    static QList<PropertyModel::Choice> layers()
    {
        QList<PropertyModel::Choice> choices;
        for (const Layers::Layer &layer : Layers::All)
            choices.append({GetLangString(layer.description), int(choices.size())});
        return choices;
    }
    QList<PropertyModel::Choice> sheets() const
    {
        QList<PropertyModel::Choice> choices{{GetLangString(1543), 0}};
        for (const Sheet *sheet : m_project.sheets())
            choices.append({sheet->Caption(), sheet->number()});
        return choices;
    }
    QList<PropertyModel::Choice> tariffs() const
    {
        constexpr int electricity = 1;
        QList<PropertyModel::Choice> choices{{GetLangString(2302), 0}};
        for (const Tariff &tariff : m_project.tariffs()) {
            if (tariff.TariffFamilies == electricity && tariff.ID > 0)
                choices.append({tariff.Description, tariff.ID});
        }
        return choices;
    }

    int sheetSize(Qt::Orientation axis) const
    {
        const ProjectSettings &settings = *m_project.settings();
        return axis == Qt::Horizontal ? settings.prj_w : settings.prj_h;
    }
    void setPixels(int least, int greatest, int step)
    {
        made.editor = Editor::Number;
        made.value = int(made.value.toDouble() / TwipsPerPixel);
        made.least = least;
        made.greatest = greatest;
        made.step = step;
    }
    void setChoices(const QList<PropertyModel::Choice> &choices)
    {
        made.editor = Editor::List;
        made.choices = choices;
    }
    void setButton(const QString &text)
    {
        made.editor = Editor::Button;
        made.value = text;
    }

    const QObject &m_target;
    const Project &m_project;
};

/// One target of each kind among them. The others have the same rows.
Targets oneOfEachKind(const Targets &targets)
{
    QSet<const QMetaObject *> kinds;
    Targets result;
    for (QObject *target : targets) {
        const qsizetype known = kinds.size();
        kinds.insert(target->metaObject());
        if (kinds.size() > known)
            result.append(target);
    }
    return result;
}

/// Whether the other object has the row too, and may ever change it. A list keeps the choices that
/// both offer.
bool share(Row &row, const QObject &other, const Project &project)
{
    const PropertyRow *const same = propertyRow(other, row.key);
    if (!same || same->isLocked == Rows::always)
        return false;
    const QList<PropertyModel::Choice> choices = RowMaker(other, project, *same).made.choices;
    row.choices.removeIf([&](const auto &choice) { return !choices.contains(choice); });
    return true;
}
} // namespace

const PropertyRow *propertyRow(const QObject &target, QStringView name)
{
    for (const Heading &heading : headings) {
        for (const PropertyRow &row : rowsOf(target).*heading.rows) {
            if (name == QLatin1StringView(row.name) && isOf(row, target))
                return &row;
        }
    }
    return nullptr;
}

QList<PropertyModel::Category> propertyList(const Targets &targets, const Project &project)
{
    const Targets kinds = oneOfEachKind(targets);
    if (kinds.isEmpty())
        return {};
    QList<PropertyModel::Category> categories;
    for (const Heading &heading : headings)
        categories.append({GetLangString(heading.text), {}});

    const QObject &shown = *kinds.first();
    for (qsizetype i = 0; i < categories.size(); ++i) {
        for (const PropertyRow &row : rowsOf(shown).*headings[i].rows) {
            if (!isOf(row, shown))
                continue;
            Row made = RowMaker(shown, project, row).made;
            if (made.editor == Editor::Button && !propertyWindow(row))
                made.enabled = false;
            const bool isCommon = std::all_of(kinds.begin() + 1, kinds.end(),
                [&](const QObject *other) { return share(made, *other, project); });
            const bool isOneObjects = made.editor == Editor::None && kinds.size() > 1;
            if (isCommon && !isOneObjects)
                categories[i].rows.append(made);
        }
    }
    return categories;
}

std::optional<QVariant> storedValue(const PropertyRow &row, const QVariant &shown)
{
    const bool isEnd = std::holds_alternative<Edit::LineEnd>(row.editor);
    if (isEnd && shown.toInt() % ProgramSettings::GridWidth != 0)
        return {};
    if (isEnd || std::holds_alternative<Edit::Place>(row.editor)
        || std::holds_alternative<Edit::Extent>(row.editor))
        return toTwips(shown.toInt());
    return shown;
}
