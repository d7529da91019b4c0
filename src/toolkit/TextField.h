#pragma once

#include <QPlainTextEdit>

/// A field of several lines, without what Qt 6.4 does wrong there.
class TextField : public QPlainTextEdit
{
    Q_OBJECT

public:
    using QPlainTextEdit::QPlainTextEdit;

protected:
    void insertFromMimeData(const QMimeData *source) override;
    void mouseMoveEvent(QMouseEvent *event) override;
};
