#pragma once

#include <QClipboard>
#include <QGuiApplication>
#include <QLineEdit>
#include <QMouseEvent>

/// Nobody sees where in a masked password he types. So what comes first replaces all of the old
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
        if (event->button() == Qt::MiddleButton)
            return pasteMarked();
        QLineEdit::mouseReleaseEvent(event);
        selectOld();
    }

private:
    void selectOld()
    {
        if (!isModified())
            selectAll();
    }
    void pasteMarked()
    {
        selectOld(); // The press has put the cursor between its characters.
        const QString marked = QGuiApplication::clipboard()->text(QClipboard::Selection);
        if (!marked.isEmpty())
            insert(marked);
    }
};
