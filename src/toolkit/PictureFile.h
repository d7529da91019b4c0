#pragma once

#include <QPixmap>

/// Reads a picture that somebody else may have made: of a project, a skin, or one that the user
/// chooses. Null when it is none, when it would lead on to other files, and for what isn't a file,
/// such as a pipe, which could be waited for without end.
QPixmap ReadPicture(const QString &path);
