#pragma once

#include <QStringList>

// Programs outside this one, each known by the command for which it runs: the path of a program,
// perhaps with an argument, both in quotes: "path" "argument". A script leaves its work to other
// programs, which stand for it.

QString ProgramIn(const QString &command);
/// Tells commands apart where not every text can stand.
QString CommandKey(const QString &command);

/// Starts a program that goes on when this one ends. Gives its process, 0 when it can't be started.
qint64 StartCommand(const QString &command, const QStringList &arguments);

/// Whether it runs already, whoever started it. What was started from here is also known in the
/// next run of this program.
bool IsProgramRunning(const QString &command);
/// Whether that very process still does what it was started for.
bool IsProgramRunning(qint64 process, const QString &command);

/// Brings the window of a program forward that runs already. False when it doesn't run, has no
/// window, or the desktop gives no access to the windows of others.
bool ShowRunningProgram(const QString &command);
/// The same for the window of one process.
bool ShowRunningProgram(qint64 process);
