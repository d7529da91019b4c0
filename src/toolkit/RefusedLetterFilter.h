#pragma once

#include <QApplication>
#include <QEvent>
#include <QLineEdit>

/// Lets every field beep for what it doesn't take, be it a wrong letter or one too many. Who types
/// from paper looks elsewhere.
class RefusedLetterFilter : public QObject
{
public:
    using QObject::QObject;

    bool eventFilter(QObject *watched, QEvent *event) override
    {
        if (event->type() == QEvent::Polish) { // Once for each.
            if (auto *const field = qobject_cast<QLineEdit *>(watched))
                connect(field, &QLineEdit::inputRejected, &QApplication::beep);
        }
        return false;
    }
};
