#pragma once

#include "app/Commands.h"

class MDIForm1;

/// The commands that bring something from outside into the open project.
QList<Commands::Row> importCommands(MDIForm1 &window);
