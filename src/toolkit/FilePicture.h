#pragma once

#include <QPixmap>

class QPainter;
class QWidget;

/// The picture of a file on a widget: stretched over it, or in its own size at the upper left. It
/// is read when it is painted, in the size in which that screen shows it.
class FilePicture
{
public:
    /// False when nothing changes.
    bool set(const QString &path, bool isStretched);
    void paint(QPainter &painter, const QWidget &widget);

private:
    QString m_path;
    bool m_isStretched = false;
    QSize m_size; ///< For which it was read.
    QPixmap m_picture;
};
