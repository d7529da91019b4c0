#include "FloorPlan.h"

#include <QPainter>

namespace {

constexpr int wall = 6;

QColor colourOf(Ground ground)
{
    switch (ground) {
    case Ground::Terrace:
        return 0xEFEAE1;
    case Ground::Lawn:
        return 0xE3EEDC;
    case Ground::Roof:
        return 0xDCE2E8;
    default:
        return Qt::white;
    }
}

bool hasWalls(const Area &area)
{
    return area.ground == Ground::Room || area.ground == Ground::Roof;
}

/// A thin rectangle on a wall, as thick as the wall.
QRectF opening(const QRect &place)
{
    constexpr double half = wall / 2.0;
    const bool isLevel = place.height() == 0;
    return isLevel ? QRectF(place).adjusted(0, -half, 0, half)
                   : QRectF(place).adjusted(-half, 0, half, 0);
}

void drawPanel(QPainter &painter, const QRect &place)
{
    painter.setPen(QColor(0xD3DAE1));
    painter.setBrush(Qt::white);
    painter.drawRoundedRect(QRectF(place).adjusted(0.5, 0.5, -0.5, -0.5), 12, 12);
}

/// A roof as it looks from above: two slopes.
void drawRoof(QPainter &painter, const QRect &place)
{
    painter.fillRect(place.adjusted(0, place.height() / 2, 0, 0), QColor(0xCED6DE));
}

void drawArea(QPainter &painter, const Area &area)
{
    if (area.ground == Ground::Panel)
        return drawPanel(painter, area.place);
    painter.fillRect(area.place, colourOf(area.ground));
    if (area.ground == Ground::Roof)
        drawRoof(painter, area.place);
}

void drawTree(QPainter &painter, const QRect &place)
{
    painter.setPen(QPen(QColor(0xB4CFA6), 2));
    painter.setBrush(QColor(0xCDE0C2));
    painter.drawEllipse(place);
    painter.drawEllipse(place.center(), 3, 3);
}

void drawDoor(QPainter &painter, const QRect &place)
{
    painter.fillRect(opening(place), Qt::white);
    const QPoint hinge = place.topLeft();
    const bool isLevel = place.height() == 0;
    const int leaf = std::max(place.width(), place.height());
    constexpr int quarter = 90 * 16;
    painter.setPen(QPen(QColor(0xB9C3CD), 1.5));
    painter.setBrush(Qt::NoBrush);
    painter.drawLine(hinge, hinge - (isLevel ? QPoint(0, leaf) : QPoint(leaf, 0)));
    painter.drawArc(QRect(hinge - QPoint(leaf, leaf), QSize(2 * leaf, 2 * leaf)),
        isLevel ? 0 : 2 * quarter, quarter);
}

void drawWindow(QPainter &painter, const QRectF &place)
{
    painter.setPen(QColor(0x6B7A8A));
    painter.setBrush(QColor(0xCFE6F7));
    painter.drawRect(place.adjusted(0.5, 0.5, -0.5, -0.5));
}

} // namespace

QImage drawFloorPlan(const Floor &floor)
{
    QImage image(sheetSize, QImage::Format_RGB32);
    image.fill(0xFFEDF0F3);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);

    for (const Area &area : floor.areas)
        drawArea(painter, area);
    for (const QRect &tree : floor.trees)
        drawTree(painter, tree);

    painter.setPen(QPen(QColor(0x6B7A8A), wall, Qt::SolidLine, Qt::SquareCap, Qt::MiterJoin));
    painter.setBrush(Qt::NoBrush);
    for (const Area &area : floor.areas) {
        if (hasWalls(area))
            painter.drawRect(area.place);
    }
    for (const QRect &door : floor.doors)
        drawDoor(painter, door);
    for (const QRect &window : floor.windows)
        drawWindow(painter, opening(window));
    return image;
}
