#pragma once

#include <QList>
#include <QString>

#include <memory>

/// Objects in the order in which they were added. They are found by their position, from 1, or by
/// the key that they were added under, in any letter case.
template<typename T> class KeyedCollection
{
public:
    int Count() const { return int(m_items.size()); }
    std::shared_ptr<T> Item(int position) const { return m_items.value(position - 1).second; }
    std::shared_ptr<T> Item(const QString &key) const { return Item(find(key)); }
    void Remove(int position)
    {
        if (position >= 1 && position <= Count())
            m_items.removeAt(position - 1);
    }
    void Remove(const QString &key) { Remove(find(key)); }
    void Clear() { m_items.clear(); }

    void Add(const std::shared_ptr<T> &item, const QString &key = {})
    {
        m_items.append({key, item});
    }

private:
    int find(const QString &key) const
    {
        for (int position = 1; !key.isEmpty() && position <= Count(); ++position) {
            if (m_items[position - 1].first.compare(key, Qt::CaseInsensitive) == 0)
                return position;
        }
        return 0;
    }

    QList<std::pair<QString, std::shared_ptr<T>>> m_items;
};
