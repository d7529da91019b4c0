#pragma once

#include "app/toolbar/Tool.h"

#include <QHash>
#include <QObject>

#include <functional>

class ToolbarControl;

/// What a command leaves of the selection of the active sheet.
enum class Selection { Kept, Cleared };

/// When a command can be used, and its tools are enabled.
enum class When {
    Edit, ///< While the objects can be changed.
    Design,
    OwnEdition, ///< In design, unless the project is made for another edition of the program.
    Run,
    NoRun,
    Always,
};

/// Runs the commands of the main window by the keys of their tools. A new command is a row that its
/// feature hands to add().
class Commands : public QObject
{
    Q_OBJECT

public:
    using Command = std::function<Selection(const Tool &)>;
    struct Row
    {
        QString key;
        When when;
        Command command;
    };

    using QObject::QObject;

    /// A command that needs no more of its tool.
    static Row row(const QString &key, When when, const std::function<void()> &action,
        Selection selection = Selection::Cleared);

    void add(const QList<Row> &rows);
    /// Enables the tools that do something now and disables the others: to be called after every
    /// change of the program's mode, of the commands, of the objects' lock and of the project. One
    /// that is made for another edition of the program is read only.
    void enableTools(const ToolbarControl &ab, bool isLocked, bool isReadOnly) const;

    /// Runs the tool's command as a click does. Commands may call it for other tools; a tool
    /// without a command only clears the selection.
    void ab_ToolClick(const Tool &tool);
    /// Runs a command, which must exist, without its tool.
    void run(const QString &key) const;

signals:
    void added();
    /// Its command is about to run.
    void toolClicked();
    void clearSelection();

private:
    QHash<QString, Row> commands;
};
