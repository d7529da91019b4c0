#include "sheets/design/GridDots.h"

#include "common/ProgramSettings.h"

#include <QPainter>

void GridDots::paintEvent(QPaintEvent *)
{
    if (!ProgramSettings::VediGriglia)
        return;
    const int distance = 2 * ProgramSettings::GridWidth;
    QPixmap tile(distance, distance);
    tile.fill(Qt::transparent);
    QPainter(&tile).fillRect(0, 0, 1, 1, Qt::black);
    QPainter(this).drawTiledPixmap(rect(), tile);
}
