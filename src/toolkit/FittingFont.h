#pragma once

#include <QFont>

/// Makes the font smaller until `fits(font)`: languages differ in length, the places of controls
/// don't. False when even the smallest that can be read is too large.
template<typename Fits> bool FitFont(QFont &font, const Fits &fits)
{
    constexpr double smallest = 6;
    while (!fits(font)) {
        if (font.pointSizeF() <= smallest)
            return false;
        const double size = font.pointSizeF();
        const bool isHuge = size > 40;
        font.setPointSizeF(std::max(smallest, isHuge ? size * 0.8 : size - 0.5));
    }
    return true;
}
