#include "project/Project.h"

#include "objects/Limits.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetLine.h"
#include "skin/Skin.h"

using namespace Qt::StringLiterals;

TEST(TariffsTest, FamilyIsReplacedByAnother)
{
    Tariffs own;
    Tariffs edited;
    for (const auto &[ID, family] : {std::pair(1, 1), {2, 2}, {3, 2}})
        own.Add({.ID = ID, .TariffFamilies = family});
    for (const int ID : {3, 4})
        edited.Add({.ID = ID, .TariffValue = 0.5, .TariffFamilies = 2});
    own.UnionTo(edited, 2);

    QList<int> ids;
    for (const Tariff &tariff : own)
        ids << tariff.ID;
    EXPECT_EQ(ids, QList({1, 3, 4}));
    EXPECT_EQ(own.Item(3)->TariffValue, 0.5);

    own.CopyTo(edited, 1);
    EXPECT_EQ(edited.Count(), 1);
    own.UnionTo(own, 0);
    EXPECT_EQ(own.Count(), 3);
}

TEST(ProjectTest, SheetsAreKnownByNumberAndNamedOnce)
{
    Project project;
    Sheet *const hall = project.addSheet(u"Hall"_s, 3);
    Sheet *const other = project.addSheet(u"hall"_s);
    EXPECT_EQ(other->number(), 1);
    EXPECT_EQ(other->Caption(), u"-hall"_s);
    EXPECT_FALSE(project.addSheet(u"Taken"_s, 3));
    EXPECT_FALSE(project.renameSheet(other, u"HALL"_s));

    auto *const link = new SheetLabel;
    ASSERT_TRUE(hall->add(link));
    link->setLinkSheet(other->number());
    link->LinkType = LinkedDrawing::OneSheet;
    project.removeSheet(other);
    EXPECT_EQ(link->LinkSheet(), 0);
    EXPECT_EQ(link->LinkType, LinkedDrawing::None);
}

TEST(ProjectTest, ObjectsAreNumberedByKindAndStackedTogether)
{
    Limits::set(u"MAXLABEL4LAYER"_s, 2);
    Project project;
    Sheet *const sheet = project.addSheet(u"1"_s);
    auto *const first = new SheetLabel;
    auto *const line = new SheetLine;
    auto *const second = new SheetLabel;
    for (SheetObject *object : QList<SheetObject *>{first, line, second})
        ASSERT_TRUE(sheet->add(object));
    SheetLabel tooMany;
    EXPECT_FALSE(sheet->add(&tooMany));
    Limits::reset();

    EXPECT_EQ(sheet->objects(), QList<SheetObject *>({second, line, first}));
    EXPECT_EQ(second->Index, 2);
    EXPECT_EQ(line->Index, 1);
    sheet->bringToFront({first});
    sheet->remove(second);
    EXPECT_EQ(sheet->objects(), QList<SheetObject *>({first, line}));

    project.setFile(u"/a.qvr"_s);
    EXPECT_FALSE(project.ProjectModified());
    line->setX2(300);
    EXPECT_TRUE(project.ProjectModified());
}

TEST(ProjectTest, ANewSheetHasTheColourOfTheSkin)
{
    const QTemporaryDir folder;
    QFile skin(folder.filePath(u"skin.xml"_s));
    ASSERT_TRUE(skin.open(QIODevice::WriteOnly));
    skin.write("<QUORVANE_SKIN><synoptic><working_area><SHEET><BackColor TYPE=\"4\">1234"
               "</BackColor></SHEET></working_area></synoptic></QUORVANE_SKIN>");
    skin.close();
    Skin::active().read(folder.path(), folder.path());
    Project project;
    EXPECT_EQ(project.addSheet(u"Hall"_s)->BackColor, 1234);
    Skin::active().forget();
}
