#pragma once

#include "editor/PropertyList.h"

/// Gives the targets the value that the installer typed or chose in their row of that property,
/// with all that belongs to such a change. Each takes it by its own row and keeps what is locked
/// there; what the installer must know is said once. False if one of them refuses it.
bool editProperty(
    Project &project, const Targets &targets, const QString &name, const QVariant &shown);
