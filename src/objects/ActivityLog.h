#pragma once

#include <QStringList>

/// Adds a line with the time and these texts to the activity log of the day, while the switch for
/// it is on. A log that cannot be written never disturbs its caller.
void WriteActivityLog(const QStringList &texts);
