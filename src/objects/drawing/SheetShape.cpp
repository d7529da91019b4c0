#include "objects/drawing/SheetShape.h"

DocumentRows SheetShape::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "Forma", Form::Constant},
        {"index", "Index", Form::Number},
        {"backcolor", "BackColor", Form::Number},
        {"borderstyle", "BorderStyle", Form::Number},
        {"height", "Height", Form::Decimal},
        {"left", "Left", Form::Decimal},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"width", "Width", Form::Decimal},
        {"linkitem", "LinkSheet", Form::Number},
        {"linkmode", "LinkType", Form::Decimal},
        {"weburl", "LinkAddress", Form::Hex},
    };
    return rows;
}
