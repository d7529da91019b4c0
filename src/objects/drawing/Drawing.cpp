#include "objects/drawing/Drawing.h"

#include "skin/SkinValue.h"
#include "toolkit/Members.h"

using namespace Qt::StringLiterals;

bool Drawing::SetProp(const SkinValue &value)
{
    const bool isDecimal = SkinType(value.type) == SkinType::Decimal;
    return LetProp(this, value.isIn("STDFONT"_L1) ? "Font."_L1 + value.name : value.name,
        isDecimal ? QString(value.text).replace(u',', u'.') : value.text);
}
