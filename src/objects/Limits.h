#pragma once

#include <QString>

struct ObjectKind;

/// How many sheets a project may have, and how many objects of a kind a sheet. The customization
/// file of an installation changes them by key.
namespace Limits {
int sheets();
int objects(const ObjectKind &kind);
/// Gateways whose cameras can be watched.
int cameraConsoles();

void set(const QString &key, int value);
/// Back to the limits of a complete or a reduced installation.
void reset(bool reduced = false);
} // namespace Limits
