#pragma once

#include "objects/DocumentRow.h"
#include "objects/drawing/LinkedDrawing.h"

/// A picture of the installer on a sheet.
class SheetPicture : public LinkedDrawing
{
    Q_OBJECT
    Q_PROPERTY(QString Picture MEMBER Picture NOTIFY edited)
    Q_PROPERTY(bool Stretch MEMBER Stretch NOTIFY edited)
    Q_PROPERTY(int BorderStyle MEMBER BorderStyle NOTIFY edited)

public:
    using LinkedDrawing::LinkedDrawing;
    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

    /// A picture that isn't stretched takes the size of its file.
    void propertyEdited(QStringView name, const QSizeF &sheet) override;

    bool isUnseen(int) const override { return BorderStyle == 0 && Picture.isEmpty(); }

    QString Picture; ///< Its file, with the path.
    bool Stretch = false;
    int BorderStyle = 1; ///< 0 none, 1 a single line.
};
