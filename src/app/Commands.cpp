#include "app/Commands.h"

#include "app/toolbar/ToolbarControl.h"
#include "common/Program.h"

namespace {
bool holds(When when, bool isLocked, bool isReadOnly)
{
    const ProgramMode &mode = Program::mode();
    switch (when) {
    case When::Edit:
        return mode.isDesign() && !isLocked;
    case When::Design:
        return mode.isDesign();
    case When::OwnEdition:
        return mode.isDesign() && !isReadOnly;
    case When::Run:
        return mode.isRun();
    case When::NoRun:
        return !mode.isRun();
    case When::Always:
        break;
    }
    return true;
}
} // namespace

Commands::Row Commands::row(
    const QString &key, When when, const std::function<void()> &action, Selection selection)
{
    return {key, when, [action, selection](const Tool &) {
                action();
                return selection;
            }};
}

void Commands::add(const QList<Row> &rows)
{
    for (const Row &row : rows) {
        Q_ASSERT(!commands.contains(row.key));
        commands.insert(row.key, row);
    }
    emit added();
}

void Commands::enableTools(const ToolbarControl &ab, bool isLocked, bool isReadOnly) const
{
    for (const Band &band : ab.allBands()) {
        for (const Tool &tool : band.tools()) {
            const auto row = commands.constFind(tool.key());
            tool.setEnabled(
                row == commands.cend() ? tool.hasPopup() : holds(row->when, isLocked, isReadOnly));
        }
    }
}

void Commands::ab_ToolClick(const Tool &tool)
{
    emit toolClicked();
    const Command command = commands.value(tool.key()).command;
    const Selection selection = command ? command(tool) : Selection::Cleared;
    if (selection != Selection::Kept)
        emit clearSelection();
}

void Commands::run(const QString &key) const
{
    const Command command = commands.value(key).command;
    Q_ASSERT(command);
    command({});
}
