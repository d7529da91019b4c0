#include "objects/drawing/SheetPicture.h"

#include "objects/PropertyRow.h"
#include "toolkit/PictureFile.h"
#include "toolkit/Units.h"

void SheetPicture::propertyEdited(QStringView name, const QSizeF &sheet)
{
    if (name != u"Picture" && name != u"Stretch")
        return;
    const QSizeF file = ReadPicture(Picture).size() * TwipsPerPixel;
    QSizeF size = bounds().size();
    if (!Stretch && !file.isEmpty())
        size = file;
    else if (name == u"Stretch" && size == file.boundedTo(sheet))
        size = file.scaled(size, Qt::KeepAspectRatio); // A part of it has filled the sheet.
    setSize(size.boundedTo(sheet));
}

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

const PropertyRows &SheetPicture::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size
            + Rows::List{{554, "Picture", Edit::Picture{556, 555}},
                {579, "BorderStyle", Edit::List{{{580, 0, 2}}}}, {582, "Stretch", Edit::YesNo()}},
        .configuration = Rows::linkedSheet(583) + Rows::link,
    };
    return rows;
}
