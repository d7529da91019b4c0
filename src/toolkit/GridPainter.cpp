#include "toolkit/GridPainter.h"

#include "toolkit/FittingFont.h"
#include "toolkit/GridHeadings.h"
#include "toolkit/PlainToolTip.h"
#include "toolkit/SkinnedGrid.h"

#include <QHelpEvent>
#include <QPainter>
#include <QTableWidget>
#include <QToolTip>

namespace {

constexpr int Margin = 5;
const QColor Line(0xDD, 0xE3, 0xE9);
const QColor Heading(0xE9, 0xED, 0xF1);

Qt::Alignment alignment(int place)
{
    constexpr Qt::AlignmentFlag across[] = {Qt::AlignLeft, Qt::AlignHCenter, Qt::AlignRight};
    constexpr Qt::AlignmentFlag down[] = {Qt::AlignTop, Qt::AlignVCenter, Qt::AlignBottom};
    const int known = place >= 0 && place <= 8 ? place : 1;
    return across[known / 3] | down[known % 3];
}

QPixmap pictureOf(const QModelIndex &cell)
{
    const bool isHeld = cell.data(GridPainter::IsHeld).toBool();
    return cell.data(isHeld ? int(GridPainter::PressedPicture) : int(Qt::DecorationRole))
        .value<QPixmap>();
}

/// What a picture at its left leaves of the cell.
QRect textPlace(const QModelIndex &cell, const QRect &place)
{
    const int picture = int(pictureOf(cell).deviceIndependentSize().width());
    return place.adjusted(Margin + (picture > 0 ? picture + Margin : 0), 0, -Margin, 0);
}

} // namespace

GridPainter::GridPainter(SkinnedGrid *grid) : QStyledItemDelegate(grid), m_grid(*grid) { }

QFont GridPainter::fontOf(const QModelIndex &cell) const
{
    QFont font = m_grid.font();
    font.setBold(font.bold() || cell.row() < m_grid.FixedRows());
    return font;
}

double GridPainter::textSize(const QModelIndex &cell) const
{
    QFont font = fontOf(cell);
    const auto *const headings =
        static_cast<const GridHeadings *>(m_grid.table().horizontalHeader());
    fit(font, cell,
        cell.row() < m_grid.FixedRows() ? headings->placeOf(cell)
                                        : m_grid.table().visualRect(cell));
    return font.pointSizeF();
}

void GridPainter::paint(
    QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &cell) const
{
    const QVariant own = cell.data(Qt::BackgroundRole);
    const bool isChosen = option.state & QStyle::State_Selected;
    if (own.isValid())
        painter->fillRect(option.rect, own.value<QBrush>());
    else if (cell.row() < m_grid.FixedRows())
        painter->fillRect(option.rect, Heading);
    if (isChosen)
        painter->fillRect(option.rect, option.palette.highlight());
    painter->setPen(Line);
    painter->drawLine(option.rect.bottomLeft(), option.rect.bottomRight());

    const QString text = cell.data().toString();
    if (const QPixmap picture = pictureOf(cell); !picture.isNull()) {
        QRect place({}, picture.deviceIndependentSize().toSize());
        place.moveCenter(option.rect.center());
        if (!text.isEmpty())
            place.moveLeft(option.rect.left() + Margin);
        painter->setRenderHint(QPainter::SmoothPixmapTransform);
        painter->drawPixmap(place, picture);
    }
    if (option.state & QStyle::State_HasFocus) {
        painter->setPen(QPen(QColor(0x2F, 0x7F, 0xE0), 2));
        painter->drawRect(option.rect.adjusted(1, 1, -1, -2));
    }
    const QVariant ink = cell.data(Qt::ForegroundRole);
    painter->setPen(
        ink.isValid() ? ink.value<QBrush>().color() : option.palette.color(QPalette::Text));
    const QRect place = textPlace(cell, option.rect);
    QFont font = fontOf(cell);
    const bool fits = fit(font, cell, option.rect);
    painter->setFont(fits ? font : fontOf(cell));
    painter->drawText(place,
        int(alignment(m_grid.ColAlignment(cell.column()))) | (fits ? Qt::TextWordWrap : 0),
        fits ? text : painter->fontMetrics().elidedText(text, Qt::ElideRight, place.width()));
}

bool GridPainter::fit(QFont &font, const QModelIndex &cell, const QRect &place) const
{
    const QRect room = textPlace(cell, place);
    const QString text = cell.data().toString();
    return FitFont(font, [&](const QFont &tried) {
        const QRect needed =
            QFontMetrics(tried).boundingRect(0, 0, room.width(), 0, Qt::TextWordWrap, text);
        return needed.width() <= room.width() && needed.height() <= room.height();
    });
}

bool GridPainter::helpEvent(QHelpEvent *event, QAbstractItemView *view,
    const QStyleOptionViewItem &option, const QModelIndex &cell)
{
    QFont font = fontOf(cell);
    if (event->type() != QEvent::ToolTip || !cell.isValid() || fit(font, cell, option.rect))
        return QStyledItemDelegate::helpEvent(event, view, option, cell);
    QToolTip::showText(event->globalPos(), plainToolTip(cell.data().toString()), view);
    return true;
}
