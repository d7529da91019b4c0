#pragma once

#include "toolkit/CellDelegate.h"

class PropertyModel;

/// Draws the cells of a PropertyGrid and edits those that need no window of their own.
class PropertyDelegate : public CellDelegate
{
    Q_OBJECT

public:
    explicit PropertyDelegate(const PropertyModel &model, QObject *parent = nullptr);

    void paint(QPainter *painter, const QStyleOptionViewItem &option,
        const QModelIndex &index) const override;
    QSize sizeHint(const QStyleOptionViewItem &option, const QModelIndex &index) const override;
    QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &option,
        const QModelIndex &index) const override;

signals:
    void buttonPressed(const QPersistentModelIndex &index);

protected:
    void initStyleOption(QStyleOptionViewItem *option, const QModelIndex &index) const override;
    bool editorEvent(QEvent *event, QAbstractItemModel *model, const QStyleOptionViewItem &option,
        const QModelIndex &index) override;
    bool helpEvent(QHelpEvent *event, QAbstractItemView *view, const QStyleOptionViewItem &option,
        const QModelIndex &index) override;

private:
    /// Where the button of a row lies that is edited in a window; empty for others.
    QRect buttonArea(const QStyleOptionViewItem &option, const QModelIndex &index) const;

    const PropertyModel &m_model;
};
