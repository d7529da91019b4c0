#include "app/Commands.h"

Commands::Row Commands::row(
    const QString &key, const std::function<void()> &action, Selection selection)
{
    return {key, [action, selection](const Tool &) {
                action();
                return selection;
            }};
}

void Commands::add(const QList<Row> &rows)
{
    for (const auto &[key, command] : rows) {
        Q_ASSERT(!has(key));
        commands.insert(key, command);
    }
    emit added();
}

void Commands::ab_ToolClick(const Tool &tool)
{
    emit toolClicked();
    const Command command = commands.value(tool.key());
    const Selection selection = command ? command(tool) : Selection::Cleared;
    if (selection != Selection::Kept)
        emit clearSelection();
}

void Commands::run(const QString &key) const
{
    if (const Command command = commands.value(key))
        command({});
}
