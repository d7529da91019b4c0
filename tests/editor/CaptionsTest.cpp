/*
 * Checks the property list of an object in each installed language: no two rows of one object may
 * share a caption, and the name row must accept at least as many characters as the default name
 * has. makeObjects fills one sheet, and the test goes through the same objects again after each
 * language load, because captions and default names are fetched anew there.
 */
#include "common/Language.h"
#include "common/Resource.h"
#include "editor/PropertyList.h"
#include "objects/ObjectKind.h"
#include "project/NewObject.h"
#include "project/Project.h"
#include "toolkit/Members.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

/// One object of each kind, and one of each variant that the document tells apart.
Targets makeObjects(Sheet &sheet)
{
    Targets objects;
    for (const ObjectKind &kind : ObjectKind::all()) {
        const auto add = [&] {
            objects.append(kind.maker.create(nullptr));
            sheet.add(static_cast<SheetObject *>(objects.last()));
        };
        add();
        for (const DocumentRow &row : kind.maker.rows()) {
            if (!(row.marks & DocumentRow::Selector))
                continue;
            // A kind with two selector rows gives three objects: the plain one and one for each
            // selector.
            add();
            LetProp(objects.last(), QString(row.property), row.form == Form::Flag ? 0 : 2);
        }
    }
    return objects;
}

} // namespace

TEST(Captions, TellTheRowsOfAnObjectApartAndLeaveRoomForItsNameInEveryLanguage)
{
    Project project;
    const Targets objects = makeObjects(*project.addSheet(u"Hall"_s));
    for (QObject *object : objects)
        static_cast<SheetObject *>(object)->Index = 100; // "1-100" is as long as "10-10".
    const QString family = u"Dravolinex_0301"_s;
    for (const QString &library : Resource::installed(family)) {
        ASSERT_TRUE(LoadLangLibrary(family, library.sliced(family.size())));
        for (QObject *object : objects) {
            const QString name = DefaultLabel(*static_cast<SheetObject *>(object));
            QStringList captions;
            for (const PropertyModel::Category &category : propertyList({object}, project)) {
                for (const PropertyModel::Row &row : category.rows) {
                    EXPECT_FALSE(captions.contains(row.caption))
                        << qPrintable(library) << ": " << qPrintable(row.caption) << " of "
                        << object->metaObject()->className();
                    captions.append(row.caption);
                    const bool isName = row.key == u"Etichetta";
                    EXPECT_GE(row.greatest, isName ? name.size() : 0) << qPrintable(name);
                }
            }
        }
    }
    // The loaded language outlives this test, so the family's library without a suffix replaces
    // the last one of the loop before other tests fetch texts.
    LoadLangLibrary(family, {});
}
