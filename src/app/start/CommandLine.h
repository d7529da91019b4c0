#pragma once

#include <QStringList>

/// Sets the marks in Program for the switches among the arguments and gives the path that the
/// others name: the project to open, or an empty text.
QString readCommandLine(const QStringList &arguments);

/// Names a project in a saved session. Of other letters Qt 6.4 cuts off the end, Xfce cuts names at
/// commas, and MATE starts nothing that has an apostrophe.
QString toSessionArgument(const QString &project);
QString fromSessionArgument(const QString &argument);
