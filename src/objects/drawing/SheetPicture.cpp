#include "objects/drawing/SheetPicture.h"

DocumentRows SheetPicture::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "Immagine", Form::Constant},
        {"index", "Index", Form::Number},
        {"picture", "Picture", Form::Picture},
        {"stretch", "Stretch", Form::Flag},
        {"borderstyle", "BorderStyle", Form::Number},
        {"height", "Height", Form::Decimal},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"width", "Width", Form::Decimal},
        {"linkitem", "LinkSheet", Form::Number},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"linkmode", "LinkType", Form::Decimal},
        {"weburl", "LinkAddress", Form::Hex},
    };
    return rows;
}
