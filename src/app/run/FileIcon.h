#pragma once

#include <QString>

class QPixmap;

/// The icon of a program, or the picture that the file is; a null picture when there is none.
QPixmap ExtractFileIcon(const QString &path, int width, int height);
