#pragma once

#include "editor/command/CommandKind.h"

/// A command as an installer chooses it: a kind of button and a value for each of its fields, or a
/// text. Made from these, the frames say exactly this; read, a stored command gives them back.
struct CommandFields
{
    const CommandKind *kind = nullptr; ///< Null for a text.
    CommandForm::Values values;
    QString text; ///< Frames or a script, in lines.

    /// A new command of this kind, with what is selected at first.
    static CommandFields start(const CommandKind *kind);

    /// The form that the chosen command has.
    const CommandForm &form() const;
    /// The entries to choose from, those of the command through all forms.
    ChoiceList choices(CommandForm::Field field) const;
    /// Whether another choice decides this one.
    bool isLocked(CommandForm::Field field) const;
    /// The user's choice, with what follows from it for other fields.
    void choose(CommandForm::Field field, int value);

    bool operator==(const CommandFields &) const = default;

private:
    void settle();
};

/// Why a command can't be stored: the number of the text that says so, and the field it is about.
struct Refusal
{
    int text;
    CommandForm::Field field;
};

StoredCommand compose(const CommandFields &fields);
/// What no form of this edition can show is given as a text.
CommandFields read(const StoredCommand &command);
std::optional<Refusal> refusal(const CommandFields &fields);
