#include "toolkit/CellDelegate.h"

#include <QApplication>
#include <QEvent>
#include <QLineEdit>

void CellDelegate::setEditorData(QWidget *editor, const QModelIndex &index) const
{
    if (!isTyped(editor))
        QStyledItemDelegate::setEditorData(editor, index);
}

bool CellDelegate::isTyped(const QWidget *editor)
{
    const auto *const own = qobject_cast<const QLineEdit *>(editor);
    const auto *const text = own ? own : editor->findChild<const QLineEdit *>();
    return text && text->isModified();
}

bool CellDelegate::eventFilter(QObject *editor, QEvent *event)
{
    const QWidget *const dialog = QApplication::activeModalWidget();
    const bool isBehindDialog = dialog && dialog != static_cast<QWidget *>(editor)->window();
    if (event->type() == QEvent::FocusOut && isBehindDialog)
        return false;
    return QStyledItemDelegate::eventFilter(editor, event);
}
