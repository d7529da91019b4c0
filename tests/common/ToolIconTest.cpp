/*
 * Draws one tool icon under a light and a dark palette and demands that some pixel differs clearly
 * in lightness from the window behind it.
 */
#include "common/ToolIcon.h"

#include <gtest/gtest.h>

#include <QGuiApplication>
#include <QImage>
#include <QPalette>

using namespace Qt::StringLiterals;

TEST(ToolIconTest, LinesAreSeenOnLightAndDarkDesktops)
{
    const QPalette before = QGuiApplication::palette();
    for (const QColor &window : {QColor(0xEFEFEF), QColor(0x2D2D2D)}) {
        QGuiApplication::setPalette(QPalette(window));
        const QImage letter = toolIcon(u"btLabel"_s).pixmap(24).toImage();
        int contrast = 0;
        for (int y = 0; y < letter.height(); ++y) {
            for (int x = 0; x < letter.width(); ++x) {
                const QColor pixel = letter.pixelColor(x, y);
                // Half-transparent pixels blend with the window, so their own colour says little
                // about what is seen. Without any opaque pixel the contrast stays 0 and the test
                // fails.
                if (pixel.alpha() == 255)
                    contrast = std::max(contrast, std::abs(pixel.lightness() - window.lightness()));
            }
        }
        EXPECT_GT(contrast, 80) << qPrintable(window.name());
    }
    QGuiApplication::setPalette(before);
}
