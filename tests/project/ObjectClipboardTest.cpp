#include "project/ObjectClipboard.h"

#include "../FullDisk.h"
#include "FilledObject.h"

#include "common/Folders.h"
#include "common/document/DocumentLines.h"
#include "objects/Limits.h"
#include "objects/airconditioning/IrSplit.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetLine.h"
#include "objects/drawing/SheetPicture.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/household/ElettroDLNK.h"
#include "project/Project.h"
#include "toolkit/Units.h"

#include <QDir>

using namespace Qt::StringLiterals;
using namespace testing;

namespace {

class ObjectClipboardTest : public Test
{
protected:
    ~ObjectClipboardTest() override { Limits::reset(); }

    static std::unique_ptr<Project> makeProject()
    {
        auto project = std::make_unique<Project>();
        project->addSheet(u"Hall"_s);
        return project;
    }
    static Sheet &hall(const Project &project) { return *project.sheets().first(); }

    template<typename Object> static Object *add(const Project &project, const QRectF &bounds = {})
    {
        auto *object = new Object;
        object->setBounds(bounds);
        EXPECT_TRUE(hall(project).add(object));
        return object;
    }

    /// What a project document holds of the object, with its pictures themselves.
    static QByteArray documentOf(const SheetObject &object)
    {
        DocumentLines lines;
        BoundRows::of(object.kind()).write(object, lines, [](const QString &path) -> QString {
            QFile file(path);
            return file.open(QFile::ReadOnly) ? QString::fromLatin1(file.readAll()) : QString();
        });
        return lines.document();
    }

    std::unique_ptr<Project> here = makeProject();
    std::unique_ptr<Project> there = makeProject();
    ObjectClipboard clipboard;
};

TEST_F(ObjectClipboardTest, EveryKindArrivesWholeInAnotherProject)
{
    const QString picture = here->folder() + u"/a.gif"_s;
    QFile file(picture);
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write("picture");
    file.close();
    QHash<const ObjectKind *, QByteArray> documents;
    for (const ObjectKind &kind : ObjectKind::all()) {
        SheetObject *object = kind.maker.create(nullptr);
        FillObject(*object, picture);
        if (auto *drawing = qobject_cast<LinkedDrawing *>(object))
            drawing->setLinkSheet(0);
        if (auto *unit = qobject_cast<IrSplit *>(object))
            unit->SetSingleConfig(
                {u"{M}"_s, u"Arctic <1>"_s, u"{B}"_s, u"Polar"_s, false, {}}, 2, {});
        if (auto *load = qobject_cast<ElettroDLNK *>(object))
            load->ActuatorVerBTariff = 0;
        ASSERT_TRUE(hall(*here).add(object));
        documents.insert(&kind, documentOf(*object));
    }
    const QList<SheetObject *> objects = hall(*here).objects();
    ASSERT_EQ(clipboard.copy(*here, hall(*here), objects), QString());
    here.reset();

    const ObjectClipboard::Pasted pasted = clipboard.paste(*there, hall(*there), {});
    EXPECT_EQ(pasted.full, nullptr);
    EXPECT_EQ(pasted.objects.size(), ObjectKind::all().size());
    for (const SheetObject *object : pasted.objects)
        EXPECT_EQ(documentOf(*object), documents.value(&object->kind())) << object->kind().tipo;
}

TEST_F(ObjectClipboardTest, LinksLeadToTheirOwnSheetOrNowhere)
{
    Sheet *const cellar = here->addSheet(u"Cellar"_s);
    here->addSheet(u"Attic"_s);
    for (const int target : {1, 2, 3})
        add<SheetLabel>(*here)->setLinkSheet(target);
    clipboard.copy(*here, hall(*here), hall(*here).objects());
    const auto pastedLinks = [this](Project &project) {
        QList<int> links;
        for (const SheetObject *object : clipboard.paste(project, hall(project), {}).objects)
            links.append(qobject_cast<const SheetLabel *>(object)->LinkSheet());
        return links;
    };
    here->renameSheet(here->sheet(3), u"Loft"_s);
    here->removeSheet(cellar);
    here->addSheet(u"Cellar"_s);
    EXPECT_THAT(pastedLinks(*here), ElementsAre(1, 0, 3));

    there->addSheet(u"cellar"_s);
    there->addSheet(u"Garage"_s);
    there->addSheet(u"Attic"_s);
    EXPECT_THAT(pastedLinks(*there), ElementsAre(1, 2, 0));
}

TEST_F(ObjectClipboardTest, LoadsAndMetersKeepTheirTariff)
{
    const auto tariffs = [](std::initializer_list<Tariff> all) {
        Tariffs result;
        for (const Tariff &tariff : all)
            result.Add(tariff);
        return result;
    };
    const Tariff night{.ID = 1, .Description = u"Night"_s, .TariffValue = 0.1};
    const Tariff day{.ID = 2, .Description = u"Day"_s, .TariffValue = 0.3};
    here->setTariffs(tariffs({night, day}));
    add<ElettroDLNK>(*here)->ActuatorVerBTariff = day.ID;
    add<Contaimpulsi>(*here)->SetInterface({.Address = 1, .TariffID = night.ID});
    add<Contaimpulsi>(*here)->SetInterface({.Address = 2, .TariffID = 3});
    clipboard.copy(*here, hall(*here), hall(*here).objects());

    // The price of one has changed, the number of the other belongs to a third.
    here->setTariffs(tariffs({{.ID = 1, .Description = u"Sunday"_s},
        {.ID = 2, .Description = u"Day"_s, .TariffValue = 0.4}}));
    there->setTariffs(tariffs({{.ID = 1, .Description = u"Day"_s, .TariffValue = 0.3},
        {.ID = 3, .Description = u"Gas"_s}}));
    for (const auto &[project, load, meter, none] :
        {std::tuple(here.get(), 2, 3, 3), {there.get(), 1, 4, 0}}) {
        const QList<SheetObject *> pasted = clipboard.paste(*project, hall(*project), {}).objects;
        ASSERT_EQ(pasted.size(), 3);
        EXPECT_EQ(qobject_cast<ElettroDLNK *>(pasted[0])->ActuatorVerBTariff, load);
        EXPECT_EQ(qobject_cast<Contaimpulsi *>(pasted[1])->GetInterface(1)->TariffID, meter);
        EXPECT_EQ(project->tariffs().Item(meter)->Description, u"Night");
        EXPECT_EQ(qobject_cast<Contaimpulsi *>(pasted[2])->GetInterface(1)->TariffID, none);
    }
}

TEST_F(ObjectClipboardTest, AGroupKeepsItsArrangementAndStacking)
{
    SheetObject *below = add<SheetLabel>(*here, {200, 500, 300, 300});
    auto *line = add<SheetLine>(*here);
    line->setEnds({400, 900}, {100, 300});
    add<SheetLabel>(*here, {7, 7, 300, 300});
    // The order of the choice has no meaning.
    clipboard.copy(*here, hall(*here), {line, below});
    there->settings()->prj_w = there->settings()->prj_h = 100;
    for (const auto &[corner, label, end] :
        {std::tuple(QPointF(750, 300), QPointF(850, 500), QPointF(750, 300)),
            // At the sheet's end the whole group moves inside, on the grid.
            {QPointF(1400, 1400), QPointF(1150, 1100), QPointF(1050, 900)}}) {
        const auto pasted = clipboard.paste(*there, hall(*there), corner).objects;
        ASSERT_EQ(pasted.size(), 2);
        EXPECT_EQ(pasted[0]->bounds().topLeft(), label) << pasted[0]->Left();
        EXPECT_EQ(pasted[1]->bounds().topLeft(), end) << pasted[1]->Left();
        EXPECT_THAT(hall(*there).objects().first(2), ElementsAre(pasted[1], pasted[0]));
    }

    clipboard.copy(*here, hall(*here), {add<SheetPicture>(*here, {0, 0, 1600, 300})});
    for (const auto &corner : {std::optional<QPointF>(), std::optional(QPointF(150, 150))}) {
        const auto pasted = clipboard.paste(*there, hall(*there), corner).objects;
        EXPECT_EQ(pasted.first()->Left(), 0) << "the beginning of what is larger than the sheet";
    }
}

TEST_F(ObjectClipboardTest, AFullKindEndsThePaste)
{
    add<SheetLine>(*here);
    add<SheetLabel>(*here);
    add<SheetLine>(*here);
    clipboard.copy(*here, hall(*here), hall(*here).objects());
    Limits::set(u"MAXLABEL4LAYER"_s, 0);
    const ObjectClipboard::Pasted pasted = clipboard.paste(*there, hall(*there), {});
    EXPECT_EQ(pasted.objects.size(), 1);
    EXPECT_STREQ(pasted.full->array, "LabelW");
}

TEST_F(ObjectClipboardTest, WithoutItsPicturesNothingIsCopiedOrPasted)
{
    const QString path = here->folder() + u"/a.gif"_s;
    ASSERT_TRUE(ReplaceFile(path, QByteArray(5000, 'a')));
    add<SheetPicture>(*here)->Picture = path;
    add<SheetLabel>(*here);
    const QList<SheetObject *> objects = hall(*here).objects();
    const auto isExplained = [](const QString &failure) {
        return failure.contains(u"File too large"_s) && !failure.contains(u'~');
    };
    {
        const FullDisk disk(4999);
        EXPECT_TRUE(isExplained(clipboard.copy(*here, hall(*here), objects)));
    }
    EXPECT_TRUE(clipboard.isEmpty());
    ASSERT_EQ(clipboard.copy(*here, hall(*here), objects), QString());
    {
        const FullDisk disk(4999);
        EXPECT_TRUE(isExplained(clipboard.paste(*there, hall(*there), {}).failure));
    }
    EXPECT_TRUE(hall(*there).objects().isEmpty());
    EXPECT_TRUE(QDir(there->folder()).isEmpty());
    EXPECT_EQ(clipboard.paste(*there, hall(*there), {}).objects.size(), 2);
}

} // namespace
