#include "objects/SkinArea.h"

#include "skin/SkinValue.h"
#include "toolkit/Numbers.h"

#include <QHash>

using namespace Qt::StringLiterals;

bool SkinArea::SetProp(const SkinValue &value)
{
    static const QHash<QString, double SkinArea::*> edges{{u"LEFT"_s, &SkinArea::left},
        {u"TOP"_s, &SkinArea::top}, {u"WIDTH"_s, &SkinArea::width},
        {u"HEIGHT"_s, &SkinArea::height}};
    const auto edge = edges.constFind(value.name.toUpper());
    if (edge == edges.cend() || SkinType(value.type) != SkinType::Number)
        return false;
    this->**edge = LeadingNumber(value.text);
    return true;
}
