#include "objects/drawing/Drawing.h"

#include "toolkit/Members.h"

using namespace Qt::StringLiterals;

bool Drawing::SetProp(const QString &name, int type, const QString &value, const QString &parent,
    const QString &, const QString &)
{
    const bool isFont = parent.compare("STDFONT"_L1, Qt::CaseInsensitive) == 0;
    const bool isDecimal = type == 8;
    return LetProp(this, isFont ? "Font."_L1 + name : name,
        isDecimal ? QString(value).replace(u',', u'.') : value);
}
