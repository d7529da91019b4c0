#pragma once

#include <QList>
#include <QString>

#include <algorithm>
#include <optional>
#include <tuple>
#include <vector>

class QObject;

/// What a member of an object is sorted by: numbers, also those in texts, by value and before
/// texts.
struct SortKey
{
    SortKey(const QObject *object, const QString &member);
    bool operator<(const SortKey &other) const;

    std::optional<double> number;
    QString text;
};

/// The same objects sorted by a member, with flag 1 by a second one within the first. Equal objects
/// keep their order.
template<typename T>
QList<T *> SortCollection(
    const QList<T *> &objects, const QString &first, const QString &second, int flag)
{
    struct Entry
    {
        SortKey first;
        SortKey second;
        T *object;
    };
    std::vector<Entry> entries;
    for (T *object : objects)
        entries.push_back({{object, first}, {object, flag == 1 ? second : first}, object});
    std::stable_sort(entries.begin(), entries.end(), [](const Entry &a, const Entry &b) {
        return std::tie(a.first, a.second) < std::tie(b.first, b.second);
    });
    QList<T *> sorted;
    for (const Entry &entry : entries)
        sorted.append(entry.object);
    return sorted;
}
