#pragma once

#include <QStringView>
#include <QVarLengthArray>

#include <algorithm>

struct AttributeItem
{
    QStringView Name;
    QStringView Value;
};

/// The attributes of an XML start tag in the order of the document.
class Attributes
{
public:
    /// The attribute of exactly that name, or null.
    const AttributeItem *Item(QStringView name) const
    {
        const auto item =
            std::find_if(begin(), end(), [&](const auto &a) { return a.Name == name; });
        return item == end() ? nullptr : item;
    }
    int Count() const { return int(m_items.size()); }
    const AttributeItem *begin() const { return m_items.cbegin(); }
    const AttributeItem *end() const { return m_items.cend(); }

private:
    friend class Parser;
    QVarLengthArray<AttributeItem, 24> m_items;
};
