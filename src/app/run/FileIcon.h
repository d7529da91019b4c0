#pragma once

#include <QImage>

/// The icon of a program, or the picture that a file is.
struct FileIcon
{
    /// Looks for it. The file may lie on a network share: this is work for a thread beside the main
    /// one.
    static FileIcon find(const QString &path, QSize size);

    /// Null when there is none.
    QPixmap pixmap() const;

    QSize size;
    bool isOfFile = false; ///< There is such a file.
    QImage picture;
    QString name; ///< In the desktop's theme, or a path.
};
