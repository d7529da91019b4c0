#pragma once

#include <QPoint>
#include <QString>

class QWidget;

/// Plays clips, each in a window of its own.
namespace Player {
/// Opens a window at that place of the screen and plays; without such a file nothing happens. The
/// window ends with its owner, else when the user closes it.
void Play(const QString &FileIn, const QPoint &place, QWidget *owner);
} // namespace Player
