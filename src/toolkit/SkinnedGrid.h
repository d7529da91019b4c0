#pragma once

#include "toolkit/RestingKeys.h"
#include "toolkit/SkinnedControl.h"

#include <QPersistentModelIndex>
#include <QPixmap>

class QTableWidget;
class QTableWidgetItem;

/// The grid of a console. A skin gives its rows and columns their sizes, colours and codes; the
/// console finds them by these codes and fills the cells. Writing what a cell holds already changes
/// nothing, so a refresh keeps scrolling, selection and focus.
///
/// In a list each row stands for a thing: a device, a sheet, a file. The thing is the key of the
/// row, and whatever the operator does is meant for the thing, wherever its row has gone meanwhile.
class SkinnedGrid : public SkinnedControl
{
    Q_OBJECT
    Q_PROPERTY(int Rows READ Rows WRITE setRows)
    Q_PROPERTY(int Cols READ Cols WRITE setCols)
    Q_PROPERTY(int FixedRows READ FixedRows WRITE setFixedRows)
    Q_PROPERTY(double RowHeightMin READ RowHeightMin WRITE setRowHeightMin)
    Q_PROPERTY(int BackColor READ BackColor WRITE setBackColor)
    Q_PROPERTY(int ForeColor READ ForeColor WRITE setForeColor)
    Q_PROPERTY(QFont Font READ font WRITE setFont)

public:
    explicit SkinnedGrid(QWidget *parent = nullptr);

    int Rows() const;
    /// New rows have the least height.
    void setRows(int rows);
    /// The first ones are headings. They stay in view.
    int FixedRows() const { return m_headings; }
    void setFixedRows(int rows);
    int Cols() const;
    void setCols(int columns);
    double RowHeightMin() const { return m_leastHeight; }
    void setRowHeightMin(double twips);
    int BackColor() const;
    void setBackColor(int colour);
    int ForeColor() const;
    void setForeColor(int colour);

    // Members with an index, as skins write them.
    Q_INVOKABLE double ColWidth(int column) const;
    Q_INVOKABLE void setColWidth(int column, double twips);
    Q_INVOKABLE double RowHeight(int row) const;
    Q_INVOKABLE void setRowHeight(int row, double twips);
    Q_INVOKABLE int ColAlignment(int column) const { return m_alignments.value(column, 1); }
    /// 0 to 8: upper left corner to lower right one, column by column.
    Q_INVOKABLE void setColAlignment(int column, int alignment);
    Q_INVOKABLE int RowData(int row) const { return m_rowCodes.value(row); }
    Q_INVOKABLE void setRowData(int row, int code);
    Q_INVOKABLE int ColData(int column) const { return m_columnCodes.value(column); }
    Q_INVOKABLE void setColData(int column, int code);

    enum CellSetting { CellPicture = 3, CellBackColor = 6, CellForeColor = 7 };
    /// Sets a range of cells. Unknown settings are ignored.
    Q_INVOKABLE void setCell(
        int setting, int row1, int column1, int row2, int column2, const QVariant &value);

    /// -1 when there is none.
    int rowOf(int code) const { return int(m_rowCodes.indexOf(code)); }
    int columnOf(int code) const { return int(m_columnCodes.indexOf(code)); }

    void setText(int row, int column, const QString &text);
    QString text(int row, int column) const;
    void setCellToolTip(int row, int column, const QString &text);
    void setPicture(int row, int column, const QPixmap &picture);
    /// The cell is a button: it shows the second picture while it is held.
    void setButton(int row, int column, const QPixmap &picture, const QPixmap &pressed,
        const QString &toolTip);

    /// What the arrows do in a list. Enter and the mouse choose in all of them.
    enum Arrows {
        Choose,   ///< Once they rest, or before the hand does something else: for lists of pages.
        OnlyMark, ///< Where a choice switches something on.
    };
    /// Space ticks, where there is a column of ticks.
    void makeList(Arrows arrows, int tickColumn = -1);
    /// Gives the list a row for each thing, below the headings. The mark stays with its thing.
    void setKeys(const QVariantList &keys);
    QVariant key(int row) const { return m_keys.value(row - m_headings); }
    int rowOfKey(const QVariant &key) const;
    /// The names of the things stand in the first column that has no ticks.
    int nameColumn() const { return m_tickColumn == 0 ? 1 : 0; }
    int tickColumn() const { return m_tickColumn; }
    /// Marks what the console shows, and brings it into view. Until that is another thing than the
    /// last time, the mark belongs to the operator.
    void setChosen(const QVariant &key);
    /// Does so whatever the operator has marked meanwhile.
    void markChosen();
    /// The thing that is marked; invalid for none.
    QVariant currentKey() const { return key(currentRow()); }
    /// The marked one; -1 for none.
    int currentRow() const;
    /// Moves the mark and brings it into view; -1 takes it away. Raises no signal.
    void setCurrentRow(int row);

    /// Of the rows below the headings.
    int topRow() const;
    void setTopRow(int row);
    void scroll(int rows) { setTopRow(topRow() + rows); }
    bool isAllInView() const;
    bool isRowInView(int row) const;
    /// In pixels; 0 without headings.
    int headingHeight() const;

    /// For joined cells and check boxes.
    QTableWidget &table() const { return *m_table; }

signals:
    /// Released on the cell where it was pressed.
    void clicked(int row, int column);
    // In a list
    void chosen(const QVariant &key);
    void ticked(const QVariant &key);
    void scrolled();

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    QTableWidgetItem &cell(int row, int column) const;
    void write(int row, int column, int role, const QVariant &value);
    void placeHeadings();
    void hold(const QModelIndex &cell);
    void letGo(const QModelIndex &cell);
    void click(const QModelIndex &cell);
    void choose(const QVariant &key);
    void chooseMarked();
    bool pressKey(const QKeyEvent &event);

    QTableWidget *m_table;
    double m_leastHeight = 28 * TwipsPerPixel;
    QList<int> m_rowCodes;
    QList<int> m_columnCodes;
    QList<int> m_alignments;
    int m_headings = 0;
    QPersistentModelIndex m_held;
    QVariant m_heldKey;

    // Of a list
    Arrows m_arrows = OnlyMark;
    int m_tickColumn = -1;
    QVariantList m_keys;
    QVariant m_chosen;
    RestingKeys m_keysAtRest;
};
