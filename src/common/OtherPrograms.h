#pragma once

#include <QString>

// Programs outside this one, started for the user. What they are told comes from project files.

/// Shows a web page in the user's browser. An address without "http://" or "https://" gets the
/// first; one that leads anywhere else than into the web opens nothing.
void OpenUrlInBrowser(const QString &address);

/// Starts a program by its path; one that runs already comes forward. The command may hold an
/// argument too, both in quotes: "path" "argument". False when it can't be started.
bool RunProgram(const QString &command, const QString &argument = {});
