#pragma once

#include "app/Commands.h"

class ToolbarControl;

/// Buttons with a popup whose own click repeats the entry chosen last. They show its picture.
namespace RepeatButtons {
QList<Commands::Row> commands(ToolbarControl &ab, Commands &commands);

void showFirstEntries(ToolbarControl &ab);
/// To be told of every click: an entry of one of the popups becomes its button's choice.
void remember(ToolbarControl &ab, const Tool &clicked);
}
