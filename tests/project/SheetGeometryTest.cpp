#include "project/SheetGeometry.h"

#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetLine.h"
#include "project/Outline.h"

#include <gtest/gtest.h>

namespace {
using enum SheetGeometry::Sizing;

/// 6000 by 3000 twips with a grid of 75.
const SheetGeometry sheet({400, 200}, 5);

TEST(SheetGeometryTest, SnapsTowardNothing)
{
    for (const auto &[value, snapped] :
        {std::pair(100, 75), {150, 150}, {149, 75}, {74, 0}, {-10, 0}, {-80, -75}})
        EXPECT_EQ(sheet.snap(value), snapped) << value;
}

TEST(SheetGeometryTest, KeepsAGroupOnTheSheetByOneOffset)
{
    const struct
    {
        QPointF way;
        QRectF group;
        QPointF allowed;
    } cases[] = {
        {{75, -75}, {150, 150, 300, 300}, {75, -75}},
        {{-300, -300}, {150, 100, 300, 300}, {-150, -100}},
        {{9000, 9000}, {150, 100, 300, 300}, {5550, 2600}},
        {{75, 75}, {-100, 2900, 300, 300}, {75, 0}}, // Sticks out already.
        {{-75, -75}, {-100, 2900, 300, 300}, {0, -75}},
    };
    for (const auto &[way, group, allowed] : cases)
        EXPECT_EQ(sheet.limited(way, group), allowed) << group.x() << ' ' << way.x();
}

TEST(SheetGeometryTest, PullsObjectsInsideAtTheFarEdges)
{
    EXPECT_EQ(sheet.pulledInside({10, 10, 900, 900}), QRectF(10, 10, 900, 900));
    EXPECT_EQ(sheet.pulledInside({5900, 2900, 910, 910}), QRectF(5025, 2025, 910, 910));
    EXPECT_EQ(sheet.pulledInside({0, 0, 6100, 900}).x(), -75);
}

TEST(SheetGeometryTest, ResizesByACornerWithinTheSheet)
{
    const QRectF box(1010, 1010, 1200, 600);
    const struct
    {
        const char *what;
        Qt::Corner corner;
        QPointF way;
        SheetGeometry::Sizing how;
        QRectF result;
    } cases[] = {
        {"no drag", Qt::TopLeftCorner, {0, 0}, Proportion, box},
        {"far corner", Qt::BottomRightCorner, {75, 150}, Corner, {1010, 1010, 1275, 750}},
        {"near corner", Qt::TopLeftCorner, {75, -150}, Corner, {1085, 860, 1125, 750}},
        {"mixed", Qt::TopRightCorner, {75, 75}, Corner, {1010, 1085, 1275, 525}},
        {"smallest", Qt::BottomLeftCorner, {3000, -3000}, Corner, {1910, 1010, 300, 300}},
        {"top of the sheet", Qt::TopLeftCorner, {-3000, -3000}, Corner, {0, 0, 2210, 1610}},
        {"end of the sheet", Qt::BottomRightCorner, {9000, 9000}, Corner, {1010, 1010, 4990, 1990}},
        {"both sides", Qt::BottomRightCorner, {75, -75}, Centre, {935, 1085, 1350, 450}},
        {"both, smallest", Qt::BottomRightCorner, {-900, 0}, Centre, {1460, 1010, 300, 600}},
        {"both, edge", Qt::BottomRightCorner, {3000, 0}, Centre, {0, 1010, 3220, 600}},
        {"width leads", Qt::BottomRightCorner, {300, 75}, Proportion, {1010, 1010, 1500, 750}},
        {"height leads", Qt::TopLeftCorner, {0, -150}, Proportion, {710, 860, 1500, 750}},
        {"least height", Qt::BottomRightCorner, {-900, 0}, Proportion, {1010, 1010, 600, 300}},
        {"room below", Qt::BottomRightCorner, {4500, 0}, Proportion, {1010, 1010, 3980, 1950}},
    };
    for (const auto &[what, corner, way, how, result] : cases) {
        const QRectF got = sheet.resized(box, corner, way, how);
        EXPECT_EQ(got, result) << what << ' ' << got.x() << ' ' << got.y() << ' ' << got.width()
                               << ' ' << got.height();
    }
}

TEST(OutlineTest, LinesAreHitWhereTheyAreDrawn)
{
    SheetLine line;
    line.setEnds({100, 710}, {1000, 710}); // Level, and off the grid.
    EXPECT_TRUE(Outline::of(line).isHit({500, 750}));
    EXPECT_FALSE(Outline::of(line).isHit({500, 760}));
    EXPECT_FALSE(Outline::of(line).isHit({1050, 710}));
    line.setBorderWidth(20);
    EXPECT_TRUE(Outline::of(line).isHit({500, 855}));

    SheetLabel label;
    label.setBounds({150, 150, 300, 300});
    EXPECT_TRUE(Outline::of(label).isHit({150, 150}));
    EXPECT_FALSE(Outline::of(label).isHit({450, 200}));
}

TEST(OutlineTest, ALineIsSizedByItsEnds)
{
    SheetLine line;
    line.setEnds({100, 700}, {1000, 100});
    Outline::of(line).resized(1, {75, -300}, Corner, sheet).applyTo(line);
    EXPECT_EQ(QLineF(line.X1(), line.Y1(), line.X2(), line.Y2()), QLineF(100, 700, 1075, 0));
}
} // namespace
