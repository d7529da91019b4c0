#pragma once

#include "app/Commands.h"

class SheetDesign;
class ToolbarControl;

/// The tools that choose what the next press on a sheet inserts.
QList<Commands::Row> insertionCommands(ToolbarControl &ab, SheetDesign &design);
