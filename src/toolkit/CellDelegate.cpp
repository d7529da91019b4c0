#include "toolkit/CellDelegate.h"

#include <QAbstractButton>
#include <QAbstractItemView>
#include <QApplication>
#include <QComboBox>
#include <QInputMethodEvent>
#include <QLineEdit>

namespace {
bool isBehindDialog(const QWidget &editor)
{
    const QWidget *const dialog = QApplication::activeModalWidget();
    return dialog && dialog != editor.window();
}

void releaseButtons(const QWidget &window)
{
    for (QAbstractButton *button : window.findChildren<QAbstractButton *>())
        button->setDown(false);
}
} // namespace

CellDelegate::CellDelegate(QObject *parent) : QStyledItemDelegate(parent)
{
    connect(qApp, &QApplication::focusChanged, this,
        [this](const QWidget *, const QWidget *now) { focusChanged(now); });
}

void CellDelegate::setEditorData(QWidget *editor, const QModelIndex &index) const
{
    if (auto *const list = qobject_cast<QComboBox *>(editor))
        list->setCurrentIndex(list->findData(index.data(Qt::EditRole)));
    else if (!isTyped(editor))
        QStyledItemDelegate::setEditorData(editor, index);
}

void CellDelegate::setModelData(
    QWidget *editor, QAbstractItemModel *model, const QModelIndex &index) const
{
    m_taken = editor;
    if (const auto *list = qobject_cast<QComboBox *>(editor)) {
        if (list->currentIndex() >= 0)
            model->setData(index, list->currentData());
    } else {
        // What was pasted may have brought the end of its line along, for which nobody asked.
        if (auto *text = qobject_cast<QLineEdit *>(editor); text && text->text().endsWith(u'\n'))
            text->setText(text->text().trimmed());
        QStyledItemDelegate::setModelData(editor, model, index);
    }
    if (std::exchange(m_taken, nullptr) != editor)
        editor->deleteLater();
}

void CellDelegate::destroyEditor(QWidget *editor, const QModelIndex &index) const
{
    // Behind a message the window isn't active, and the keyboard would go elsewhere after it.
    if (editor->window()->focusWidget() == editor)
        editor->parentWidget()->setFocus();
    // The message may be about its value. Then those who wait for the answer still need it.
    if (editor == m_taken)
        m_taken = nullptr;
    else
        QStyledItemDelegate::destroyEditor(editor, index);
}

/// Qt 6.4 opens a cell for a letter that takes several keys, such as "á", but forgets the letter.
bool CellDelegate::editorEvent(QEvent *event, QAbstractItemModel *model,
    const QStyleOptionViewItem &option, const QModelIndex &index)
{
    const bool isLetter = event->type() == QEvent::InputMethod
        && !static_cast<QInputMethodEvent *>(event)->commitString().isEmpty();
    auto *const list = qobject_cast<QAbstractItemView *>(option.styleObject);
    if (!isLetter || !list || !(list->editTriggers() & QAbstractItemView::AnyKeyPressed)
        || !(index.flags() & Qt::ItemIsEditable))
        return QStyledItemDelegate::editorEvent(event, model, option, index);
    list->edit(index);
    if (QWidget *const editor = list->indexWidget(index))
        QCoreApplication::sendEvent(editor, event);
    return true;
}

bool CellDelegate::isTyped(const QWidget *editor)
{
    const auto *const own = qobject_cast<const QLineEdit *>(editor);
    const auto *const text = own ? own : editor->findChild<const QLineEdit *>();
    return text && text->isModified();
}

bool CellDelegate::eventFilter(QObject *object, QEvent *event)
{
    auto *const editor = static_cast<QWidget *>(object);
    if (event->type() != QEvent::FocusOut)
        return QStyledItemDelegate::eventFilter(editor, event);
    if (isBehindDialog(*editor))
        return false;
    // What is half typed would count: "0," and "25" would become 25.
    if (!QApplication::activeWindow() && !qobject_cast<QComboBox *>(editor)) {
        m_left = editor;
        return false;
    }
    const QPointer<QWidget> window = editor->window();
    const bool isPressed = QApplication::mouseButtons() != Qt::NoButton;
    const bool isHandled = QStyledItemDelegate::eventFilter(editor, event);
    // A button gets the press that has ended the editing only now; its release went to a message.
    if (isPressed && QApplication::mouseButtons() == Qt::NoButton && window)
        QMetaObject::invokeMethod(
            window, [window] { releaseButtons(*window); }, Qt::QueuedConnection);
    return isHandled;
}

void CellDelegate::focusChanged(const QWidget *now)
{
    if (!now || !m_left || isBehindDialog(*m_left))
        return;
    QWidget *const editor = std::exchange(m_left, nullptr);
    // The user has come back elsewhere.
    QFocusEvent end(QEvent::FocusOut);
    if (now != editor && !editor->isAncestorOf(now))
        QStyledItemDelegate::eventFilter(editor, &end);
}
