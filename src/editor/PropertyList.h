#pragma once

#include "objects/PropertyRow.h"
#include "toolkit/PropertyModel.h"

class Project;

/// What the property windows show and change: objects of a sheet, or the sheet itself.
using Targets = QList<QObject *>;

/// The row of the object for that property, or null.
const PropertyRow *propertyRow(const QObject &target, QStringView name);

/// All that the targets have in common, ready for the grid: a function of the objects and their
/// project, to be called again after each change. The keys are the names of the properties.
QList<PropertyModel::Category> propertyList(const Targets &targets, const Project &project);
