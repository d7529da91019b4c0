#pragma once

#include <QStringList>

/// Sets the marks in Program for the switches among the arguments and gives the path that the
/// others name: the project to open, or an empty text.
QString readCommandLine(const QStringList &arguments);
