#include "toolkit/Units.h"

QRect toPixels(const QRectF &twips)
{
    return QRectF(twips.topLeft() / TwipsPerPixel, twips.size() / TwipsPerPixel).toRect();
}

QFont toPixels(QFont font)
{
    constexpr double twipsPerPoint = 20;
    font.setPixelSize(toPixels(std::clamp(font.pointSizeF(), 1.0, 1000.0) * twipsPerPoint));
    return font;
}

QColor toColour(int stored)
{
    const auto value = quint32(stored);
    if (!(value & 0x80000000U))
        return QColor(int(value & 0xFF), int((value >> 8) & 0xFF), int((value >> 16) & 0xFF));
    switch (value & 0xFF) {
    case 5:
    case 14:
    case 20:
        return QColor(0xFF, 0xFF, 0xFF);
    case 6:
    case 7:
    case 8:
    case 18:
    case 23:
        return QColor(0, 0, 0);
    case 13:
        return QColor(0, 0, 0x80);
    case 16:
    case 17:
        return QColor(0x80, 0x80, 0x80);
    case 24:
        return QColor(0xFF, 0xFF, 0xE1);
    default:
        return QColor(0xC0, 0xC0, 0xC0);
    }
}

int fromColour(const QColor &colour)
{
    return colour.red() | colour.green() << 8 | colour.blue() << 16;
}
