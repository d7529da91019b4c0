#include "toolkit/TakeOverTree.h"

#include "toolkit/MarkingClick.h"

#include <QDropEvent>
#include <QKeyEvent>

TakeOverTree::TakeOverTree(QWidget *parent) : QTreeWidget(parent)
{
    new MarkingClick(this);
}

bool TakeOverTree::takes(const QTreeWidgetItem &item, const QTreeWidgetItem *) const
{
    return item.treeWidget() != this;
}

/// Qt passes Enter on, which would press the default button of the dialog too.
void TakeOverTree::keyPressEvent(QKeyEvent *event)
{
    QTreeWidget::keyPressEvent(event);
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
        event->accept();
}

void TakeOverTree::startDrag(Qt::DropActions)
{
    m_dragged = currentIndex();
    // After a move Qt would take the entry away by itself.
    QTreeWidget::startDrag(Qt::CopyAction);
    if (m_dragged.isValid())
        emit itemReturned(itemFromIndex(std::exchange(m_dragged, {})));
}

void TakeOverTree::dragMoveEvent(QDragMoveEvent *event)
{
    QTreeWidget::dragMoveEvent(event); // Scrolls at the edges.
    const auto *const source = qobject_cast<const TakeOverTree *>(event->source());
    const QTreeWidgetItem *const item = source ? source->itemFromIndex(source->m_dragged) : nullptr;
    event->setAccepted(item && takes(*item, itemAt(event->position().toPoint())));
}

void TakeOverTree::dropEvent(QDropEvent *event)
{
    auto *const source = static_cast<TakeOverTree *>(event->source());
    QTreeWidgetItem *const item = source->itemFromIndex(std::exchange(source->m_dragged, {}));
    event->setDropAction(Qt::CopyAction);
    event->accept();
    // The view began to follow the mouse when it came, and would lose the next click.
    QDragLeaveEvent leave;
    dragLeaveEvent(&leave);
    emit itemDropped(item, itemAt(event->position().toPoint()));
}
