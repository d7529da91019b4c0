#include "objects/SkinPart.h"

#include "skin/SkinReader.h"

bool SetPartProp(QObject *object, std::span<const SkinPart> parts, const QString &name, int type,
    const QString &value, const QString &parent, const QString &grandparent,
    const QString &greatGrandparent)
{
    const QString around = parent % u'/' % grandparent % u'/' % greatGrandparent % u'/';
    for (const auto &[elements, property] : parts) {
        if (around.startsWith(elements, Qt::CaseInsensitive))
            return SetSkinProp(object, property + name, value, type);
    }
    return false;
}
