#pragma once

#include <QHeaderView>

class SkinnedGrid;

/// Shows the headings of a SkinnedGrid above its other rows, so that they stay when it is scrolled.
class GridHeadings : public QHeaderView
{
    Q_OBJECT

public:
    explicit GridHeadings(SkinnedGrid *grid);

    /// Where a cell of theirs is.
    QRect placeOf(const QModelIndex &cell) const;

protected:
    void paintSection(QPainter *painter, const QRect &place, int column) const override;
    bool viewportEvent(QEvent *event) override;

private:
    QStyleOptionViewItem optionFor(const QModelIndex &cell) const;

    const SkinnedGrid &m_grid;
};
