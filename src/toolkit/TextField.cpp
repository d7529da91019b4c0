#include "toolkit/TextField.h"

#include <QApplication>
#include <QDragLeaveEvent>
#include <QMimeData>

/// Qt's looks at the first format, also where an empty clipboard has none, which ends the program.
void TextField::insertFromMimeData(const QMimeData *source)
{
    if (source->hasText())
        QPlainTextEdit::insertFromMimeData(source);
}

/// A drag of text swallows the release. The field would scroll on behind the mouse, and begin the
/// same drag anew for ever.
void TextField::mouseMoveEvent(QMouseEvent *event)
{
    QPlainTextEdit::mouseMoveEvent(event);
    if (QApplication::mouseButtons() != Qt::NoButton)
        return;
    QDragLeaveEvent end; // Ends the scrolling.
    dragLeaveEvent(&end);
}
