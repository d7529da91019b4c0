#include "toolkit/SkinnedGrid.h"

#include "toolkit/GridHeadings.h"
#include "toolkit/GridPainter.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QMouseEvent>
#include <QScrollBar>
#include <QTableWidget>

namespace {

/// Skins come from outside: none may ask for millions of cells.
constexpr int MostRows = 10'000;
constexpr int MostColumns = 100;
constexpr int MostHeadings = 10;

bool isSame(const QVariant &one, const QVariant &other)
{
    if (one.userType() == QMetaType::QPixmap && other.userType() == QMetaType::QPixmap)
        return one.value<QPixmap>().cacheKey() == other.value<QPixmap>().cacheKey();
    return one == other;
}

} // namespace

SkinnedGrid::SkinnedGrid(QWidget *parent)
    : SkinnedControl(parent), m_table(new QTableWidget(this)), m_keysAtRest(m_table)
{
    m_table->setHorizontalHeader(new GridHeadings(this));
    m_table->setItemDelegate(new GridPainter(this));
    m_table->setFrameShape(QFrame::NoFrame);
    m_table->setShowGrid(false);
    m_table->setEditTriggers(QAbstractItemView::NoEditTriggers);
    m_table->setSelectionMode(QAbstractItemView::NoSelection);
    m_table->setVerticalScrollMode(QAbstractItemView::ScrollPerItem);
    m_table->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    m_table->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    m_table->setTabKeyNavigation(false);
    m_table->setFocusPolicy(Qt::NoFocus);
    for (QHeaderView *header : {m_table->horizontalHeader(), m_table->verticalHeader()}) {
        header->hide();
        header->setMinimumSectionSize(1);
    }
    setRowHeightMin(m_leastHeight);
    QPalette colours = palette();
    colours.setColor(QPalette::Base, Qt::white);
    colours.setColor(QPalette::Text, toColour(0x46382B));
    colours.setColor(QPalette::Highlight, QColor(0xCF, 0xE3, 0xF8));
    setPalette(colours);
    m_table->installEventFilter(this);
    m_table->viewport()->installEventFilter(this);
    connect(m_table->verticalScrollBar(), &QScrollBar::valueChanged, this, &SkinnedGrid::scrolled);
    connect(m_table->verticalScrollBar(), &QScrollBar::rangeChanged, this, &SkinnedGrid::scrolled);
    connect(&m_keysAtRest, &RestingKeys::rested, this, &SkinnedGrid::chooseMarked);
}

int SkinnedGrid::Rows() const
{
    return m_table->rowCount();
}

void SkinnedGrid::setRows(int rows)
{
    const int before = Rows();
    m_table->setRowCount(std::clamp(rows, 0, MostRows));
    m_rowCodes.resize(Rows());
    if (std::min(before, Rows()) < m_headings && before != Rows())
        placeHeadings();
}

void SkinnedGrid::setFixedRows(int rows)
{
    for (int row = 0; row < m_headings; ++row)
        m_table->showRow(row);
    m_headings = std::clamp(rows, 0, MostHeadings);
    placeHeadings();
}

/// They stand in the header of the table.
void SkinnedGrid::placeHeadings()
{
    int height = 0;
    for (int row = 0; row < std::min(m_headings, Rows()); ++row) {
        m_table->showRow(row); // One that is hidden has no height.
        height += m_table->rowHeight(row);
        m_table->hideRow(row);
    }
    m_table->horizontalHeader()->setFixedHeight(height);
    m_table->horizontalHeader()->setVisible(height > 0);
}

int SkinnedGrid::headingHeight() const
{
    const QHeaderView &headings = *m_table->horizontalHeader();
    return headings.isHidden() ? 0 : headings.height();
}

int SkinnedGrid::Cols() const
{
    return m_table->columnCount();
}

void SkinnedGrid::setCols(int columns)
{
    m_table->setColumnCount(std::clamp(columns, 0, MostColumns));
    m_columnCodes.resize(Cols());
    m_alignments.resize(Cols(), 1);
}

void SkinnedGrid::setRowHeightMin(double twips)
{
    m_leastHeight = twips;
    m_table->verticalHeader()->setDefaultSectionSize(std::max(1, toPixels(twips)));
}

int SkinnedGrid::BackColor() const
{
    return fromColour(palette().color(QPalette::Base));
}

void SkinnedGrid::setBackColor(int colour)
{
    QPalette colours = palette();
    colours.setColor(QPalette::Base, toColour(colour));
    setPalette(colours);
}

int SkinnedGrid::ForeColor() const
{
    return fromColour(palette().color(QPalette::Text));
}

void SkinnedGrid::setForeColor(int colour)
{
    QPalette colours = palette();
    colours.setColor(QPalette::Text, toColour(colour));
    setPalette(colours);
}

double SkinnedGrid::ColWidth(int column) const
{
    return toTwips(m_table->columnWidth(column));
}

void SkinnedGrid::setColWidth(int column, double twips)
{
    m_table->setColumnWidth(column, toPixels(twips));
}

double SkinnedGrid::RowHeight(int row) const
{
    return toTwips(m_table->rowHeight(row));
}

void SkinnedGrid::setRowHeight(int row, double twips)
{
    m_table->setRowHeight(row, toPixels(twips));
    if (row < m_headings)
        placeHeadings();
}

void SkinnedGrid::setColAlignment(int column, int alignment)
{
    if (column >= 0 && column < Cols())
        m_alignments[column] = alignment;
}

void SkinnedGrid::setRowData(int row, int code)
{
    if (row >= 0 && row < Rows())
        m_rowCodes[row] = code;
}

void SkinnedGrid::setColData(int column, int code)
{
    if (column >= 0 && column < Cols())
        m_columnCodes[column] = code;
}

void SkinnedGrid::setCell(
    int setting, int row1, int column1, int row2, int column2, const QVariant &value)
{
    const auto colour = [&] { return QBrush(toColour(value.toInt())); };
    for (int row = std::max(0, row1); row <= std::min(row2, Rows() - 1); ++row) {
        for (int column = std::max(0, column1); column <= std::min(column2, Cols() - 1); ++column) {
            if (setting == CellPicture)
                setPicture(row, column, value.value<QPixmap>());
            else if (setting == CellBackColor)
                write(row, column, Qt::BackgroundRole, colour());
            else if (setting == CellForeColor)
                write(row, column, Qt::ForegroundRole, colour());
        }
    }
}

QTableWidgetItem &SkinnedGrid::cell(int row, int column) const
{
    QTableWidgetItem *item = m_table->item(row, column);
    if (!item) {
        item = new QTableWidgetItem;
        m_table->setItem(row, column, item);
    }
    return *item;
}

void SkinnedGrid::write(int row, int column, int role, const QVariant &value)
{
    if (row < 0 || row >= Rows() || column < 0 || column >= Cols())
        return;
    QTableWidgetItem &item = cell(row, column);
    if (isSame(item.data(role), value))
        return;
    item.setData(role, value);
    if (row < m_headings)
        m_table->horizontalHeader()->viewport()->update();
}

void SkinnedGrid::setText(int row, int column, const QString &text)
{
    write(row, column, Qt::DisplayRole, text);
}

QString SkinnedGrid::text(int row, int column) const
{
    const QTableWidgetItem *item = m_table->item(row, column);
    return item ? item->text() : QString();
}

void SkinnedGrid::setCellToolTip(int row, int column, const QString &text)
{
    write(row, column, Qt::ToolTipRole, text);
}

void SkinnedGrid::setPicture(int row, int column, const QPixmap &picture)
{
    write(row, column, Qt::DecorationRole, picture);
}

void SkinnedGrid::setButton(
    int row, int column, const QPixmap &picture, const QPixmap &pressed, const QString &toolTip)
{
    setPicture(row, column, picture);
    setCellToolTip(row, column, picture.isNull() ? QString() : toolTip);
    write(row, column, Qt::AccessibleTextRole, toolTip);
    write(row, column, GridPainter::PressedPicture, pressed);
    m_table->setFocusPolicy(Qt::StrongFocus);
}

void SkinnedGrid::makeList(Arrows arrows, int tickColumn)
{
    m_arrows = arrows;
    m_tickColumn = tickColumn;
    m_table->setSelectionMode(QAbstractItemView::SingleSelection);
    m_table->setSelectionBehavior(QAbstractItemView::SelectRows);
    m_table->setFocusPolicy(Qt::StrongFocus);
}

void SkinnedGrid::setKeys(const QVariantList &keys)
{
    const QVariant marked = currentKey();
    const bool isSame = keys == m_keys;
    m_keys = keys;
    setRows(m_headings + int(keys.size()));
    setCurrentRow(rowOfKey(isSame || keys.contains(marked) ? marked : m_chosen));
}

int SkinnedGrid::rowOfKey(const QVariant &key) const
{
    const auto found = key.isValid() ? m_keys.indexOf(key) : -1;
    return found < 0 ? -1 : m_headings + int(found);
}

void SkinnedGrid::setChosen(const QVariant &key)
{
    if (key == m_chosen)
        return;
    m_chosen = key;
    m_keysAtRest.stop();
    setCurrentRow(rowOfKey(key));
}

void SkinnedGrid::markChosen()
{
    const int row = rowOfKey(m_chosen);
    if (row < 0)
        return;
    setCurrentRow(row);
    m_table->scrollToItem(m_table->item(row, nameColumn()));
}

int SkinnedGrid::currentRow() const
{
    // The keyboard alone, as it passes, marks nothing.
    const QModelIndex cell = m_table->currentIndex();
    return m_table->selectionModel()->isSelected(cell) ? cell.row() : -1;
}

void SkinnedGrid::setCurrentRow(int row)
{
    if (row != currentRow())
        m_table->setCurrentCell(row, std::max(0, m_table->currentColumn()));
}

int SkinnedGrid::topRow() const
{
    return m_table->verticalScrollBar()->value();
}

void SkinnedGrid::setTopRow(int row)
{
    m_table->verticalScrollBar()->setValue(row);
}

bool SkinnedGrid::isAllInView() const
{
    return headingHeight() + m_table->verticalHeader()->length() <= height();
}

bool SkinnedGrid::isRowInView(int row) const
{
    if (row < m_headings)
        return row >= 0;
    const int top = m_table->rowViewportPosition(row);
    return row < Rows() && top >= 0 && headingHeight() + top + m_table->rowHeight(row) <= height();
}

void SkinnedGrid::resizeEvent(QResizeEvent *)
{
    m_table->resize(size());
}

void SkinnedGrid::hold(const QModelIndex &cell)
{
    if (!cell.isValid())
        return;
    m_held = cell;
    m_heldKey = key(cell.row());
    if (cell.data(GridPainter::PressedPicture).isValid())
        write(cell.row(), cell.column(), GridPainter::IsHeld, true);
}

void SkinnedGrid::letGo(const QModelIndex &cell)
{
    const QPersistentModelIndex held = std::exchange(m_held, {});
    if (held.isValid() && held.data(GridPainter::IsHeld).isValid())
        write(held.row(), held.column(), GridPainter::IsHeld, QVariant());
    // The row may stand for something else by now.
    if (held.isValid() && held == cell && key(cell.row()) == m_heldKey)
        click(cell);
    else
        chooseMarked();
}

void SkinnedGrid::click(const QModelIndex &cell)
{
    const QVariant thing = key(cell.row());
    const bool isTick = cell.column() == m_tickColumn;
    if (isTick || !cell.data(GridPainter::PressedPicture).value<QPixmap>().isNull())
        chooseMarked();
    else if (thing.isValid())
        choose(thing);
    if (isTick && thing.isValid())
        emit ticked(thing);
    emit clicked(cell.row(), cell.column());
}

void SkinnedGrid::choose(const QVariant &key)
{
    m_keysAtRest.stop();
    emit chosen(key);
}

/// Where arrows choose, what is marked is what the operator sees or is about to see.
void SkinnedGrid::chooseMarked()
{
    const QVariant marked = currentKey();
    if (m_arrows == Choose && marked.isValid() && marked != m_chosen)
        choose(marked);
}

bool SkinnedGrid::pressKey(const QKeyEvent &event)
{
    const bool isEnter = event.key() == Qt::Key_Return || event.key() == Qt::Key_Enter;
    QModelIndex cell = m_table->currentIndex();
    if ((!isEnter && event.key() != Qt::Key_Space) || !cell.isValid()) {
        if (m_arrows == Choose)
            m_keysAtRest.start();
        return false;
    }
    if (event.isAutoRepeat())
        return true;
    if (m_tickColumn >= 0)
        cell = cell.siblingAtColumn(isEnter ? nameColumn() : m_tickColumn);
    hold(cell);
    letGo(cell);
    return true;
}

bool SkinnedGrid::eventFilter(QObject *watched, QEvent *event)
{
    const auto cellUnder = [&] {
        return m_table->indexAt(static_cast<QMouseEvent *>(event)->position().toPoint());
    };
    const auto isLeft = [&] {
        return static_cast<QMouseEvent *>(event)->button() == Qt::LeftButton;
    };
    if (watched == m_table) {
        return event->type() == QEvent::KeyPress && pressKey(*static_cast<QKeyEvent *>(event));
    }
    // The second press of a double click is a press like any other.
    if ((event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick)
        && isLeft()) {
        hold(cellUnder());
        return !cellUnder().isValid(); // The table would take the mark away.
    }
    if (event->type() == QEvent::MouseButtonRelease && isLeft())
        letGo(cellUnder());
    return false;
}
