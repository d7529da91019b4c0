#pragma once

#include "editor/command/CommandForm.h"

struct CommandFunction;

/// A kind of button that the command editor offers on the tab of a function: a single command, a
/// pair, a dimmer. The table of them is all that the editor knows of commands.
struct CommandKind
{
    QLatin1StringView function; ///< The key of a CommandFunction.
    int caption;
    /// The chosen command decides which of them holds; the list of commands goes through them all.
    QList<CommandForm> forms;

    static const QList<CommandKind> &all();
    /// In the order in which the tab shows them; none for commands that are typed, and for what
    /// this edition hasn't got.
    static QList<const CommandKind *> of(const CommandFunction &function);
};
