#pragma once

#include "objects/DocumentRow.h"
#include "objects/drawing/LinkedDrawing.h"

/// A plain rectangle on a sheet.
class SheetShape : public LinkedDrawing
{
    Q_OBJECT
    Q_PROPERTY(int BackColor MEMBER BackColor NOTIFY edited)
    Q_PROPERTY(int BorderStyle MEMBER BorderStyle NOTIFY edited)

public:
    using LinkedDrawing::LinkedDrawing;
    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

    bool isUnseen(int ground) const override { return BorderStyle == 0 && BackColor == ground; }

    int BackColor = 0xC0C0C0;
    int BorderStyle = 1; ///< 0 none, 1 a single line.
};
