#pragma once

#include "events/EventModel.h"

#include <QTreeView>

/// Shows a list of the event window: a colour for what the operators have done, their notes under
/// the rows. A click on a column's head sorts by it.
class EventView : public QTreeView
{
    Q_OBJECT

public:
    EventView(EventDatabase &database, const EventList &list, QWidget *parent);

    EventModel &events() const { return *m_model; }

    /// Reads the list from the database and begins at its top.
    void load();
    /// Brings it up to date under the operator's hands.
    void refresh();
    void groupBy(int column);

    /// The columns that are shown, in their order.
    QList<int> shownColumns() const;
    void showColumns(const QList<int> &columns);

    // Columns with their widths, sorting and groups, as the operator left them.
    void readLayout(const QString &file);
    void saveLayout(const QString &file) const;

    /// How much higher its note makes a row.
    int noteHeight(const QModelIndex &index) const;

signals:
    /// A column's head was dropped above the list.
    void columnLifted(int column);

protected:
    void drawRow(QPainter *painter, const QStyleOptionViewItem &option,
        const QModelIndex &index) const override;
    void resizeEvent(QResizeEvent *event) override;
    bool viewportEvent(QEvent *event) override;
    /// Each letter would read all events there are.
    void keyboardSearch(const QString &) override { }

private:
    /// Where a note has room below its row.
    QRect noteRect(int top) const;
    QList<int> widths() const;
    /// The columns fill the list until the operator gives them other widths.
    bool isFitted() const { return widths() == m_fitted; }
    void fitColumns();
    /// Earlier versions didn't say whether an operator has chosen the columns.
    void readColumns(const QString &stored, bool isChosen);
    void openGroups();
    void sortBySection(int section);
    void showSorting();

    EventModel *m_model;
    QList<int> m_fitted; ///< The widths that fitColumns() gave.
};
