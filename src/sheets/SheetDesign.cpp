#include "sheets/SheetDesign.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "objects/Limits.h"
#include "project/Sheet.h"

void SheetDesign::GestErrorInsert(const Sheet &sheet, const ObjectKind &kind)
{
    emit pointerWanted();
    const QString limit = QString::number(Limits::objects(kind));
    tell(GetLangString(300).arg(sheet.Caption(), limit, GetLangString(kind.insertion.errorName)));
}
