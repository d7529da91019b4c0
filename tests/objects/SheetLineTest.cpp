#include "objects/drawing/SheetLine.h"

#include <QSignalSpy>

#include <gtest/gtest.h>

TEST(SheetLineTest, IsMovedAndSizedByTheBoxOfItsEnds)
{
    SheetLine line;
    line.setEnds({300, 100}, {100, 400}); // Drawn from the upper right to the lower left.
    EXPECT_EQ(line.bounds(), QRectF(100, 100, 200, 300));

    const QSignalSpy edited(&line, &SheetObject::edited);
    line.moveTo({150, 90});
    EXPECT_EQ(QLineF(line.X1(), line.Y1(), line.X2(), line.Y2()), QLineF(350, 90, 150, 390));
    line.setWidth(500);
    EXPECT_EQ(QLineF(line.X1(), line.Y1(), line.X2(), line.Y2()), QLineF(650, 90, 150, 390));
    EXPECT_EQ(edited.count(), 2);
}
