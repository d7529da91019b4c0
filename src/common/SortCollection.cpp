#include "common/SortCollection.h"

#include "toolkit/Members.h"
#include "toolkit/Numbers.h"

SortKey::SortKey(const QObject *object, const QString &member)
    : text(GetProp(object, member).value_or(QVariant()).toString())
{
    number = wholeNumber(text);
}

bool SortKey::operator<(const SortKey &other) const
{
    if (number && other.number)
        return *number < *other.number;
    if (number || other.number)
        return number.has_value();
    return text.compare(other.text, Qt::CaseInsensitive) < 0;
}
