#include "sheets/SheetTree.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "toolkit/CellDelegate.h"

#include <QApplication>
#include <QDropEvent>
#include <QKeyEvent>
#include <QMenu>
#include <QSignalBlocker>
#include <QStyle>

using namespace Qt::StringLiterals;

namespace {
constexpr int MayDelete = 195; // A text for the user.
}

SheetTree::SheetTree(QWidget *parent) : TakeOverTree(parent), mnuFogli(new QMenu(this))
{
    setHeaderHidden(true);
    setRootIsDecorated(false);
    setItemsExpandable(false);
    setEditTriggers(NoEditTriggers);
    setItemDelegate(new CellDelegate(this));
    setDragDropMode(DragDrop);
    setDropIndicatorShown(false); // A sheet takes the place of another, not one between two.

    addCommand("mnuUP", 1223, u"Alt+Up"_s, Move, [this] { moveCurrent(-1); });
    addCommand("mnuDown", 1224, u"Alt+Down"_s, Move, [this] { moveCurrent(1); });
    mnuFogli->addSeparator();
    addCommand("mnuAddF", 1225, Qt::Key_Insert, Add, [this] { emit addWanted(); });
    addCommand("mnuDelF", 1226, Qt::Key_Delete, Delete, [this] { emit deleteWanted(current()); });
    addCommand("mnuRenameF", 1227, Qt::Key_F2, Rename, [this] {
        editItem(currentItem());
        CellDelegate::openedByUser(indexWidget(currentIndex()));
    });

    connect(this, &QTreeWidget::currentItemChanged, this,
        [this](const QTreeWidgetItem *node) { emit chosen(positionOf(node)); });
    connect(this, &QTreeWidget::itemActivated, this,
        [this](const QTreeWidgetItem *node) { emit activated(positionOf(node)); });
    connect(this, &QTreeWidget::itemChanged, this,
        [this](const QTreeWidgetItem *node) { emit renamed(positionOf(node), node->text(0)); });
    connect(this, &TakeOverTree::itemDropped, this, &SheetTree::take);
    connect(this, &TakeOverTree::itemReturned, this,
        [this](QTreeWidgetItem *node) { setCurrentItem(node); });
}

void SheetTree::addCommand(const char *name, int text, const QKeySequence &shortcut,
    Command command, const std::function<void()> &run)
{
    QAction *action = mnuFogli->addAction(GetLangString(text));
    action->setObjectName(name);
    action->setShortcut(shortcut);
    action->setData(command);
    connect(action, &QAction::triggered, this, run);
}

// While the tree has the focus, its keys come before those of the main menu.
bool SheetTree::event(QEvent *event)
{
    // A name that is being typed passes on the keys that it doesn't need.
    if (event->type() != QEvent::ShortcutOverride || !hasFocus()
        || !commandOf(*static_cast<QKeyEvent *>(event)))
        return TakeOverTree::event(event);
    event->accept();
    return true;
}

void SheetTree::keyPressEvent(QKeyEvent *event)
{
    QAction *const action = hasFocus() ? commandOf(*event) : nullptr;
    if (!action)
        return TakeOverTree::keyPressEvent(event);
    if (commands(current()) & action->data().toInt())
        action->trigger();
}

QAction *SheetTree::commandOf(const QKeyEvent &event) const
{
    // Those of the number block count as well.
    const QKeySequence keys(event.keyCombination().toCombined() & ~Qt::KeypadModifier);
    const QList<QAction *> all = mnuFogli->actions();
    const auto found = std::find_if(
        all.begin(), all.end(), [&](const QAction *action) { return action->shortcut() == keys; });
    return found == all.end() ? nullptr : *found;
}

void SheetTree::contextMenuEvent(QContextMenuEvent *event)
{
    QTreeWidgetItem *const node = itemAt(event->pos());
    const int allowed = node ? commands(positionOf(node)) : None;
    if (allowed == None)
        return;
    setCurrentItem(node);
    for (QAction *action : mnuFogli->actions())
        action->setVisible(action->isSeparator() || (allowed & action->data().toInt()));
    mnuFogli->popup(event->globalPos());
}

/// Brings the nodes in line with the sheets. They stay the same ones, since one of them may be open
/// for a new name.
void SheetTree::setSheets(
    const QString &project, const QStringList &names, const QList<bool> &marks)
{
    const QSignalBlocker blocker(this);
    if (!root())
        addTopLevelItem(new QTreeWidgetItem);
    while (count() > names.size())
        delete root()->takeChild(count() - 1);
    while (count() < names.size())
        new QTreeWidgetItem(root());

    const auto show = [this](QTreeWidgetItem *node, const QString &name,
                          QStyle::StandardPixmap icon, bool isMarked) {
        node->setText(0, name);
        node->setIcon(0, style()->standardIcon(icon));
        node->setFlags(node->flags() | Qt::ItemIsEditable);
        QFont font = this->font();
        font.setBold(isMarked);
        node->setFont(0, font);
    };
    show(root(), project, QStyle::SP_DirHomeIcon, false);
    root()->setFlags(root()->flags() & ~Qt::ItemIsDragEnabled);
    for (int i = 0; i < names.size(); ++i)
        show(root()->child(i), names[i], QStyle::SP_FileIcon, marks.value(i));
    expandAll();
}

int SheetTree::positionOf(const QTreeWidgetItem *node) const
{
    return root() ? root()->indexOfChild(const_cast<QTreeWidgetItem *>(node)) : -1;
}

void SheetTree::select(int sheet)
{
    const QSignalBlocker blocker(this);
    if (root())
        setCurrentItem(sheet < 0 ? nullptr : root()->child(sheet));
}

QString SheetTree::sheetName(const QString &typed)
{
    const bool isNumber = !typed.isEmpty() && typed[0] >= u'0' && typed[0] <= u'9';
    return isNumber ? QString() : QString(typed).replace(u'|', u' ');
}

bool SheetTree::mayDelete(int sheet) const
{
    return ask(GetLangString(MayDelete) + u'\n' + root()->child(sheet)->text(0),
        MsgQuestion | MsgDefaultNo);
}

void SheetTree::refuseName()
{
    if (!CellDelegate::isHalfTyped)
        tell(GetLangString(WrongEntry));
    CellDelegate::refuse();
}

void SheetTree::moveCurrent(int positions)
{
    const int position = current() + positions;
    if (position < 0 || position >= count())
        return QApplication::beep();
    emit moved(current(), position);
}

bool SheetTree::takes(const QTreeWidgetItem &item, const QTreeWidgetItem *upon) const
{
    return item.treeWidget() == this
        ? positionOf(upon) >= 0 && (commands(positionOf(&item)) & Move)
        : takesSheets && upon != root() && qobject_cast<SheetTree *>(item.treeWidget());
}

void SheetTree::dragMoveEvent(QDragMoveEvent *event)
{
    TakeOverTree::dragMoveEvent(event);
    const int target = positionOf(itemAt(event->position().toPoint()));
    if (event->isAccepted() && target >= 0)
        select(target);
}

void SheetTree::take(const QTreeWidgetItem *item, const QTreeWidgetItem *upon)
{
    const auto &source = static_cast<const SheetTree &>(*item->treeWidget());
    const int position = upon ? positionOf(upon) : count();
    if (&source == this)
        emit moved(positionOf(item), position);
    else
        emit dropped(source.positionOf(item), position);
}
