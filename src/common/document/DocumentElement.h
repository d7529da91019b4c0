#pragma once

#include "common/document/Attributes.h"
#include "common/document/HexText.h"

#include <vector>

/// An element of a project document with all that it holds, while the document is being read.
struct DocumentElement
{
    QStringView name;
    QStringView text; ///< Without blanks around it.
    std::vector<AttributeItem> attributes;
    std::vector<DocumentElement> children;
    bool hasHexTexts = true; ///< Old documents hold all texts as they are.

    bool is(QLatin1StringView other) const
    {
        return name.size() == other.size() && name.compare(other, Qt::CaseInsensitive) == 0;
    }
    const DocumentElement *child(QLatin1StringView wanted) const
    {
        const auto found = std::find_if(
            children.begin(), children.end(), [&](const auto &c) { return c.is(wanted); });
        return found == children.end() ? nullptr : &*found;
    }
    /// In any letter case; empty when it isn't there.
    QStringView attribute(QLatin1StringView wanted) const
    {
        for (const AttributeItem &item : attributes) {
            if (item.Name.compare(wanted, Qt::CaseInsensitive) == 0)
                return item.Value;
        }
        return {};
    }

    /// The text that is stored as hexadecimal digits.
    QString decoded(QStringView value) const
    {
        return hasHexTexts ? HexToUnicodeStr(value) : value.toString();
    }
    QString decodedText() const { return decoded(text); }
};
