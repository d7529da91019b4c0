#pragma once

#include <QIcon>

/// The drawing with this id of the icon sheet, sharp at every size; without one an empty icon.
QIcon toolIcon(const QString &id);
