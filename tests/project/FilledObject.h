#pragma once

#include "objects/ObjectKind.h"
#include "objects/SheetObject.h"
#include "objects/StatePicture.h"
#include "toolkit/Members.h"

#include <gmock/gmock.h>

/// The document rows that hold properties of their own. The groups of old files are joined in
/// "Gruppi".
inline std::vector<DocumentRow> storedRows(const ObjectKind &kind)
{
    std::vector<DocumentRow> result;
    for (const DocumentRow &row : kind.maker.rows()) {
        const bool isProperty = row.form != Form::Constant && row.form != Form::Group;
        if (isProperty && !(row.marks & DocumentRow::ReadOnly)
            && !QLatin1StringView(row.property).startsWith(QLatin1StringView("Configuratore_G"))
            && QLatin1StringView(row.property) != QLatin1StringView("Index"))
            result.push_back(row);
    }
    return result;
}

/// Gives every stored property another value than a new object has.
inline void FillObject(SheetObject &object, const QString &picture)
{
    int number = StatePicture::Free; // So that any size is allowed.
    for (const DocumentRow &row : storedRows(object.kind())) {
        const QString name = QString::fromLatin1(row.property);
        const QVariant initial = *GetProp(&object, name);
        QVariantList others{++number, 2, 1, QStringLiteral("10.0.0.9")};
        if (row.form == Form::Picture)
            others = {picture};
        else if (row.form == Form::Flag)
            others = {!initial.toBool()};
        while (GetProp(&object, name) == initial && !others.isEmpty())
            LetProp(&object, name, others.takeFirst());
        EXPECT_NE(GetProp(&object, name), initial) << object.kind().tipo << ": " << row.property;
    }
}
