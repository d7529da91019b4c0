#include "toolkit/PropertyGrid.h"

#include "toolkit/KeyboardReturn.h"
#include "toolkit/PropertyDelegate.h"
#include "toolkit/Units.h"

#include <QClipboard>
#include <QColorDialog>
#include <QFontDialog>
#include <QGuiApplication>
#include <QHeaderView>
#include <QKeyEvent>
#include <QScrollBar>

using Editor = PropertyModel::Editor;

namespace {
/// The font as the user has changed it, or nothing. The dialog knows whole sizes and the fonts of
/// this computer alone: whatever he leaves there stays as it was. The font's mask tells what he has
/// changed. Objects with several fonts get the one that the dialog shows if he leaves all of it.
std::optional<QFont> changeFont(const QVariant &value, QWidget *owner, const QString &title)
{
    const auto font = value.value<QFont>();
    QFont seen = font;
    const QFontInfo shown(font);
    seen.setFamily(shown.family());
    seen.setStyleName(shown.styleName()); // Qt 6.4 would take "Oblique" for "Book".
    QFontDialog dialog(seen, owner);
    dialog.setWindowTitle(title);
    const QFont before = dialog.currentFont();
    if (dialog.exec() != QDialog::Accepted)
        return {};
    const QFont after = dialog.selectedFont();
    const bool isWhole = !value.isValid() && after == before;
    QFont changed;
    const auto take = [&](auto get, auto set) {
        if (isWhole || (after.*get)() != (before.*get)())
            (changed.*set)((after.*get)());
    };
    take(&QFont::family, &QFont::setFamily);
    take(&QFont::pointSizeF, &QFont::setPointSizeF);
    take(&QFont::bold, &QFont::setBold); // No other weight would come back from the file.
    take(&QFont::style, &QFont::setStyle);
    take(&QFont::underline, &QFont::setUnderline);
    take(&QFont::strikeOut, &QFont::setStrikeOut);
    return changed.resolve(font);
}
} // namespace

PropertyGrid::PropertyGrid(QWidget *parent) : QTreeView(parent)
{
    setModel(&m_model);
    auto *const delegate = new PropertyDelegate(m_model, this);
    setItemDelegate(delegate);
    setHeaderHidden(true);
    setUniformRowHeights(true);
    setIndentation(14);
    setAllColumnsShowFocus(true);
    setEditTriggers(EditKeyPressed | AnyKeyPressed);
    setTabKeyNavigation(true);
    header()->setSectionResizeMode(QHeaderView::Fixed);
    header()->setStretchLastSection(true);

    connect(&m_model, &PropertyModel::edited, this, &PropertyGrid::edited);
    connect(delegate, &CellDelegate::refused, this, &PropertyGrid::refused);
    connect(&m_model, &PropertyModel::modelReset, this, &PropertyGrid::openCategories);
    connect(delegate, &PropertyDelegate::buttonPressed, this, &PropertyGrid::openWindow,
        Qt::QueuedConnection);
    connect(this, &QTreeView::clicked, this, &PropertyGrid::startEditing);
    connect(this, &QTreeView::collapsed, this,
        [this](const QModelIndex &category) { m_closed.insert(category.data().toString()); });
    connect(this, &QTreeView::expanded, this,
        [this](const QModelIndex &category) { m_closed.remove(category.data().toString()); });
}

void PropertyGrid::setRows(const QList<PropertyModel::Category> &categories)
{
    const PropertyModel::Row *const current = currentRow();
    const QString key = current ? current->key : QString();
    const int place = verticalScrollBar()->value();
    m_model.setRows(categories);
    if (!key.isEmpty() && (!currentRow() || currentRow()->key != key))
        setCurrentIndex(m_model.indexOf(key));
    verticalScrollBar()->setValue(place);
}

void PropertyGrid::openCategories()
{
    for (int i = 0; i < m_model.rowCount(); ++i) {
        setFirstColumnSpanned(i, {}, true);
        setExpanded(m_model.index(i, 0), !m_closed.contains(m_model.index(i, 0).data().toString()));
    }
}

void PropertyGrid::setReadOnly(bool readOnly)
{
    finishEditing();
    m_model.setReadOnly(readOnly);
    viewport()->update();
}

void PropertyGrid::setCurrentValue(const QVariant &value)
{
    m_model.setData(currentIndex().siblingAtColumn(1), value);
}

void PropertyGrid::copyValue() const
{
    if (currentRow())
        QGuiApplication::clipboard()->setText(currentIndex().siblingAtColumn(1).data().toString());
}

QWidget *PropertyGrid::editor() const
{
    return currentRow() ? indexWidget(currentIndex().siblingAtColumn(1)) : nullptr;
}

void PropertyGrid::finishEditing()
{
    if (QWidget *const open = editor()) {
        commitData(open);
        if (open == editor()) // Else it was closed behind a message.
            closeEditor(open, QAbstractItemDelegate::NoHint);
    }
}

void PropertyGrid::currentChanged(const QModelIndex &current, const QModelIndex &previous)
{
    QTreeView::currentChanged(current, previous);
    emit currentRowChanged();
}

void PropertyGrid::hideEvent(QHideEvent *event)
{
    if (!event->spontaneous()) // Else the window was only minimised.
        finishEditing();
    QTreeView::hideEvent(event);
}

/// A cell that opens for a word gets the keyboard only with the whole word. Qt 6.4 would forget
/// what is there of it.
void PropertyGrid::mousePressEvent(QMouseEvent *event)
{
    if (QWidget *const open = editor())
        open->setFocus();
    QTreeView::mousePressEvent(event);
    // What is typed at a row that can't be changed must not go to the one before.
    if (!(indexAt(event->position().toPoint()).flags() & Qt::ItemIsEnabled))
        setCurrentIndex({});
}

QModelIndex PropertyGrid::moveCursor(CursorAction action, Qt::KeyboardModifiers keys)
{
    if (action != MoveNext && action != MovePrevious)
        return QTreeView::moveCursor(action, keys);
    const QModelIndex current = currentIndex().siblingAtColumn(1);
    QModelIndexList cells;
    for (QModelIndex cell = m_model.index(0, 1); cell.isValid(); cell = indexBelow(cell)) {
        if (cell == current || isEditedInPlace(cell))
            cells.append(cell);
    }
    return CellDelegate::next(cells, current, action == MovePrevious);
}

void PropertyGrid::resizeEvent(QResizeEvent *event)
{
    header()->resizeSection(0, viewport()->width() * 11 / 20);
    QTreeView::resizeEvent(event);
}

bool PropertyGrid::isEditedInPlace(const QModelIndex &index) const
{
    const PropertyModel::Row *const row = m_model.row(index);
    return row && m_model.flags(index) & Qt::ItemIsEditable && !row->hasWindow();
}

void PropertyGrid::startEditing(const QModelIndex &index)
{
    // A row with a button only becomes the current one: its window opens by the button.
    if (!isEditedInPlace(index))
        return;
    QTreeView::edit(index.siblingAtColumn(1), AllEditTriggers, nullptr);
    CellDelegate::openedByUser(editor());
}

bool PropertyGrid::edit(const QModelIndex &index, EditTrigger trigger, QEvent *event)
{
    const bool isKey = trigger == EditKeyPressed || trigger == AnyKeyPressed;
    if (!m_model.row(index) || !(isKey || trigger == AllEditTriggers))
        return QTreeView::edit(index, trigger, event);
    if (isKey && m_model.row(index)->hasWindow()) {
        if (m_model.flags(index) & Qt::ItemIsEditable)
            openWindow(index);
        return true;
    }
    // Whichever half of the row is current, its value is edited.
    const QModelIndex cell = index.siblingAtColumn(1);
    if (isKey) // Else a letter that is still being composed wouldn't find its field.
        setCurrentIndex(cell);
    return QTreeView::edit(cell, trigger, event);
}

void PropertyGrid::openWindow(const QModelIndex &index)
{
    const PropertyModel::Row *const row = m_model.row(index);
    if (!row)
        return;
    const QPersistentModelIndex cell = index.siblingAtColumn(1);
    // What is needed of the row is copied: it may be gone before the user has answered.
    if (row->editor == Editor::Button) {
        emit buttonPressed(QString(row->key));
    } else if (row->editor == Editor::Colour) {
        const bool isEmpty = !row->value.isValid();
        const QColor old = toColour(row->value.toInt());
        const QColor chosen = QColorDialog::getColor(old, this, row->caption);
        // A system colour is kept unless another one was chosen.
        if (chosen.isValid() && (isEmpty || chosen != old))
            m_model.setData(cell, fromColour(chosen));
    } else if (row->editor == Editor::Font) {
        if (const auto font = changeFont(QVariant(row->value), this, row->caption))
            m_model.setData(cell, *font);
    }
    returnKeyboard(*window());
}

/// Qt opens no cell for Enter, nor for what is pasted. Where Enter opens no window it is left to
/// the dialog around the grid.
void PropertyGrid::keyPressEvent(QKeyEvent *event)
{
    if (event->matches(QKeySequence::Copy))
        return copyValue();
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    const bool isWindow = currentRow() && currentRow()->hasWindow();
    const bool opens = isWindow ? isEnter : event->matches(QKeySequence::Paste);
    if (!opens || !edit(currentIndex(), AnyKeyPressed, event))
        QTreeView::keyPressEvent(event);
}

/// While the grid has the focus, the keys that change something are for it and not for the objects
/// whose properties it shows.
bool PropertyGrid::event(QEvent *event)
{
    if (event->type() == QEvent::ShortcutOverride) {
        const auto *key = static_cast<QKeyEvent *>(event);
        for (const auto standard : {QKeySequence::Delete, QKeySequence::Cut, QKeySequence::Paste}) {
            if (key->matches(standard)) {
                event->accept();
                return true;
            }
        }
    }
    return QTreeView::event(event);
}
