#include "sheets/design/GridDots.h"

#include <QPainter>

void GridDots::paintEvent(QPaintEvent *)
{
    if (!ProgramSettings::VediGriglia)
        return;
    QPixmap tile(distance(), distance());
    tile.fill(Qt::transparent);
    QPainter(&tile).fillRect(0, 0, 1, 1, Qt::black);
    QPainter(this).drawTiledPixmap(rect(), tile);
}
