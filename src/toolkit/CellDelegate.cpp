#include "toolkit/CellDelegate.h"

#include "toolkit/ChoiceBox.h"
#include "toolkit/HeldPress.h"
#include "toolkit/KeyboardReturn.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QInputMethodEvent>
#include <QLineEdit>
#include <QMetaProperty>

namespace {
bool isBehindDialog(const QWidget &editor)
{
    const QWidget *const dialog = QApplication::activeModalWidget();
    return dialog && dialog != editor.window();
}

QLineEdit *textOf(QWidget *editor)
{
    auto *const own = qobject_cast<QLineEdit *>(editor);
    return own ? own : editor->findChild<QLineEdit *>();
}
} // namespace

CellDelegate::CellDelegate(QObject *parent) : QStyledItemDelegate(parent)
{
    connect(qApp, &QApplication::focusChanged, this,
        [this](const QWidget *, const QWidget *now) { focusChanged(now); });
}

ChoiceBox *CellDelegate::makeList(QWidget *parent) const
{
    auto *const list = new ChoiceBox(parent);
    list->setFrame(false);
    connect(list, &ChoiceBox::picked, this, &CellDelegate::confirm);
    return list;
}

void CellDelegate::openedByUser(QWidget *editor)
{
    m_clicked = editor ? textOf(editor) : nullptr;
    if (auto *const list = qobject_cast<ChoiceBox *>(editor))
        list->showPopup();
}

QModelIndex CellDelegate::next(QModelIndexList cells, const QModelIndex &current, bool isBack)
{
    if (isBack)
        std::ranges::reverse(cells);
    // From the one behind the current to the current itself.
    std::ranges::rotate(cells, cells.begin() + (cells.indexOf(current) + 1));
    const auto next = std::ranges::find_if(
        cells, [](const QModelIndex &cell) { return cell.flags() & Qt::ItemIsEditable; });
    return next == cells.end() ? QModelIndex() : *next;
}

void CellDelegate::setEditorData(QWidget *editor, const QModelIndex &index) const
{
    // Else a screen reader would say the value alone.
    editor->setAccessibleName(index.siblingAtColumn(0).data().toString());
    editor->setAutoFillBackground(true); // Else the arrows of a number lie on the mark of the cell.
    const QLineEdit *const text = textOf(editor);
    if (!text || !text->isModified())
        editor->metaObject()->userProperty().write(editor, index.data(Qt::EditRole));
}

void CellDelegate::setModelData(
    QWidget *editor, QAbstractItemModel *model, const QModelIndex &index) const
{
    m_isRefused = false;
    QVariant value = editor->metaObject()->userProperty().read(editor);
    // What was pasted may have brought the end of its line along, for which nobody asked.
    if (value.toString().endsWith(u'\n'))
        value = value.toString().trimmed();
    // An empty cell gets no empty text, neither by being looked at nor by typing and deleting.
    const QVariant former = index.data(Qt::EditRole);
    const QLineEdit *const text = textOf(editor);
    const bool isSame = value.isValid() && former.isValid() ? value.toString() == former.toString()
                                                            : !text || text->text().isEmpty();
    if (isSame)
        return;
    const HeldPress press;
    m_taken = editor;
    if (!value.isValid() || !model->setData(index, value)) {
        if (!isHalfTyped)
            emit refused();
        refuse();
    }
    if (m_isRefused)
        press.drop();
    else
        press.finish();
    if (std::exchange(m_taken, nullptr) != editor) // It was closed behind a message.
        editor->deleteLater();
    else if (m_isRefused && !isHalfTyped)
        goOn(*editor, index);
}

void CellDelegate::goOn(QWidget &editor, const QModelIndex &index) const
{
    QLineEdit &text = *textOf(&editor);
    text.setModified(false);
    m_clicked = nullptr;
    setEditorData(&editor, index);
    // After the click or key that led elsewhere, and once the rows are made anew.
    const auto mark = [&editor, &text] {
        if (!editor.isVisible())
            return;
        editor.setFocus();
        text.selectAll();
        if (!isBehindDialog(editor))
            returnKeyboard(*editor.window());
    };
    QMetaObject::invokeMethod(&editor, mark, Qt::QueuedConnection);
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
    m_isOpening = event->type() == QEvent::KeyPress || event->type() == QEvent::MouseButtonDblClick;
    const bool isLetter = event->type() == QEvent::InputMethod
        && !static_cast<QInputMethodEvent *>(event)->commitString().isEmpty();
    auto *const list = qobject_cast<QAbstractItemView *>(option.styleObject);
    // An open cell has its word already; some input methods send it once more to the list.
    if (!isLetter || !list || list->indexWidget(index)
        || !(list->editTriggers() & QAbstractItemView::AnyKeyPressed)
        || !(index.flags() & Qt::ItemIsEditable))
        return QStyledItemDelegate::editorEvent(event, model, option, index);
    list->edit(index);
    if (QWidget *const editor = list->indexWidget(index))
        QCoreApplication::sendEvent(editor, event);
    return true;
}

bool CellDelegate::eventFilter(QObject *object, QEvent *event)
{
    auto *const editor = static_cast<QWidget *>(object);
    if (event->type() == QEvent::Show && textOf(editor)) {
        textOf(editor)->installEventFilter(this); // In a number it gets the clicks itself.
        if (std::exchange(m_isOpening, false))
            m_clicked = textOf(editor);
    }
    if (event->type() == QEvent::MouseButtonRelease)
        markAtFirstClick(qobject_cast<QLineEdit *>(editor));
    if (event->type() == QEvent::InputMethod)
        return compose(*editor, *static_cast<QInputMethodEvent *>(event));
    if (event->type() == QEvent::FocusOut) {
        leave(*editor);
        return false;
    }
    if (event->type() == QEvent::ShortcutOverride
        && static_cast<QKeyEvent *>(event)->matches(QKeySequence::Copy)) {
        const QLineEdit *const text = textOf(editor);
        event->ignore();
        return text && !text->hasSelectedText(); // There is nothing to copy here.
    }
    switch (event->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(event)->key() : 0) {
    case Qt::Key_Return:
    case Qt::Key_Enter:
        confirm(*editor);
        return true;
    case Qt::Key_Tab:
        end(*editor, EditNextItem);
        return true;
    case Qt::Key_Backtab:
        end(*editor, EditPreviousItem);
        return true;
    case Qt::Key_Up:
    case Qt::Key_Down:
    case Qt::Key_PageUp:
    case Qt::Key_PageDown:
        if (!qobject_cast<QLineEdit *>(editor))
            return false;
        // A text leaves them to the list of cells, which would close it in any case.
        emit commitData(editor);
        return m_isRefused;
    default:
        return QStyledItemDelegate::eventFilter(editor, event);
    }
}

void CellDelegate::confirm(QWidget &editor)
{
    end(editor, SubmitModelCache);
}

/// At once: for Enter Qt would let the field take the next quick key before it is closed.
void CellDelegate::end(QWidget &editor, EndEditHint next)
{
    emit commitData(&editor);
    if (!m_isRefused && !editor.isHidden()) // Else it was closed behind a message.
        emit closeEditor(&editor, next);
}

void CellDelegate::markAtFirstClick(QLineEdit *text)
{
    if (!text || text == m_clicked)
        return;
    m_clicked = text;
    // After the click. It may have marked a part itself, or pasted what is marked elsewhere.
    const auto mark = [text] {
        if (!text->isModified() && !text->hasSelectedText())
            text->selectAll();
    };
    QMetaObject::invokeMethod(text, mark, Qt::QueuedConnection);
}

/// The first letter of a word deletes what is marked. If the word is given up, that comes back.
bool CellDelegate::compose(QWidget &editor, QInputMethodEvent &word)
{
    QLineEdit *const text = textOf(&editor);
    const bool isBegun = !word.preeditString().isEmpty();
    if (!text || isBegun || !word.commitString().isEmpty()) {
        m_isReplacing = isBegun && (m_isReplacing || (text && text->hasSelectedText()));
        return false;
    }
    if (!std::exchange(m_isReplacing, false))
        return false;
    QCoreApplication::sendEvent(&editor, &word);
    text->undo();
    return true;
}

void CellDelegate::leave(QWidget &editor)
{
    const QWidget *const now = QApplication::focusWidget();
    if (isBehindDialog(editor) || now == &editor || editor.isAncestorOf(now))
        return;
    // What is half typed would count: "0," and "25" would become 25.
    if (!QApplication::activeWindow())
        m_left = &editor;
    else
        end(editor, NoHint);
}

void CellDelegate::focusChanged(const QWidget *now)
{
    if (!now || !m_left || isBehindDialog(*m_left))
        return;
    QWidget *const editor = std::exchange(m_left, nullptr);
    if (!editor->isHidden()) // Else it was closed meanwhile.
        leave(*editor);
}
