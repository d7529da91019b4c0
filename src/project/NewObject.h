#pragma once

#include "objects/ObjectKind.h"

struct Outline;
class Sheet;
class SheetGeometry;

/// Puts an object on top of a sheet as an insertion tool of its kind makes it, with the place and,
/// unless it is hardly more than a point, the size of the outline. Null when the sheet holds as
/// many of the kind as it may.
SheetObject *InsertObject(Sheet &sheet, const ObjectKind &kind, const ObjectKind::Tool &tool,
    const Outline &outline, const SheetGeometry &geometry);

/// Says that the sheet can't take another object of the kind.
QString FullSheetText(const Sheet &sheet, const ObjectKind &kind);

/// The text that a new object shows, and one whose text was emptied, such as "Camera 2-3" for the
/// third one on sheet 2.
QString DefaultLabel(const SheetObject &object);
