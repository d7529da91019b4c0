#pragma once

#include "editor/PropertyList.h"

/// Gives all targets the value that the installer typed or chose in the row of that property, with
/// all that belongs to such a change. Each target takes or refuses it by itself; what the installer
/// must know is said once.
void editProperty(
    Project &project, const Targets &targets, const QString &name, const QVariant &shown);
