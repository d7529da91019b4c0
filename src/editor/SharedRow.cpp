#include "editor/SharedRow.h"

#include "common/Formats.h"
#include "common/Language.h"
#include "common/ProgramSettings.h"
#include "objects/BusAddress.h"
#include "objects/buttons/GatewayScript.h"
#include "project/Project.h"
#include "toolkit/Members.h"
#include "toolkit/Units.h"

using namespace Qt::StringLiterals;
using Row = PropertyModel::Row;
using Choice = PropertyModel::Choice;
using Choices = QList<Choice>;
using Editor = PropertyModel::Editor;

namespace {
/// Makes the grid's row by the way in which the property is edited, and the function that turns an
/// object's value into what the row shows.
class RowMaker
{
public:
    RowMaker(const PropertyRow &row, const Project &project) : m_project(project)
    {
        made.key = row.name;
        made.caption = GetLangString(row.caption).trimmed() + row.suffix;
        show([](const QVariant &stored) { return stored; });
        std::visit(*this, row.editor);
    }

    void operator()(Edit::Nothing) { }
    void operator()(Edit::Place) { setPixels(-maxNumber, maxNumber, 5); }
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
        const int length = text.isCut ? text.length : maxNumber;
        show(
            [length](const QVariant &stored) { return inOneLine(stored.toString()).left(length); });
        if (text.textOf)
            value = text.textOf;
    }
    void operator()(Edit::Address) { (*this)(Edit::Text()); }
    void operator()(Edit::Command)
    {
        made.editor = Editor::Text;
        show([](const QVariant &stored) { return GatewayScript::masked(stored.toString()); });
    }
    void operator()(const Edit::Label &label) { (*this)(Edit::Text{label.length}); }
    void operator()(const Edit::List &list)
    {
        Choices choices;
        for (const ValueRange &range : list.values) {
            for (int value = range.value; value < range.value + range.count; ++value)
                choices.append({ValueLists::text({range}, value), value});
        }
        setChoices(choices);
    }
    void operator()(Edit::OfProject what)
    {
        using enum Edit::OfProject;
        if (what == Layers)
            return setChoices(layers());
        setChoices(what == Sheets ? sheets() : tariffs());
        // One that is gone counts as none.
        show([choices = made.choices](const QVariant &stored) {
            const bool isThere =
                std::ranges::find(choices, stored, &Choice::value) != choices.end();
            return isThere ? stored : 0;
        });
    }
    void operator()(Edit::YesNo texts)
    {
        setChoices({{GetLangString(texts.no), false}, {GetLangString(texts.yes), true}});
    }
    void operator()(Edit::Colour) { made.editor = Editor::Colour; }
    void operator()(Edit::Font) { made.editor = Editor::Font; }
    void operator()(Edit::Picture texts)
    {
        made.editor = Editor::Button;
        show([texts](const QVariant &stored) {
            return GetLangString(stored.toString().isEmpty() ? texts.none : texts.chosen);
        });
    }
    void operator()(Edit::Groups)
    {
        made.editor = Editor::Button;
        show([](const QVariant &stored) { return BarListToComma(stored.toString()); });
    }
    void operator()(Edit::Window window)
    {
        made.editor = Editor::Button;
        value = [window](const QObject &target) {
            return GetLangString(window.textOf ? window.textOf(target) : window.text);
        };
    }

    Row made;
    std::function<QVariant(const QObject &target)> value;

private:
    static constexpr int maxNumber = std::numeric_limits<int>::max();

    static Choices layers()
    {
        Choices choices;
        for (const Layers::Layer &layer : Layers::All)
            choices.append({GetLangString(layer.description), int(choices.size())});
        return choices;
    }
    Choices sheets() const
    {
        Choices choices{{GetLangString(1543), 0}};
        for (const Sheet *sheet : m_project.sheets())
            choices.append({sheet->Caption(), sheet->number()});
        return choices;
    }
    Choices tariffs() const
    {
        constexpr int electricity = 1;
        Choices choices{{GetLangString(2302), 0}};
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
        made.least = least;
        made.greatest = greatest;
        made.step = step;
        show([](const QVariant &stored) { return int(stored.toDouble() / TwipsPerPixel); });
    }
    void setChoices(const Choices &choices)
    {
        made.editor = Editor::List;
        made.choices = choices;
    }
    void show(auto shown)
    {
        value = [name = made.key, shown](const QObject &target) -> QVariant {
            return shown(GetProp(&target, name).value_or(QVariant()));
        };
    }

    const Project &m_project;
};

/// The value that the same choice has in another list. Sheets, layers and tariffs stand in all
/// lists alike and go by their numbers: many tariffs have one name.
QVariant sameChoice(const QVariant &value, const Choices &from, const Choices &to)
{
    if (from == to)
        return value;
    const auto choice = std::ranges::find(from, value, &Choice::value);
    if (choice == from.end())
        return {};
    const auto same = std::ranges::find(to, choice->caption, &Choice::caption);
    return same == to.end() ? QVariant() : same->value;
}
} // namespace

SharedRow::SharedRow(const Targets &targets, QStringView name, const Project &project)
{
    for (QObject *target : targets) {
        const PropertyRow *const row = propertyRow(*target, name);
        if (!row) {
            m_parts.clear();
            return;
        }
        auto part = std::ranges::find(m_parts, row, &Part::row);
        if (part == m_parts.end()) {
            const RowMaker maker(*row, project);
            m_parts.append({row, maker.made, maker.value});
            part = m_parts.end() - 1;
        }
        part->targets.append(target);
        if (!row->isLocked || !row->isLocked(*target))
            part->takers.append(target);
    }
}

const SharedRow::Part &SharedRow::lead() const
{
    const auto taking =
        std::ranges::find_if(m_parts, [](const Part &p) { return !p.takers.isEmpty(); });
    return taking == m_parts.end() ? m_parts.first() : *taking;
}

std::optional<Row> SharedRow::shown() const
{
    if (m_parts.isEmpty())
        return {};
    Row row = lead().made;
    row.enabled = !lead().takers.isEmpty();
    for (const Part &part : m_parts) {
        if (part.takers.isEmpty())
            continue;
        row.least = std::max(row.least, part.made.least);
        row.greatest = std::min(row.greatest, part.made.greatest);
        row.choices.removeIf([&](const Choice &choice) {
            return !sameChoice(choice.value, lead().made.choices, part.made.choices).isValid();
        });
    }
    row.value = sharedValue();
    const bool saysNothing = row.editor == Editor::None && !row.value.isValid();
    const bool hasNoChoice = row.editor == Editor::List && row.choices.isEmpty();
    return saysNothing || hasNoChoice ? std::nullopt : std::optional(row);
}

QVariant SharedRow::sharedValue() const
{
    const bool isLocked = lead().takers.isEmpty();
    QVariant shared;
    for (const Part &part : m_parts) {
        for (const QObject *target : isLocked ? part.targets : part.takers) {
            const QVariant own =
                sameChoice(part.value(*target), part.made.choices, lead().made.choices);
            if (!own.isValid() || (shared.isValid() && own != shared))
                return {};
            shared = own;
        }
    }
    return shared;
}

Targets SharedRow::takers() const
{
    Targets takers;
    for (const Part &part : m_parts)
        takers += part.takers;
    return takers;
}

void SharedRow::give(const QVariant &shown, const Give &give) const
{
    for (const Part &part : m_parts) {
        for (QObject *taker : part.takers)
            give(*taker, *part.row, sameChoice(shown, lead().made.choices, part.made.choices));
    }
}
