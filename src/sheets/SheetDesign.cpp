#include "sheets/SheetDesign.h"

#include "common/Dialogs.h"
#include "project/NewObject.h"

void SheetDesign::setSheet(Sheet *sheet)
{
    pipette = nullptr;
    pasteAnchor.VoltePaste = 0;
    selection.setSheet(sheet);
}

void SheetDesign::GestErrorInsert(const Sheet &sheet, const ObjectKind &kind)
{
    emit pointerWanted();
    tell(FullSheetText(sheet, kind));
}
