/*
 * Goes through the table of object kinds and checks each entry against a real object made from it.
 * Property names, text numbers and tools are plain data that the compiler can't match with the
 * classes, so a wrong one would show up only in use. Each test creates fresh objects, so values
 * set for one tool can't hide a mistake in the next.
 */
#include "objects/ObjectKind.h"

#include "common/Language.h"
#include "objects/DocumentRow.h"
#include "objects/ObjectView.h"
#include "objects/PropertyRow.h"
#include "objects/SheetObject.h"
#include "toolkit/Members.h"
#include "toolkit/Units.h"

#include <gmock/gmock.h>

namespace {
// Collects the caption and whatever texts the row's editor refers to, since the editor's type
// decides where its numbers are kept.
QList<int> textsOf(const PropertyRow &row)
{
    QList<int> texts = {row.caption};
    if (const auto *list = std::get_if<Edit::List>(&row.editor)) {
        for (const ValueRange &range : list->values) {
            // A range stands for consecutive numbers: text 300 with count 3 gives 300, 301 and
            // 302. Text 0 means that the values have no texts.
            for (int i = 0; range.text != 0 && i < range.count; ++i)
                texts.append(range.text + i);
        }
    } else if (const auto *choice = std::get_if<Edit::YesNo>(&row.editor)) {
        texts += {choice->no, choice->yes};
    } else if (const auto *picture = std::get_if<Edit::Picture>(&row.editor)) {
        texts += {picture->none, picture->chosen};
    } else if (const auto *window = std::get_if<Edit::Window>(&row.editor)) {
        // A text made by a function has no fixed number, so the caption is checked twice instead.
        texts.append(window->textOf ? row.caption : window->text);
    }
    return texts;
}
} // namespace

/// A mistyped row would lose data in silence.
TEST(ObjectKindTest, EveryDocumentRowNamesAPropertyOfItsKind)
{
    for (const ObjectKind &kind : ObjectKind::all()) {
        const std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
        // Compares addresses: the object must refer to the entry in the table, not to a copy.
        EXPECT_EQ(&object->kind(), &kind);
        QSet<QString> written;
        for (const DocumentRow &row : kind.maker.rows()) {
            const std::string name = std::string(kind.className()) + " " + row.element;
            // Read-only rows may share an element with another row, but two rows that write it
            // would store it twice.
            if (!(row.marks & DocumentRow::ReadOnly)) {
                EXPECT_FALSE(written.contains(row.element)) << name << " is there twice";
                written.insert(row.element);
            }
            // These forms aren't tied to a property that could be looked up.
            if (row.form == Form::Constant || row.form == Form::Group)
                continue;
            const auto value = GetProp(object.get(), QString(row.property));
            // Writing back the value just read finds properties that are missing or can't be set.
            EXPECT_TRUE(value && LetProp(object.get(), QString(row.property), *value)) << name;
        }
    }
}

TEST(ObjectKindTest, DevicesAreToldApartByPropertiesOfTheirKind)
{
    for (const ObjectKind &kind : ObjectKind::all()) {
        const std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
        const QString names = QString(kind.run.identity) + u' ' + QString(kind.run.configuration);
        // Both lists are names separated by spaces, and either may be empty.
        for (const QString &name : names.split(u' ', Qt::SkipEmptyParts))
            EXPECT_TRUE(GetProp(object.get(), name)) << kind.className() << ' ' << qPrintable(name);
    }
}

TEST(ObjectKindTest, InsertionToolsSetPropertiesOfTheirKind)
{
    for (const ObjectKind &kind : ObjectKind::all()) {
        for (const ObjectKind::Tool &tool : kind.insertion.tools) {
            const std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
            for (const auto &[name, value] : tool.properties) {
                EXPECT_TRUE(LetProp(object.get(), QString(name), value)) << tool.key << ' ' << name;
                // A setter may accept a value and still store another, so it is read back.
                EXPECT_EQ(GetProp(object.get(), QString(name)), value) << tool.key << ' ' << name;
            }
        }
    }
}

TEST(ObjectKindTest, NumbersOfTextsHaveATextInTheProgramsTable)
{
    for (const ObjectKind &kind : ObjectKind::all()) {
        // These two are needed for every kind, while a label of 0 means that there is none.
        QList<int> texts = {kind.picker, kind.insertion.errorName};
        if (kind.insertion.label != 0)
            texts.append(kind.insertion.label);
        for (const auto &[before, property] : kind.address)
            texts.append(before);
        const PropertyRows &rows = kind.maker.propertyRows();
        for (const Rows::List &list :
            {rows.identification, rows.coordinates, rows.appearance, rows.configuration}) {
            for (const PropertyRow &row : list)
                texts += textsOf(row);
        }
        // The lookup answers a number it doesn't know with this word.
        for (const int text : std::as_const(texts))
            EXPECT_NE(GetLangString(text), u"NOSTRING") << kind.className() << ' ' << text;
    }
}

TEST(ObjectKindTest, ViewsKeepToTheirObjects)
{
    for (const ObjectKind &kind : ObjectKind::all()) {
        const std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
        // The sheet owns the view. Declared after the object, it is destroyed first, so the view
        // never outlives what it shows.
        QWidget sheet;
        ObjectView *view = kind.maker.createView(object.get(), &sheet);
        object->setSize({900, 900});
        object->setProperty("Left", 150);
        EXPECT_TRUE(view->geometry().contains(toPixels(object->bounds()))) << kind.className();
        // 150 twips are 10 pixels. The view may be slightly larger than its object, hence the
        // tolerance.
        EXPECT_NEAR(view->x(), 10, 1) << kind.className();
        // Grabbing makes the view paint once, which also runs its drawing code.
        EXPECT_FALSE(view->grab().isNull());
    }
}
