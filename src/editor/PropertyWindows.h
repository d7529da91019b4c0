#pragma once

#include "editor/PropertyList.h"

class QWidget;

/// A window for what doesn't fit into the cell of a row. What the installer confirms there is given
/// to all targets, none of which has the row locked. What he only looked at changes none that has
/// something else. False when he cancels.
using PropertyWindow = bool (*)(
    Project &project, const Targets &targets, const QString &name, QWidget *owner);

/// The window that the button of the row opens; null when there is none.
PropertyWindow propertyWindow(const PropertyRow &row);
