#pragma once

/// Finds where an outside program is installed, which the software information names as function
/// 0 or 1: the newest of the registry, else the one of the program's settings.
void LocateFunctionProgram(int entry);
