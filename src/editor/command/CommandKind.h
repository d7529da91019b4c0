#pragma once

#include "editor/command/CommandForm.h"

struct CommandFunction;

/// A kind of button that the command editor offers on the tab of a function: a single command, a
/// pair, a dimmer. The table of them is all that the editor knows of commands.
struct CommandKind
{
    const CommandFunction *function;
    int caption;
    /// The chosen command decides which of them holds; the list of commands goes through them all.
    QList<CommandForm> forms;
    int receiverCaption = 1378; ///< What the frame around the address says.

    /// Whether one of the forms has the field, whatever else is chosen.
    bool has(CommandForm::Field field) const;

    static const QList<CommandKind> &all();
    /// In the order of the tab; none for commands that are typed.
    static QList<const CommandKind *> of(const CommandFunction *function);
};
