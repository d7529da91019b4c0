#include "sheets/SheetDesign.h"

#include "common/Dialogs.h"
#include "project/NewObject.h"

void SheetDesign::GestErrorInsert(const Sheet &sheet, const ObjectKind &kind)
{
    emit pointerWanted();
    tell(FullSheetText(sheet, kind));
}
