#pragma once

#include <QString>

// Programs outside this one, started for the user. What they are told comes from project files.

constexpr int PageNotOpen = 438; ///< Text: what the user is told when a web page can't be shown.

/// Shows a web page in the user's browser. An address without "http://" or "https://" gets the
/// first. The user is told when it is mistyped or leads anywhere else than into the web.
void OpenUrlInBrowser(const QString &address);

/// Starts a program by its path; one that runs already comes forward. The command may hold an
/// argument too, both in quotes: "path" "argument". False when it can't be started.
bool RunProgram(const QString &command, const QString &argument = {});

/// The same for a command that a project brings along, which may be a stranger's: the user sees all
/// of it and is asked, until he has accepted it once.
void RunProjectProgram(const QString &command);
/// Notes that this user wants that very command, whichever project it is in.
void AcceptProgram(const QString &command);
