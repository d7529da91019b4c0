#include "objects/ValueLists.h"

#include "common/Language.h"

QString ValueLists::text(const ValueList &list, int value)
{
    for (const ValueRange &range : list) {
        const int place = value - range.value;
        if (range.text != 0 && place >= 0 && place < range.count)
            return GetLangString(range.text + place);
    }
    return QString::number(value);
}
