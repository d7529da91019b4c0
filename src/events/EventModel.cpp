#include "events/EventModel.h"

#include "common/NameOrder.h"
#include "events/EventDatabase.h"
#include "events/EventTexts.h"

#include <QColor>
#include <QLocale>

using namespace Qt::StringLiterals;

namespace {
bool isOfNames(int column)
{
    return column != 0 && EventColumn::of(column).kind == EventColumn::Text;
}

/// People sort names otherwise than the database.
template<typename Element, typename Name>
void sortByName(QList<Element> &elements, Qt::SortOrder order, Name name)
{
    std::ranges::sort(elements, NameOrder(), name);
    if (order == Qt::DescendingOrder)
        std::ranges::reverse(elements);
}

/// Rows with the same name in the column by which they are sorted. The database lays them together.
struct Namesakes
{
    QString name;
    QList<qint64> rows;
};

void add(QList<Namesakes> &names, qint64 row, const QString &name)
{
    if (names.isEmpty() || names.last().name != name)
        names.append({name, {}});
    names.last().rows.append(row);
}

QList<qint64> inOrder(QList<Namesakes> names, Qt::SortOrder order)
{
    if (names.size() > 1)
        sortByName(names, order, &Namesakes::name);
    QList<qint64> rows;
    for (const Namesakes &each : std::as_const(names))
        rows += each.rows;
    return rows;
}
} // namespace

EventModel::EventModel(EventDatabase &database, const EventList &list, QObject *parent)
    : QAbstractItemModel(parent), m_database(database), m_list(list),
      m_columns(list.columns + list.offered), m_order(list.order), m_group(list.group)
{
    m_groups.append(std::make_shared<Group>());
}

void EventModel::sortBy(int column, Qt::SortOrder order)
{
    m_sort = column;
    m_order = order;
    if (m_isLoaded)
        load();
}

void EventModel::groupBy(int column)
{
    m_group = column;
    if (m_isLoaded)
        load();
}

QString EventModel::source() const
{
    QString source = m_list.isOfTreatments
        ? u"TRATTAMENTO_EVENTI T JOIN LISTA_EVENTI L USING (ID_LISTA_EVENTI)"_s
        : u"LISTA_EVENTI L"_s;
    // The event with which an alarm began.
    if (m_list.group != 0)
        source +=
            u" JOIN LISTA_EVENTI S ON S.ID_TRATT_EVENTO=L.ID_TRATT_EVENTO AND S.TIPO_EVENTO=1"_s;
    return source;
}

QString EventModel::rowid() const
{
    return m_list.isOfTreatments ? u"T.rowid"_s : u"L.rowid"_s;
}

QString EventModel::order() const
{
    const auto by = [](const QStringList &fields, Qt::SortOrder order) {
        const QString direction = order == Qt::AscendingOrder ? u" ASC"_s : u" DESC"_s;
        return fields.join(direction + ", "_L1) + direction;
    };
    // As they were written: clocks are set back, and each autumn an hour comes twice.
    const QStringList natural{rowid()};
    if (m_sort == EventColumn::Beginning)
        return by(natural, m_order);
    const QString field = m_list.field(m_sort);
    const auto kind = EventColumn::of(m_sort).kind;
    const QStringList fields = kind == EventColumn::Date ? QStringList{field, field + "_TICK"_L1}
        : kind == EventColumn::Number                    ? QStringList{field + "+0"_L1, field}
                                                         : QStringList{field};
    return by(fields, m_order) + ", "_L1 + by(natural, m_list.order);
}

/// Nothing when they aren't sorted by a name.
QString EventModel::nameField() const
{
    return isOfNames(m_sort) ? QString(m_list.field(m_sort)) : u"NULL"_s;
}

EventModel::Groups EventModel::read()
{
    if (m_group == EventColumn::AlarmBeginning)
        return readAlarms();
    m_notes.clear();
    const QString value = m_group != 0 ? QString(m_list.field(m_group)) : u"0"_s;
    const QString direction =
        m_sort == m_group && m_order == Qt::DescendingOrder ? u" DESC, "_s : u", "_s;
    const QStringList fields{
        rowid(), value, nameField(), m_list.isOfTreatments ? u"T.NOTA"_s : u"NULL"_s};
    QSqlQuery query = m_database.run(u"SELECT "_s + fields.join(u", "_s) + " FROM "_L1 + source()
            + " WHERE L.ID_PROGETTO=?"_L1 + QLatin1StringView(m_list.condition) + " ORDER BY "_L1
            + (m_group != 0 ? value + direction : QString()) + order(),
        {m_database.project()});

    Groups groups;
    QList<Namesakes> names; // Of the last group.
    const auto endGroup = [&] {
        if (!groups.isEmpty())
            groups.last()->rows = inOrder(std::exchange(names, {}), m_order);
    };
    if (m_group == 0)
        groups.append(std::make_shared<Group>());
    while (query.next()) {
        if (m_group != 0 && (groups.isEmpty() || groups.last()->key != query.value(1))) {
            endGroup();
            groups.append(std::make_shared<Group>(Group{query.value(1), query.value(1), {}}));
        }
        const qint64 row = query.value(0).toLongLong();
        add(names, row, query.value(2).toString());
        if (const QString note = query.value(3).toString(); !note.isEmpty())
            m_notes[row] = note;
    }
    endGroup();
    if (isOfNames(m_group)) {
        sortByName(groups, m_sort == m_group ? m_order : Qt::AscendingOrder,
            [](const auto &group) { return group->value.toString(); });
    }
    for (qsizetype i = 0; i < groups.size(); ++i)
        groups[i]->position = int(i);
    return groups;
}

EventModel::Groups EventModel::readAlarms() const
{
    // Alarms that began in one second are still several.
    QSqlQuery query = m_database.run(
        u"SELECT rowid, DATA_EVENTO FROM LISTA_EVENTI WHERE ID_PROGETTO=? AND "
        "TIPO_EVENTO=1 ORDER BY rowid %1"_s.arg(
            m_sort == m_group && m_order == Qt::DescendingOrder ? u"DESC"_s : u"ASC"_s),
        {m_database.project()});
    Groups groups;
    while (query.next()) {
        groups.append(std::make_shared<Group>(
            Group{query.value(0), query.value(1), {}, int(groups.size()), false}));
    }
    return groups;
}

const QList<qint64> &EventModel::rows(Group &group) const
{
    if (!std::exchange(group.isRead, true)) {
        QSqlQuery query = m_database.run(u"SELECT L.rowid, "_s + nameField() + " FROM "_L1
                + source() + " WHERE S.rowid=? ORDER BY "_L1 + order(),
            {group.key});
        QList<Namesakes> names;
        while (query.next())
            add(names, query.value(0).toLongLong(), query.value(1).toString());
        group.rows = inOrder(names, m_order);
    }
    return group.rows;
}

void EventModel::load()
{
    beginResetModel();
    m_rows.clear();
    m_groups = read();
    m_isLoaded = true;
    endResetModel();
}

bool EventModel::refresh()
{
    const QHash<qint64, QString> notes = m_notes;
    const Groups wanted = read();
    m_rows.clear();
    if (m_group != 0)
        follow({}, m_groups, wanted);
    for (qsizetype i = 0; i < wanted.size(); ++i) {
        if (m_groups[i]->isRead)
            follow(m_group != 0 ? index(int(i), 0) : QModelIndex(), m_groups[i]->rows,
                rows(*wanted[i]));
    }
    return m_notes != notes;
}

template<typename Item>
void EventModel::follow(const QModelIndex &parent, QList<Item> &now, const QList<Item> &wanted)
{
    constexpr bool isGroup = !std::is_same_v<Item, qint64>;
    const auto key = [](const Item &item) {
        if constexpr (isGroup)
            return item->key.toString();
        else
            return item;
    };
    const auto renumber = [&] {
        if constexpr (isGroup) {
            for (qsizetype i = 0; i < now.size(); ++i)
                now[i]->position = int(i);
        }
    };

    const auto isSame = [&key](
                            const Item &one, const Item &other) { return key(one) == key(other); };
    // Of a long list nearly all stays.
    const int same = int(std::ranges::mismatch(now, wanted, isSame).in1 - now.begin());
    QSet<decltype(key(Item()))> added;
    for (int row = same; row < wanted.size(); ++row)
        added.insert(key(wanted[row]));
    for (int row = int(now.size()) - 1; row >= same; --row) {
        if (added.remove(key(now[row])))
            continue;
        beginRemoveRows(parent, row, row);
        now.removeAt(row);
        renumber();
        endRemoveRows();
    }
    for (int row = same; row < wanted.size(); ++row) {
        if (row < now.size() && isSame(now[row], wanted[row]))
            continue;
        const auto old = std::find_if(now.cbegin() + row, now.cend(),
            [&](const Item &item) { return key(item) == key(wanted[row]); });
        if (old == now.cend()) {
            // Thousands may have come since somebody last looked.
            int last = row;
            while (last + 1 < wanted.size() && added.contains(key(wanted[last + 1])))
                ++last;
            beginInsertRows(parent, row, last);
            now = now.mid(0, row) + wanted.mid(row, last + 1 - row) + now.mid(row);
            renumber();
            endInsertRows();
            row = last;
        } else {
            const int from = int(old - now.cbegin());
            beginMoveRows(parent, from, from, parent, row);
            now.move(from, row);
            renumber();
            endMoveRows();
        }
    }
}

qint64 EventModel::id(const QModelIndex &index) const
{
    if (!index.isValid() || (m_group != 0 && !index.internalPointer()))
        return 0;
    const auto *group = static_cast<const Group *>(index.internalPointer());
    return (group ? group : m_groups.first().get())->rows.value(index.row());
}

QModelIndex EventModel::find(qint64 id) const
{
    for (int i = 0; i < m_groups.size(); ++i) {
        if (const qsizetype row = m_groups[i]->rows.indexOf(id); row >= 0)
            return index(int(row), 0, m_group != 0 ? index(i, 0) : QModelIndex());
    }
    return {};
}

bool EventModel::highlight(const QModelIndex &index)
{
    const qint64 id = this->id(index);
    const QString alarm = id != 0 && !m_list.isOfTreatments ? row(id).alarm : QString();
    return std::exchange(m_highlighted, alarm) != alarm;
}

QModelIndex EventModel::index(int row, int column, const QModelIndex &parent) const
{
    if (!hasIndex(row, column, parent))
        return {};
    return createIndex(row, column, parent.isValid() ? m_groups[parent.row()].get() : nullptr);
}

QModelIndex EventModel::parent(const QModelIndex &index) const
{
    const auto *group = static_cast<const Group *>(index.internalPointer());
    return group ? createIndex(group->position, 0, nullptr) : QModelIndex();
}

int EventModel::rowCount(const QModelIndex &parent) const
{
    if (!parent.isValid())
        return int(m_group != 0 ? m_groups.size() : m_groups.first()->rows.size());
    const bool isGroup = m_group != 0 && !parent.internalPointer() && parent.column() == 0;
    return isGroup ? int(rows(*m_groups[parent.row()]).size()) : 0;
}

bool EventModel::hasChildren(const QModelIndex &parent) const
{
    // Views ask it of every group, also of those that nobody sees.
    return !parent.isValid() || (m_group != 0 && !parent.internalPointer());
}

int EventModel::columnCount(const QModelIndex &) const
{
    return int(m_columns.size());
}

const EventModel::Row &EventModel::row(qint64 id) const
{
    if (const Row *known = m_rows.object(id))
        return *known;
    QStringList fields;
    for (const int column : m_columns)
        fields.append(QString(m_list.field(column)));
    fields.append(m_list.isOfTreatments ? u"T.ID_STATO_TRATTAMENTO, ''"_s
                                        : u"L.STATO_ULTIMO_TRATT_VAR, L.ID_TRATT_EVENTO"_s);
    QSqlQuery query = m_database.run(u"SELECT "_s + fields.join(u", "_s) + " FROM "_L1 + source()
            + " WHERE "_L1 + rowid() + "=?"_L1,
        {id});
    auto *row = new Row;
    const int count = int(m_columns.size());
    const bool isThere = query.next();
    for (int i = 0; i < count; ++i)
        row->values.append(isThere ? query.value(i) : QVariant());
    if (isThere) {
        row->state = query.value(count).toInt();
        row->alarm = query.value(count + 1).toString();
    }
    m_rows.insert(id, row);
    return *row;
}

QVariant EventModel::text(int column, const QVariant &value) const
{
    switch (EventColumn::of(column).kind) {
    case EventColumn::Icon: {
        const EventIcon *icon = EventIcon::of(column, value.toInt());
        return icon ? EventText(icon->text) : QString();
    }
    case EventColumn::Date: {
        const QDateTime time = value.toDateTime();
        return time.isValid() ? QLocale().toString(time.date(), QLocale::ShortFormat) + u' '
                + time.time().toString(u"HH:mm:ss"_s)
                              : QString();
    }
    default:
        return value;
    }
}

QVariant EventModel::data(const QModelIndex &index, int role) const
{
    const qint64 id = this->id(index);
    if (id == 0) {
        const bool isTitle = role == Qt::DisplayRole && index.column() == 0;
        if (!isTitle || !index.isValid())
            return {};
        const QVariant &value = m_groups[index.row()]->value;
        return QString(EventText(m_group) + ": "_L1 + text(m_group, value).toString());
    }
    if (role == Note)
        return m_notes.value(id);
    const Row &row = this->row(id);
    const int column = m_columns[index.column()];
    const QVariant &value = row.values[index.column()];
    const bool isIcon = EventColumn::of(column).kind == EventColumn::Icon;
    switch (role) {
    case Qt::DisplayRole:
        return isIcon ? QVariant() : text(column, value);
    case Qt::ToolTipRole:
    case Qt::AccessibleTextRole:
        return text(column, value);
    case Qt::DecorationRole:
        if (const EventIcon *icon = isIcon ? EventIcon::of(column, value.toInt()) : nullptr)
            return icon->picture();
        return {};
    case Qt::ForegroundRole:
        return row.state >= ToBeHandled && row.state <= Closed
            ? QColor(stateColours[row.state - 1].colour)
            : QVariant();
    case Qt::BackgroundRole:
        return !m_highlighted.isEmpty() && row.alarm == m_highlighted ? QColor(0xE3EFFB)
                                                                      : QVariant();
    case State:
        return row.state;
    default:
        return {};
    }
}

QVariant EventModel::headerData(int section, Qt::Orientation orientation, int role) const
{
    if (orientation == Qt::Horizontal && (role == Qt::DisplayRole || role == Qt::ToolTipRole))
        return EventText(m_columns[section]);
    return {};
}
