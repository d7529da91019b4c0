#include "sheets/AlignSelection.h"

#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetLine.h"

#include <gtest/gtest.h>

TEST(AlignSelectionTest, LinesUpByTheReference)
{
    using enum Alignment;
    const SheetGeometry sheet({1500, 1500}, 5);
    const QRectF visible(1500, 3000, 9000, 6000);
    const struct
    {
        Alignment how;
        Qt::Orientations axes;
        QRectF reference, box, line; ///< Of a line drawn upwards.
    } cases[] = {
        {Near, Qt::Vertical, {100, 300, 400, 600}, {2000, 300, 500, 300}, {100, 300, 300, 500}},
        {Far, Qt::Horizontal, {100, 300, 400, 600}, {0, 1000, 500, 300}, {200, 1500, 300, 500}},
        {Middle, Qt::Vertical, {100, 1000, 400, 500}, {2000, 1050, 500, 300}, {100, 900, 300, 500}},
        {Centre, Qt::Vertical, {100, 5475, 400, 1000}, {2000, 5850, 500, 300},
            {100, 5700, 300, 500}},
        {Extent, Qt::Horizontal, {100, 300, 1200, 600}, {2000, 1000, 1200, 300},
            {100, 1500, 1175, 500}},
        {Extent, Qt::Horizontal | Qt::Vertical, {100, 300, 1200, 0}, {2000, 1000, 1200, 300},
            {100, 1500, 1175, 500}},
    };
    for (const auto &[how, axes, wanted, boxWanted, lineWanted] : cases) {
        SheetLabel reference, box;
        SheetLine line;
        reference.setBounds(how == Centre ? QRectF(100, 1000, 400, 1000) : wanted);
        box.setBounds({2000, 1000, 500, 300});
        line.setEnds({400, 1500}, {100, 2000});
        AlignSelection({&box, &reference, &line}, reference, how, axes, visible, sheet);
        EXPECT_EQ(reference.bounds(), wanted) << int(how);
        EXPECT_EQ(box.bounds(), boxWanted) << int(how);
        EXPECT_EQ(line.bounds(), lineWanted) << int(how) << ' ' << line.Width();
        EXPECT_GT(line.X1(), line.X2()) << "it keeps its direction";
    }
}
