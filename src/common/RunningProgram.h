#pragma once

#include <QStringList>

// Programs outside this one, each known by the command for which it runs: the path of a program,
// perhaps with an argument, both in quotes: "path" "argument". A script leaves its work to other
// programs, which stand for it.

QString ProgramIn(const QString &command);
/// Tells commands apart where not every text can stand.
QString CommandKey(const QString &command);

/// A command, and what was started for it from here.
struct StartedProgram
{
    QString command;
    qint64 process = 0;   ///< 0 when nothing is, or it can't be; -1 while that isn't known yet.
    double beginning = 0; ///< Of the process, since its number may be another's later.
    qint64 time = 0;
};
/// Starts a program that goes on when this one ends.
StartedProgram StartCommand(const QString &command, const QStringList &arguments);

/// Whether it runs already, whoever started it. What was started from here is also known in the
/// next run of this program.
bool IsProgramRunning(const QString &command);
/// Whether that very process still runs.
bool IsProgramRunning(const StartedProgram &program);
/// Whether it runs, itself or by what it has started, but only since a moment: until it has opened
/// a window, users click twice or again.
bool IsProgramStarting(const StartedProgram &program);

/// Brings the window of a program forward that runs already. False when it doesn't run, has no
/// window, or the desktop gives no access to the windows of others.
bool ShowRunningProgram(const StartedProgram &program);
/// The same for the window of one process.
bool ShowRunningProgram(qint64 process);
