#pragma once

#include <QPalette>

/// The colour of texts, but fainter. On some desktops the palette's own shades can't be told from
/// the background.
inline QColor textShade(const QPalette &colours, float strength)
{
    QColor shade = colours.color(QPalette::Active, QPalette::Text);
    shade.setAlphaF(strength);
    return shade;
}
