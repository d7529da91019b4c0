#pragma once

#include <QLineEdit>

/// Nobody sees where in a masked password he types. So what is typed first replaces all of the old
/// one.
class PasswordField : public QLineEdit
{
public:
    explicit PasswordField(QWidget *parent = nullptr) : QLineEdit(parent) { setEchoMode(Password); }

protected:
    void focusInEvent(QFocusEvent *event) override
    {
        QLineEdit::focusInEvent(event);
        selectOld();
    }
    void mouseReleaseEvent(QMouseEvent *event) override
    {
        QLineEdit::mouseReleaseEvent(event);
        selectOld();
    }

private:
    void selectOld()
    {
        if (!isModified())
            selectAll();
    }
};
