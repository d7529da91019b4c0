#pragma once

#include <QColor>
#include <QFont>
#include <QRect>

// Positions and sizes are twips, 15 to the pixel on every screen, since project files hold twips.

constexpr int TwipsPerPixel = 15;

constexpr int toPixels(double twips)
{
    return int(twips >= 0 ? twips / TwipsPerPixel + 0.5 : twips / TwipsPerPixel - 0.5);
}

constexpr int toTwips(int pixels)
{
    return pixels * TwipsPerPixel;
}

constexpr QRectF toTwips(const QRect &pixels)
{
    return {QPointF(pixels.topLeft()) * TwipsPerPixel, QSizeF(pixels.size()) * TwipsPerPixel};
}

QRect toPixels(const QRectF &twips);

/// The font in a size that is the same on every screen, as twips are.
QFont toPixels(QFont font);

/// Colours are stored as numbers with red in the low byte; with the top bit set the low byte names
/// a system colour, which is fixed here so that a project looks the same everywhere.
QColor toColour(int stored);
int fromColour(const QColor &colour);
