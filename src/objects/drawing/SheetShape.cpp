#include "objects/drawing/SheetShape.h"

#include "objects/PropertyRow.h"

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

const PropertyRows &SheetShape::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size
            + Rows::List{{574, "BackColor", Edit::Colour()},
                {575, "BorderStyle", Edit::List{{{576, 0, 2}}}}},
        .configuration = Rows::linkedSheet(578) + Rows::link,
    };
    return rows;
}
