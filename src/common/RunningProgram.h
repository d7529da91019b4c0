#pragma once

#include <QString>

/// Brings the window of a program forward that runs already. False when it doesn't run, has no
/// window, or the desktop gives no access to the windows of others.
bool ShowRunningProgram(const QString &path);
/// The same for the window of one process.
bool ShowRunningProgram(qint64 process);
