#include "toolkit/PropertyModel.h"

#include "toolkit/Units.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {
bool allows(const PropertyModel::Row &row, const QVariant &value)
{
    using enum PropertyModel::Editor;
    switch (row.editor) {
    case None:
    case Button:
        return false;
    case Number: {
        bool isNumber = false;
        const int number = value.toInt(&isNumber);
        return isNumber && number >= row.least && number <= row.greatest;
    }
    case Text: {
        const QString text = value.toString();
        const QRegularExpression others("[^"_L1 + row.characters + "]"_L1);
        return text.size() <= row.greatest && (row.characters.isEmpty() || !text.contains(others));
    }
    case List:
        return std::any_of(row.choices.begin(), row.choices.end(),
            [&](const auto &choice) { return choice.selectable && choice.value == value; });
    case Colour:
    case Font:
        return true;
    }
    return false;
}

QString shownText(const PropertyModel::Row &row)
{
    using enum PropertyModel::Editor;
    if (!row.value.isValid())
        return {};
    if (row.editor == Colour)
        return toColour(row.value.toInt()).name().toUpper();
    if (row.editor == Font) {
        const QFont font = row.value.value<QFont>();
        return font.family() % u' ' % QString::number(font.pointSizeF());
    }
    // What a project holds may stand in no list.
    const auto choice = std::find_if(row.choices.begin(), row.choices.end(),
        [&](const auto &choice) { return choice.value == row.value; });
    const QString text = choice == row.choices.end() ? row.value.toString() : choice->caption;
    return row.masked ? QString(text.size(), u'\u2022') : text;
}

bool haveSameKeys(const QList<PropertyModel::Row> &a, const QList<PropertyModel::Row> &b)
{
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
        [](const auto &x, const auto &y) { return x.key == y.key; });
}
} // namespace

void PropertyModel::setRows(const QList<Category> &categories)
{
    const bool isSame =
        std::equal(categories.begin(), categories.end(), m_categories.begin(), m_categories.end(),
            [](const Category &a, const Category &b) { return a.caption == b.caption; });
    if (!isSame) {
        beginResetModel();
        m_categories = categories;
        endResetModel();
        return;
    }
    for (int i = 0; i < categories.size(); ++i)
        setRows(i, categories[i].rows);
}

void PropertyModel::setRows(int category, const QList<Row> &rows)
{
    QList<Row> &shown = m_categories[category].rows;
    const QModelIndex parent = index(category, 0);
    if (!haveSameKeys(shown, rows)) {
        if (!shown.isEmpty()) {
            beginRemoveRows(parent, 0, int(shown.size()) - 1);
            shown.clear();
            endRemoveRows();
        }
        if (!rows.isEmpty()) {
            beginInsertRows(parent, 0, int(rows.size()) - 1);
            shown = rows;
            endInsertRows();
        }
        return;
    }
    for (int i = 0; i < rows.size(); ++i) {
        if (shown[i] == rows[i])
            continue;
        shown[i] = rows[i];
        emit dataChanged(index(i, 0, parent), index(i, 0, parent));
        emit dataChanged(index(i, 1, parent), index(i, 1, parent));
    }
}

const PropertyModel::Row *PropertyModel::row(const QModelIndex &index) const
{
    return index.internalId() == 0 ? nullptr
                                   : &m_categories[int(index.internalId()) - 1].rows[index.row()];
}

QModelIndex PropertyModel::indexOf(const QString &key) const
{
    for (int i = 0; i < m_categories.size(); ++i) {
        const QList<Row> &rows = m_categories[i].rows;
        for (int j = 0; j < rows.size(); ++j) {
            if (rows[j].key == key)
                return index(j, 1, index(i, 0));
        }
    }
    return {};
}

QVariant PropertyModel::value(const QString &key) const
{
    const Row *found = row(key);
    return found ? found->value : QVariant();
}

void PropertyModel::setReadOnly(bool readOnly)
{
    m_readOnly = readOnly;
}

// The internal number of a row is that of its category, from 1; a category has 0.

QModelIndex PropertyModel::index(int row, int column, const QModelIndex &parent) const
{
    if (!hasIndex(row, column, parent))
        return {};
    return createIndex(row, column, parent.isValid() ? quintptr(parent.row() + 1) : 0);
}

QModelIndex PropertyModel::parent(const QModelIndex &index) const
{
    return index.internalId() == 0 ? QModelIndex()
                                   : createIndex(int(index.internalId()) - 1, 0, quintptr(0));
}

int PropertyModel::rowCount(const QModelIndex &parent) const
{
    if (!parent.isValid())
        return int(m_categories.size());
    return parent.internalId() == 0 && parent.column() == 0
        ? int(m_categories[parent.row()].rows.size())
        : 0;
}

Qt::ItemFlags PropertyModel::flags(const QModelIndex &index) const
{
    const Row *const shown = row(index);
    if (shown && !shown->enabled)
        return Qt::ItemIsSelectable;
    const bool isEditable = shown && shown->editor != Editor::None && !m_readOnly;
    return Qt::ItemIsSelectable | Qt::ItemIsEnabled
        | (isEditable ? Qt::ItemIsEditable : Qt::NoItemFlags);
}

QVariant PropertyModel::data(const QModelIndex &index, int role) const
{
    const Row *const shown = row(index);
    if (index.column() == 0) {
        if (role == Qt::DisplayRole)
            return shown ? shown->caption : m_categories[index.row()].caption;
        return {};
    }
    if (!shown)
        return {};
    if (role == Qt::DisplayRole)
        return shownText(*shown);
    if (role == Qt::EditRole)
        return shown->value;
    if (role == Qt::DecorationRole && shown->editor == Editor::Colour && shown->value.isValid())
        return toColour(shown->value.toInt());
    return {};
}

bool PropertyModel::setData(const QModelIndex &index, const QVariant &value, int role)
{
    const Row *const shown = role == Qt::EditRole ? row(index) : nullptr;
    if (!shown || !(flags(index) & Qt::ItemIsEditable) || shown->value == value
        || !allows(*shown, value))
        return false;
    m_categories[index.parent().row()].rows[index.row()].value = value;
    emit dataChanged(index, index);
    emit edited(QString(shown->key), value); // The row may be gone after it.
    return true;
}
