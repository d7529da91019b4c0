#pragma once

#include "toolkit/Units.h"

#include <QBitmap>

/// Old pictures mark what is see-through by a colour. The picture without it; one that has
/// transparency of its own stays as it is.
inline QPixmap maskedPicture(QPixmap picture, int maskColour)
{
    if (!picture.isNull() && !picture.hasAlpha())
        picture.setMask(picture.createMaskFromColor(toColour(maskColour)));
    return picture;
}
