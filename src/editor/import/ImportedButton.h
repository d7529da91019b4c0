#pragma once

#include "editor/command/StoredCommand.h"

#include <optional>

class ImportedDevice;

/// What a button sends that stands for a control of the plant. Nothing for a control that no button
/// can stand for, and for one without a sound address. Scenario-plus controls (kind 405) are two
/// buttons, 1 and 2.
std::optional<StoredCommand> importedCommand(int kind, const ImportedDevice &device, int button);
