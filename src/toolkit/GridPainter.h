#pragma once

#include <QStyledItemDelegate>

class SkinnedGrid;

/// Draws the cells of a SkinnedGrid: picture and text, or the picture alone in the middle.
class GridPainter : public QStyledItemDelegate
{
    Q_OBJECT

public:
    enum Role {
        PressedPicture = Qt::UserRole + 1,
        IsHeld, ///< The mouse holds the button in the cell.
    };

    explicit GridPainter(SkinnedGrid *grid);

    void paint(QPainter *painter, const QStyleOptionViewItem &option,
        const QModelIndex &cell) const override;
    /// What is cut off can be read in the tooltip.
    bool helpEvent(QHelpEvent *event, QAbstractItemView *view, const QStyleOptionViewItem &option,
        const QModelIndex &cell) override;
    /// In points, as the text is written; the least there is when even that is too large.
    double textSize(const QModelIndex &cell) const;

private:
    QFont fontOf(const QModelIndex &cell) const;
    /// Makes the font small enough for the text of the cell, if that is possible.
    bool fit(QFont &font, const QModelIndex &cell, const QRect &place) const;

    const SkinnedGrid &m_grid;
};
