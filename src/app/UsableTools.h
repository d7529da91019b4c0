#pragma once

class Commands;
class ToolbarControl;

/// Enables the tools that do something now and disables the others: to be called after every change
/// of the program's mode, of the commands, of the objects' lock and of the project. One that is
/// made for another edition of the program is read only.
void enableTools(
    const ToolbarControl &ab, const Commands &commands, bool isLocked, bool isReadOnly);
