#include "toolkit/GridHeadings.h"

#include "toolkit/SkinnedGrid.h"

#include <QHelpEvent>
#include <QStyledItemDelegate>
#include <QTableWidget>

GridHeadings::GridHeadings(SkinnedGrid *grid) : QHeaderView(Qt::Horizontal, grid), m_grid(*grid) { }

QRect GridHeadings::placeOf(const QModelIndex &cell) const
{
    const int height = this->height() / std::max(1, m_grid.FixedRows());
    return {sectionViewportPosition(cell.column()), cell.row() * height, sectionSize(cell.column()),
        height};
}

QStyleOptionViewItem GridHeadings::optionFor(const QModelIndex &cell) const
{
    QStyleOptionViewItem option;
    option.rect = placeOf(cell);
    option.palette = m_grid.palette();
    option.widget = this;
    return option;
}

void GridHeadings::paintSection(QPainter *painter, const QRect &, int column) const
{
    for (int row = 0; row < m_grid.FixedRows(); ++row) {
        const QModelIndex cell = model()->index(row, column);
        m_grid.table().itemDelegate()->paint(painter, optionFor(cell), cell);
    }
}

bool GridHeadings::viewportEvent(QEvent *event)
{
    if (event->type() != QEvent::ToolTip)
        return QHeaderView::viewportEvent(event);
    auto *const help = static_cast<QHelpEvent *>(event);
    for (int row = 0; row < m_grid.FixedRows(); ++row) {
        const QModelIndex cell = model()->index(row, logicalIndexAt(help->pos()));
        if (placeOf(cell).contains(help->pos()))
            return m_grid.table().itemDelegate()->helpEvent(
                help, &m_grid.table(), optionFor(cell), cell);
    }
    return false;
}
