#include "objects/SkinArea.h"

#include "toolkit/Numbers.h"

#include <QHash>

using namespace Qt::StringLiterals;

bool SkinArea::SetProp(const QString &name, int type, const QString &value)
{
    static const QHash<QString, double SkinArea::*> edges{{u"LEFT"_s, &SkinArea::left},
        {u"TOP"_s, &SkinArea::top}, {u"WIDTH"_s, &SkinArea::width},
        {u"HEIGHT"_s, &SkinArea::height}};
    const auto edge = edges.constFind(name.toUpper());
    if (edge == edges.cend() || type != 2)
        return false;
    this->**edge = LeadingNumber(value);
    return true;
}
