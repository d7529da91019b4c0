#pragma once

#include <QProcessEnvironment>

/// Sets a variable of the environment for this program alone. Only before it has threads, since any
/// of them may be reading the environment.
void SetOwnVariable(const char *name, const char *value);
/// The environment that this program was started in, for those that it starts itself.
QProcessEnvironment EnvironmentOfOthers();
