#pragma once

#include <QTreeWidget>

/// One of two trees beside each other, from which entries are taken over into the other one: they
/// are dragged there, or Enter does it. The trees only say so; whoever has them changes them.
class TakeOverTree : public QTreeWidget
{
    Q_OBJECT

public:
    explicit TakeOverTree(QWidget *parent = nullptr);

signals:
    /// An entry of the other tree, or of this one, was dropped upon one of this tree or, with null,
    /// beside them all.
    void itemDropped(QTreeWidgetItem *item, QTreeWidgetItem *upon);
    /// An entry of this tree was dragged, but dropped nowhere.
    void itemReturned(QTreeWidgetItem *item);

protected:
    /// Whether the entry can be dropped there.
    virtual bool takes(const QTreeWidgetItem &item, const QTreeWidgetItem *upon) const;

    void keyPressEvent(QKeyEvent *event) override;
    void startDrag(Qt::DropActions actions) override;
    void dragMoveEvent(QDragMoveEvent *event) override;
    void dropEvent(QDropEvent *event) override;

private:
    QPersistentModelIndex m_dragged; ///< Until it is dropped.
};
