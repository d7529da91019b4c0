#pragma once

#include <QPixmap>

/// Reads a picture that somebody else may have made: of a project, a skin, or one that the user
/// chooses. Null when it is none, when it would lead on to other files, and for what isn't a file,
/// such as a pipe, which could be waited for without end. A photograph stands upright. With a size
/// it is read for a place of so many pixels: a drawing as large, any other picture no larger.
QPixmap ReadPicture(const QString &path, const QSize &size = {});

/// A picture that is larger than the room becomes smaller, in its proportions, and as sharp as the
/// screen shows it.
QPixmap FitPicture(const QPixmap &picture, const QSize &room, double pixelRatio);

/// The whole picture for a place of so many pixels. Painted there in its own size, thin lines would
/// have gaps.
QPixmap ShrinkPicture(const QPixmap &picture, const QSize &size);
