#include "project/ProjectFile.h"

#include "objects/drawing/SheetLabel.h"
#include "objects/drawing/SheetLine.h"
#include "objects/drawing/SheetPicture.h"
#include "toolkit/Members.h"

#include <QProcess>

using namespace Qt::StringLiterals;

TEST(DocumentRowsTest, EveryRowNamesAPropertyOfItsKind)
{
    for (const ObjectKind &kind : ObjectKind::all()) {
        if (!kind.maker.create)
            continue;
        const std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
        const DocumentRows rows = kind.maker.rows();
        EXPECT_STREQ(rows[0].element, "tipo");
        EXPECT_STREQ(rows[0].property, kind.tipo);
        for (const DocumentRow &row : rows) {
            if (row.form != Form::Constant && row.form != Form::Group)
                EXPECT_TRUE(GetProp(object.get(), QString::fromLatin1(row.property)))
                    << kind.tipo << ": " << row.property;
        }
    }
}
