#pragma once

#include "app/toolbar/Tool.h"

#include <QHash>
#include <QObject>

#include <functional>

/// What a command leaves of the selection of the active sheet.
enum class Selection { Kept, Cleared };

/// Runs the commands of the main window by the keys of their tools. A new command is a row that its
/// feature hands to add().
class Commands : public QObject
{
    Q_OBJECT

public:
    using Command = std::function<Selection(const Tool &)>;
    using Row = std::pair<QString, Command>;

    using QObject::QObject;

    /// A command that needs no more of its tool.
    static Row row(const QString &key, const std::function<void()> &action,
        Selection selection = Selection::Cleared);

    void add(const QList<Row> &rows);
    bool has(const QString &key) const { return commands.contains(key); }

    /// Runs the tool's command as a click does. Commands may call it for other tools; a tool
    /// without a command only clears the selection.
    void ab_ToolClick(const Tool &tool);
    /// Runs a command that may have no tool.
    void run(const QString &key) const;

signals:
    void added();
    /// Its command is about to run.
    void toolClicked();
    void clearSelection();

private:
    QHash<QString, Command> commands;
};
