#include "editor/sheetimport/SheetImport.h"

#include "../FullDisk.h"

#include "common/document/DocumentLines.h"
#include "objects/Limits.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetPicture.h"
#include "objects/household/ElettroDLNK.h"
#include "project/BoundRows.h"
#include "project/ProjectFile.h"

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {
class SheetImportTest : public testing::Test
{
protected:
    SheetImportTest()
    {
        here.addSheet(u"Hall"_s);
        here.addSheet(u"Garden"_s);
        Tariffs tariffs;
        tariffs.Add({.ID = 1, .Description = u"Flat rate"_s});
        here.setTariffs(tariffs);
    }
    ~SheetImportTest() override { Limits::reset(); }

    QString write(const QString &name, int size = 0) const
    {
        QFile file(folder.filePath(name));
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(name.toLatin1().leftJustified(size));
        return file.fileName();
    }
    static QByteArray read(const QString &path)
    {
        QFile file(path);
        return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
    }

    /// Two sheets that lead to each other, with pictures, a tariff and an unknown object.
    std::shared_ptr<Project> makeOther() const
    {
        auto other = std::make_shared<Project>();
        Sheet &attic = *other->addSheet(u"Attic"_s);
        Sheet &hall = *other->addSheet(u"Hall"_s);
        other->addSheet(u"Cellar"_s);
        attic.Picture = *other->CopyImageToProject(write(u"plan"_s));
        attic.BackColor = 0x123456;
        Tariffs tariffs;
        tariffs.Add({.ID = 1, .Description = u"Night"_s});
        other->setTariffs(tariffs);

        auto *load = new ElettroDLNK;
        load->ActuatorVerBTariff = 1;
        attic.add(load);
        const QString strange = *other->CopyImageToProject(write(u"strange"_s));
        const QString name = QFileInfo(strange).fileName();
        attic.store({.tipo = u"Robot"_s,
            .lines = "<tipo>Robot</tipo>\r\n<picture>" + name.toLatin1() + "</picture>\r\n",
            .pictures = {name}});
        auto *picture = new SheetPicture;
        picture->Picture = *other->CopyImageToProject(write(u"lamp"_s));
        attic.add(picture);
        for (const auto &[sheet, target] : {std::pair(&attic, 2), {&hall, 1}, {&attic, 3}}) {
            auto *label = new SheetLabel;
            label->LinkType = LinkedDrawing::OneSheet;
            label->setLinkSheet(target);
            sheet->add(label);
        }
        return other;
    }
    static QStringList names(const Project &project)
    {
        QStringList names;
        for (const Sheet *sheet : project.sheets())
            names.append(sheet->Caption());
        return names;
    }

    QTemporaryDir folder;
    Project here;
};

TEST_F(SheetImportTest, SheetsComeOverWithAllThatBelongsToThem)
{
    SheetImport import(here);
    std::shared_ptr<Project> other = makeOther();
    ASSERT_TRUE(import.insert(other, other->sheet(1), 0));
    ASSERT_TRUE(import.insert(other, other->sheet(2), 3));
    import.move(1, 2); // The project's own order changes too.
    EXPECT_EQ(names(here).join(u' '), u"Hall Garden") << "nothing changes before it is confirmed";
    other.reset();
    EXPECT_TRUE(import.apply().isWhole);
    EXPECT_EQ(names(here).join(u' '), u"Attic Garden Hall -Hall");

    const QString file = folder.filePath(u"a.qvr"_s);
    ASSERT_EQ(ProjectFile::save(here, file), QString());
    const ProjectFile::Opened opened = ProjectFile::read(file);
    ASSERT_TRUE(opened.project) << opened.error.toStdString();
    const Project &project = *opened.project;
    const Sheet &attic = *project.sheetNamed(u"Attic");
    const Sheet &hall = *project.sheetNamed(u"-Hall");
    EXPECT_EQ(attic.BackColor, 0x123456);
    EXPECT_EQ(read(attic.Picture), "plan");

    ASSERT_EQ(attic.objects().size(), 4);
    const auto linkOf = [](const SheetObject *object) {
        return qobject_cast<const SheetLabel *>(object)->LinkSheet();
    };
    EXPECT_EQ(linkOf(attic.objects()[0]), 0) << "the cellar was left behind";
    EXPECT_EQ(linkOf(attic.objects()[1]), hall.number());
    EXPECT_EQ(linkOf(hall.objects()[0]), attic.number());
    EXPECT_EQ(read(qobject_cast<SheetPicture *>(attic.objects()[2])->Picture), "lamp");
    const auto *load = qobject_cast<ElettroDLNK *>(attic.objects()[3]);
    EXPECT_EQ(project.tariffs().Item(load->ActuatorVerBTariff)->Description, u"Night");
    ASSERT_EQ(attic.storedElements().size(), 1);
    const StoredElement &robot = attic.storedElements().first();
    EXPECT_EQ(robot.below, load);
    EXPECT_EQ(read(project.folder() + u'/' + robot.pictures.value(0)), "strange");
}

TEST_F(SheetImportTest, EachCopyOfATemplateLeadsToItsOwnSheets)
{
    const std::shared_ptr<Project> other = makeOther();
    SheetImport import(here);
    for (const int number : {1, 2, 3, 1, 2, 1})
        import.insert(other, other->sheet(number), int(import.sheets().size()));
    import.apply();
    const auto targetsOf = [this](const QString &name) {
        QStringList targets;
        for (const SheetObject *object : here.sheetNamed(name)->objects()) {
            if (const auto *const label = qobject_cast<const SheetLabel *>(object))
                targets.append(here.sheet(label->LinkSheet())->Caption());
        }
        return targets.join(u' ');
    };
    EXPECT_EQ(targetsOf(u"Attic"_s), u"Cellar -Hall");
    EXPECT_EQ(targetsOf(u"-Attic"_s), u"Cellar --Hall");
    EXPECT_EQ(targetsOf(u"--Attic"_s), u"Cellar --Hall") << "There is no third one.";
    EXPECT_EQ(targetsOf(u"-Hall"_s), u"Attic");
    EXPECT_EQ(targetsOf(u"--Hall"_s), u"-Attic");
}

TEST_F(SheetImportTest, OnAFullDiskTheProjectStaysAsItIs)
{
    const std::shared_ptr<Project> other = makeOther();
    other->sheet(2)->Picture = *other->CopyImageToProject(write(u"large"_s, 5000));
    here.setProjectModified(false);
    SheetImport import(here);
    for (const Sheet *sheet : other->sheets())
        import.insert(other, sheet, 0);
    const Tariffs tariffs = here.tariffs();
    {
        const FullDisk disk(4999);
        EXPECT_TRUE(import.apply().failure.contains(u"File too large"_s));
    }
    EXPECT_EQ(names(here).join(u' '), u"Hall Garden");
    EXPECT_TRUE(here.tariffs() == tariffs);
    EXPECT_FALSE(here.ProjectModified());
    EXPECT_EQ(import.apply().failure, QString());
    EXPECT_EQ(names(here).join(u' '), u"Cellar -Hall Attic Hall Garden");
}

TEST_F(SheetImportTest, TheExampleHouseArrivesWhole)
{
    const std::shared_ptr<Project> house =
        ProjectFile::read(QStringLiteral(EXAMPLES "/house.qvr")).project;
    ASSERT_TRUE(house);
    const qsizetype own = here.sheets().size();
    SheetImport import(here);
    for (const Sheet *sheet : house->sheets())
        import.insert(house, sheet, int(import.sheets().size()));
    import.apply();
    const QString file = folder.filePath(u"a.qvr"_s);
    ASSERT_EQ(ProjectFile::save(here, file), QString());
    const std::unique_ptr<Project> there = ProjectFile::read(file).project;

    const auto targetOf = [](const Project &project, LinkedDrawing &drawing) {
        const Sheet *const target = project.sheet(drawing.LinkSheet());
        drawing.setLinkSheet(0);
        return project.sheets().indexOf(target);
    };
    const auto documentOf = [](const SheetObject &object) {
        DocumentLines lines;
        BoundRows::of(object.kind()).write(object, lines, [](const QString &path) {
            return path.isEmpty() ? path : QString::number(qHash(read(path)));
        });
        return lines.document();
    };
    for (const Sheet *sheet : house->sheets()) {
        const Sheet &copy = *there->sheets()[house->sheets().indexOf(sheet) + own];
        EXPECT_EQ(read(copy.Picture), read(sheet->Picture));
        ASSERT_EQ(copy.objects().size(), sheet->objects().size());
        for (qsizetype i = 0; i < copy.objects().size(); ++i) {
            SheetObject *object = copy.objects()[i];
            if (auto *drawing = qobject_cast<LinkedDrawing *>(object)) {
                auto *original = qobject_cast<LinkedDrawing *>(sheet->objects()[i]);
                const bool isLink = original->LinkSheet() != 0;
                EXPECT_EQ(
                    targetOf(*there, *drawing), targetOf(*house, *original) + (isLink ? own : 0));
            }
            object->renumberTariffs([&](int number) {
                const Tariff *const tariff = there->tariffs().Item(number);
                return tariff ? Tariffs(house->tariffs()).find(*tariff) : number;
            });
            EXPECT_EQ(documentOf(*object), documentOf(*sheet->objects()[i]));
        }
    }
}

TEST_F(SheetImportTest, NamesStayUniqueAndTheLimitHolds)
{
    const std::shared_ptr<Project> other = makeOther();
    SheetImport import(here);
    Limits::set(u"MAXFOGLI"_s, 4);
    EXPECT_TRUE(import.insert(other, other->sheet(2), 2));
    EXPECT_TRUE(import.insert(other, other->sheet(2), 2));
    EXPECT_FALSE(import.insert(other, other->sheet(1), 2));
    EXPECT_EQ(import.sheets()[2].name, u"--Hall");
    EXPECT_FALSE(import.rename(2, u"garden"_s));
    EXPECT_TRUE(import.rename(2, u"Loft"_s));
    import.remove(3);
    import.apply();
    EXPECT_EQ(names(here).join(u' '), u"Hall Garden Loft");
}
} // namespace
