#pragma once

#include "project/validation/ValidationIssue.h"

#include <QList>

#include <functional>

class Project;
class Sorgente;

/// Hears what is being checked and how far the check is.
using ValidationProgress = std::function<void(const QString &action, int done, int count)>;

/// Goes through all devices of the project and tells what contradicts itself in them, in the order
/// in which it was found. The project stays as it is; its devices are marked as masters and clones,
/// and its air conditioners take their models from the library.
QList<ValidationIssue> ValidateConfiguration(
    const Project &project, const ValidationProgress &progress = {});

/// Compares a sound source that was just edited with the others of its system.
QList<ValidationIssue> ValidateEditedSource(const Project &project, const Sorgente &source);
