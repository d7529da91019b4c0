#include "objects/ObjectKind.h"

#include "objects/DocumentRow.h"
#include "objects/ObjectView.h"
#include "objects/SheetObject.h"

#include <gmock/gmock.h>

#include <QMetaProperty>

/// A mistyped row would lose data in silence.
TEST(ObjectKindTest, EveryDocumentRowNamesAPropertyOfItsKind)
{
    int made = 0;
    for (const ObjectKind &kind : ObjectKind::all()) {
        if (!kind.maker.create)
            continue;
        ++made;
        const std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
        EXPECT_EQ(&object->kind(), &kind);
        EXPECT_STREQ(kind.maker.meta->className(), kind.className);
        QSet<QString> elements;
        for (const DocumentRow &row : kind.maker.rows()) {
            EXPECT_FALSE(elements.contains(row.element)) << kind.className << " " << row.element;
            elements.insert(row.element);
            if (row.form == Form::Constant || row.form == Form::Group)
                continue;
            const QMetaProperty property =
                kind.maker.meta->property(kind.maker.meta->indexOfProperty(row.property));
            EXPECT_TRUE(property.isWritable()) << kind.className << " lacks " << row.property;
        }
    }
    EXPECT_GE(made, 3);
}

TEST(ObjectKindTest, ViewsKeepToTheirObjects)
{
    for (const ObjectKind &kind : ObjectKind::all()) {
        if (!kind.maker.createView)
            continue;
        const std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
        QWidget sheet;
        ObjectView *view = kind.maker.createView(object.get(), &sheet);
        object->setProperty("Left", 150);
        EXPECT_EQ(view->x(), 10) << kind.className;
        EXPECT_FALSE(view->grab().isNull());
    }
}
