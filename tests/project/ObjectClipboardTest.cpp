#include "project/ObjectClipboard.h"

#include "FilledObject.h"

#include "common/DocumentLines.h"
#include "objects/Limits.h"
#include "objects/airconditioning/IrSplit.h"
#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetLine.h"
#include "objects/drawing/SheetPicture.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/household/ElettroDLNK.h"
#include "project/Project.h"
#include "toolkit/Units.h"

using namespace Qt::StringLiterals;
using namespace testing;

namespace {

class ObjectClipboardTest : public Test
{
protected:
    ~ObjectClipboardTest() override { Limits::reset(); }

    static std::unique_ptr<Project> makeProject(const QString &id)
    {
        auto project = std::make_unique<Project>();
        project->settings()->id_progetto = id;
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

    std::unique_ptr<Project> here = makeProject(u"{1}"_s);
    std::unique_ptr<Project> there = makeProject(u"{2}"_s);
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

TEST_F(ObjectClipboardTest, LinksAndTariffsKeepTheirMeaning)
{
    here->setTariffs([] {
        Tariffs tariffs;
        tariffs.Add({.ID = 1, .Description = u"Night"_s, .TariffValue = 0.1});
        tariffs.Add({.ID = 2, .Description = u"Day"_s, .TariffValue = 0.3});
        return tariffs;
    }());
    there->setTariffs([] {
        Tariffs tariffs;
        tariffs.Add({.ID = 1, .Description = u"Day"_s, .TariffValue = 0.3});
        return tariffs;
    }());
    add<SheetLabel>(*here)->setLinkSheet(1);
    add<ElettroDLNK>(*here)->ActuatorVerBTariff = 2;
    add<Contaimpulsi>(*here)->SetInterface({.Address = 1, .TariffID = 1});
    clipboard.copy(*here, hall(*here), hall(*here).objects());

    for (const auto &[project, link, load, meter] :
        {std::tuple(here.get(), 1, 2, 1), {there.get(), 0, 1, 2}}) {
        const QList<SheetObject *> pasted = clipboard.paste(*project, hall(*project), {}).objects;
        ASSERT_EQ(pasted.size(), 3);
        EXPECT_EQ(qobject_cast<SheetLabel *>(pasted[0])->LinkSheet(), link);
        EXPECT_EQ(qobject_cast<ElettroDLNK *>(pasted[1])->ActuatorVerBTariff, load);
        EXPECT_EQ(qobject_cast<Contaimpulsi *>(pasted[2])->GetInterface(1)->TariffID, meter);
    }
    EXPECT_EQ(there->tariffs().Item(2)->Description, u"Night");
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

TEST_F(ObjectClipboardTest, ACopyWithoutItsPictureIsRefused)
{
    auto *picture = add<SheetPicture>(*here);
    picture->Picture = here->folder(); // It is there, but can't be copied.
    add<SheetLabel>(*there);
    ASSERT_EQ(clipboard.copy(*there, hall(*there), hall(*there).objects()), QString());
    EXPECT_NE(clipboard.copy(*here, hall(*here), {picture}), QString());
    EXPECT_TRUE(
        qobject_cast<SheetLabel *>(clipboard.paste(*here, hall(*here), {}).objects.value(0)));
}

} // namespace
