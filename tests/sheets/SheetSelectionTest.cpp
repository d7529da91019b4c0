#include "sheets/SheetSelection.h"

#include "objects/drawing/SheetLabel.h"
#include "project/Project.h"

#include <QSignalSpy>

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(SheetSelectionTest, KeepsOneOfTheChosenObjectsCurrent)
{
    Project project;
    Sheet &sheet = *project.addSheet(u"Hall"_s);
    SheetObject *a = new SheetLabel;
    SheetObject *b = new SheetLabel;
    SheetObject *c = new SheetLabel;
    for (SheetObject *object : {a, b, c})
        sheet.add(object);
    SheetSelection selection;
    selection.setSheet(&sheet);
    const QSignalSpy changed(&selection, &SheetSelection::changed);

    selection.toggle({a});
    selection.toggle({b});
    EXPECT_EQ(selection.current(), a);
    selection.toggle({a, c});
    EXPECT_THAT(selection.objects(), ElementsAre(b, c));
    EXPECT_EQ(selection.current(), b);
    selection.select({c, b});
    EXPECT_EQ(selection.current(), c);
    EXPECT_EQ(changed.count(), 4);

    sheet.remove(c);
    EXPECT_EQ(selection.current(), b);
    selection.clear();
    EXPECT_THAT(selection.objects(), IsEmpty());
    selection.select(b);
    project.removeSheet(&sheet);
    EXPECT_EQ(selection.sheet(), nullptr);
    EXPECT_EQ(selection.current(), nullptr);
}
