#pragma once

#include "editor/command/CommandForm.h"

// Whom a command is for: the lists to choose from, and the addresses in its frames.

namespace Receivers {

/// Codes of the field Whom for receivers that aren't chosen by a number alone.
enum { General = 0, Room = 1, Group = 2, Point = 3 };
/// Codes of the field Level.
enum { PrivateVideoRiser = 0, PublicRiser = 2, PrivateRiser = 3, LocalBus = 4 };

/// For the fields Whom, Number, Level and Interface.
ChoiceList choices(
    CommandForm::Receiver receiver, CommandForm::Field field, const CommandForm::Values &values);

QString where(CommandForm::Receiver receiver, const CommandForm::Values &values);
/// False for a text that is no such address.
bool readWhere(CommandForm::Receiver receiver, const QString &text, CommandForm::Values &values);

} // namespace Receivers
