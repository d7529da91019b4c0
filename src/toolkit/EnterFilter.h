#pragma once

#include <QCheckBox>
#include <QComboBox>
#include <QGroupBox>
#include <QKeyEvent>
#include <QRadioButton>

/// Lets Enter confirm a dialog from each of its fields, as it does on most desktops. On those with
/// GTK Qt presses with it what has the keyboard, and a group keeps it from the dialog. Buttons are
/// still pressed.
class EnterFilter : public QObject
{
public:
    using QObject::QObject;

    bool eventFilter(QObject *watched, QEvent *event) override
    {
        if (event->type() != QEvent::KeyPress)
            return false;
        const int key = static_cast<const QKeyEvent *>(event)->key();
        const auto *const list = qobject_cast<const QComboBox *>(watched);
        const bool isForDialog = (key == Qt::Key_Return || key == Qt::Key_Enter)
            && (qobject_cast<const QGroupBox *>(watched) || qobject_cast<const QCheckBox *>(watched)
                || qobject_cast<const QRadioButton *>(watched) || (list && !list->isEditable()));
        if (isForDialog)
            event->ignore();
        return isForDialog;
    }
};
