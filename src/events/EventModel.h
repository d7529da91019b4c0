#pragma once

#include "events/EventLists.h"

#include <QAbstractItemModel>
#include <QCache>

#include <memory>

class EventDatabase;

/// The rows of one list of the event window, perhaps in groups. It knows their order; what stands
/// in a row is read when it is shown, so that a long list opens at once.
class EventModel : public QAbstractItemModel
{
    Q_OBJECT

public:
    enum Role {
        Note = Qt::UserRole, ///< What an operator wrote about the alarm.
        State,               ///< Of its treatment.
    };

    EventModel(EventDatabase &database, const EventList &list, QObject *parent);

    const EventList &list() const { return m_list; }
    /// Every column that the list can show.
    const QList<int> &columns() const { return m_columns; }

    int sortedBy() const { return m_sort; }
    Qt::SortOrder sortOrder() const { return m_order; }
    void sortBy(int column, Qt::SortOrder order);
    /// 0 for no groups.
    int groupedBy() const { return m_group; }
    void groupBy(int column);

    bool isLoaded() const { return m_isLoaded; }
    void load();
    /// Brings the list up to date row by row: views keep their selection and their place. What
    /// stands in the rows may be new too, so they are to be painted again. True when notes have
    /// come or gone, which gives rows another height.
    bool refresh();

    /// The row's number in the database; 0 for a group.
    qint64 id(const QModelIndex &index) const;
    /// Where the row with that number is, unless it is in a group that nobody has opened.
    QModelIndex find(qint64 id) const;
    /// Lets the other events of this one's alarm stand out too; false when they do already.
    bool highlight(const QModelIndex &index);

    QModelIndex index(int row, int column, const QModelIndex &parent = {}) const override;
    QModelIndex parent(const QModelIndex &index) const override;
    int rowCount(const QModelIndex &parent = {}) const override;
    bool hasChildren(const QModelIndex &parent = {}) const override;
    int columnCount(const QModelIndex &parent = {}) const override;
    QVariant data(const QModelIndex &index, int role) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;

private:
    struct Group
    {
        QVariant key;
        QVariant value; ///< What its rows have in common.
        QList<qint64> rows;
        int position = 0;
        bool isRead = true;
    };
    using Groups = QList<std::shared_ptr<Group>>;
    struct Row
    {
        QVariantList values; ///< By column.
        int state = 0;
        QString alarm;
    };

    QString source() const;
    /// The field by which a row of this list is known.
    QString rowid() const;
    QString order() const;
    QString nameField() const;
    Groups read();
    Groups readAlarms() const;
    const QList<qint64> &rows(Group &group) const;
    const Row &row(qint64 id) const;
    QVariant text(int column, const QVariant &value) const;
    template<typename Item>
    void follow(const QModelIndex &parent, QList<Item> &now, const QList<Item> &wanted);

    EventDatabase &m_database;
    const EventList m_list;
    const QList<int> m_columns;
    int m_sort = EventColumn::Beginning;
    Qt::SortOrder m_order;
    int m_group;
    bool m_isLoaded = false; ///< A list is read when it is first looked at.
    Groups m_groups;         ///< Without groups all rows lie in a single one, which isn't shown.
    mutable QCache<qint64, Row> m_rows{1000};
    /// Read with the list, since they make rows higher: a view asks all rows for their heights.
    QHash<qint64, QString> m_notes;
    QString m_highlighted;
};
