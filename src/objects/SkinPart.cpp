#include "objects/SkinPart.h"

#include "skin/SkinReader.h"
#include "skin/SkinValue.h"

bool SetPartProp(QObject *object, std::span<const SkinPart> parts, const SkinValue &value)
{
    const QString around =
        value.parent % u'/' % value.grandparent % u'/' % value.greatGrandparent % u'/';
    for (const auto &[elements, property] : parts) {
        if (around.startsWith(elements, Qt::CaseInsensitive))
            return SetSkinProp(object, value, property);
    }
    return false;
}
