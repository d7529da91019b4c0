#pragma once

#include <QString>

class QWidget;

// Windows keep their places for each project. The section is the window's name, for windows with
// copies followed by "_" and the number of the slot.

/// Puts the window where it was last, moved back onto the screen where it would reach beyond.
void ReadWindowPos(QWidget *window, const QString &section);
void SaveWindowPos(const QWidget *window, const QString &section);
