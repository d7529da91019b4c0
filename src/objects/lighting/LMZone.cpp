/*
 * Follows one zone of the lighting management and keeps how its lights are run. VerStato() makes
 * the look unknown and asks the gateway; the answer, or a later report, reaches frameReceived(),
 * which turns its code into m_operation and an unknown look into On. shownText() and the view read
 * that operation, and forgetState() takes it back when the state is lost.
 */
#include "objects/lighting/LMZone.h"

#include "common/Language.h"
#include "objects/PropertyRow.h"
#include "skin/SkinReader.h"
#include "skin/SkinValue.h"
#include "toolkit/Numbers.h"
#include "toolkit/Units.h"

using namespace Qt::StringLiterals;

LMZone::LMZone(QObject *parent) : LabelledDevice(u"LMZone"_s, parent)
{
    refit();
}

void LMZone::setConfiguratore_Z(int zone)
{
    // 0 or 300 becomes zone 1, so address() stays between 1001 and 1255.
    m_zone = zone >= 1 && zone <= 255 ? zone : 1;
    emit edited();
}

QSizeF LMZone::allowedSize(const QSizeF &wanted) const
{
    // Three picture sizes fix the size of the object, given here in pixels and turned into twips.
    // With another value the wanted size is kept.
    switch (TipoIMM()) {
    case StatePicture::Small:
        return QSizeF(60, 40) * TwipsPerPixel;
    case StatePicture::Medium:
        return QSizeF(80, 60) * TwipsPerPixel;
    case StatePicture::Large:
        return QSizeF(120, 80) * TwipsPerPixel;
    default:
        return wanted;
    }
}

QString LMZone::shownText() const
{
    // After this only Stopped and Automatic are left, which have their own texts below. In a look
    // other than On, m_operation may be no more than its default.
    if (look() != Look::On || m_operation == Operation::Manual
        || m_operation == Operation::Modified)
        return LabelledDevice::shownText();
    return GetLangString(m_operation == Operation::Automatic ? 1203 : 877);
}

QRectF LMZone::operationArea() const
{
    // A square in the lower right corner, half as high as the object: at 60 by 40 pixels its side
    // is 20 and it begins at 40, 20. The view ends the label at its upper edge.
    const double side = Height() / 2;
    return {Width() - side, Height() - side, side, side};
}

bool LMZone::SetProp(const SkinValue &value)
{
    if (value.isIn("STDFONT"_L1, "DESCRIPTION"_L1))
        return SetSkinProp(this, value, "Font."_L1);
    if (!value.isIn("DESCRIPTION"_L1))
        return LabelledDevice::SetProp(value);
    if (value.is("LEFT"_L1))
        m_margin = LeadingInt(value.text);
    else if (value.is("FORECOLOR"_L1) || value.is("ALIGNMENT"_L1))
        return SetSkinProp(this, value);
    // Other names under DESCRIPTION set nothing, yet the answer is true as for those in use.
    return true;
}

void LMZone::VerStato(bool send, int &step, int object)
{
    if (!qbl()->isNetwork())
        return;
    // The old look goes before the request, so a zone that gets no answer stays unknown. Zone 1 is
    // asked for with "*#24*1001#4#00#0#8*17##".
    show(Look::Unknown);
    if (send && IsMasterAllarm != 1)
        request(u"*#24*%1#4#00#0#8*17##"_s.arg(address()), u"ILL"_s, step, object);
}

void LMZone::frameReceived(const Delivery &delivery)
{
    // The code in the frame is the index, so the order matters: 0 is stopped, 1 automatic, 2
    // manual, 3 to 6 modified.
    static constexpr Operation operations[] = {Operation::Stopped, Operation::Automatic,
        Operation::Manual, Operation::Modified, Operation::Modified, Operation::Modified,
        Operation::Modified};

    // A request begins with the zone, a report has it in the fourth place: "0#8#00#1001#4".
    const VelkFrame &frame = delivery.frame;
    const QList<QStringView> where = frame.pieces(2);
    if (frame.who() != u"#24" || frame.dimension() != u"17" || frame.count() < 5
        || where.size() != 5 || where[0] != u"0" || (where[1] != u"8" && where[1] != u"4")
        || where[2] != u"00" || where[3].toInt() != address())
        return;
    bool isNumber = false;
    const uint code = frame.value(0).toUInt(&isNumber);
    // A code above 6, or one that isn't a number, leaves the operation as it was. The zone has
    // still answered, so the look may change below.
    if (isNumber && code < std::size(operations))
        m_operation = operations[code];
    if (look() == Look::Unknown)
        show(Look::On);
    emit changed();
}

void LMZone::forgetState(Loss reason)
{
    show(reason == Loss::Connection ? Look::Off : Look::Unknown);
    // The view draws the operation's picture in whatever look, so an old operation must not stay.
    m_operation = Operation::Stopped;
    emit changed();
}

DocumentRows LMZone::documentRows()
{
    // The header declares PictureUNKNOWN as a property on the member PictureUnknow; the row for
    // "pictureunknown" depends on that spelling.
    static constexpr DocumentRow rows[] = {
        {"tipo", "LMZone", Form::Constant},
        {"index", "Index", Form::Number},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"MaskColor", "MaskColor", Form::Number},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"tagstring", "TagString", Form::Hex},
        {"TipoIMM", "TipoIMM", Form::Number},
        {"height", "Height", Form::Decimal},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"width", "Width", Form::Decimal},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"addressmode", "AddressMode", Form::Number},
        {"systemaddress", "SystemAddress", Form::Number},
        {"configuratore_z", "Configuratore_Z", Form::Number},
        {"ForeColor", "ForeColor", Form::Number},
        {"FontBold", "Font.Bold", Form::Flag},
        {"FontItalic", "Font.Italic", Form::Flag},
        {"FontName", "Font.Name", Form::Text},
        {"fontcharset", "FontCharset", Form::Number},
        {"FontSize", "Font.Size", Form::Decimal},
        {"FontStrikethru", "Font.Strikethru", Form::Flag},
        {"FontUnderline", "Font.Underline", Form::Flag},
        {"pictureunknown", "PictureUNKNOWN", Form::Picture},
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
    };
    return rows;
}

const PropertyRows &LMZone::propertyRows()
{
    // The range for Configuratore_Z is the one its setter accepts; the two must change together.
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes()
            + Rows::List{{2090, "PictureOff", Edit::Picture{604, 603}},
                {2089, "PictureOn", Edit::Picture{604, 603}},
                {1230, "PictureUnknow", Edit::Picture{604, 603}},
                {607, "TipoIMM", Edit::List{ValueLists::PictureSize}},
                {564, "Etichetta", Edit::Text()}, {567, "Font", Edit::Font()},
                {566, "ForeColor", Edit::Colour()}},
        .configuration =
            Rows::gateway + Rows::List{{2504, "Configuratore_Z", Edit::Number{1, 255}}},
    };
    return rows;
}
