#include "objects/household/Launcher.h"

#include "objects/ObjectKind.h"
#include "objects/PropertyRow.h"
#include "skin/SkinReader.h"
#include "skin/SkinValue.h"
#include "toolkit/Numbers.h"

using namespace Qt::StringLiterals;

Launcher::Launcher(QObject *parent) : SheetObject(parent)
{
    refit();
}

void Launcher::setTipoIMM(int size)
{
    m_TipoIMM = size;
    refit();
    emit edited();
}

void Launcher::SetState(int state)
{
    m_state = state;
    emit changed();
}

void Launcher::setRunning(bool isRunning)
{
    SheetObject::setRunning(isRunning);
    SetState(isRunning ? Active : Idle);
}

ShownPicture Launcher::shownPicture() const
{
    switch (m_state) {
    case Active:
        return {PictureOn, m_picture.file(u"ON"_s, m_TipoIMM), Look::On};
    case Idle:
        return {PictureOff, m_picture.file(u"OFF"_s, m_TipoIMM), Look::Off};
    default:
        return {PictureUnknow, m_picture.file(u"UNKNOWN"_s, m_TipoIMM), Look::Unknown};
    }
}

QString Launcher::skinPicture(QStringView property) const
{
    return m_picture.fileInPlaceOf(property, m_TipoIMM);
}

QSizeF Launcher::allowedSize(const QSizeF &wanted) const
{
    const double side = StatePicture::side(m_TipoIMM);
    return side > 0 ? QSizeF(side, side) : wanted;
}

void Launcher::LoadSkin()
{
    m_picture = {};
    ApplySkinXml("//synoptic/"_L1 % QLatin1StringView(kind().skinKey), this);
    emit changed();
}

bool Launcher::SetProp(const SkinValue &value)
{
    if (m_picture.SetProp(value))
        return true;
    if (SkinType(value.type) != SkinType::Code || !value.is("TRANSPARENT_COLOR"_L1))
        return false;
    MaskColor = RoundEven(LeadingNumber(value.text)).value_or(MaskColor);
    return true;
}

DocumentRows Launcher::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "launcher", Form::Constant},
        {"index", "Index", Form::Number},
        {"tagstring", "TagString", Form::Hex},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"TipoIMM", "TipoIMM", Form::Number},
        {"MaskColor", "MaskColor", Form::Number},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"width", "Width", Form::Decimal},
        {"height", "Height", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"url", "URL", Form::Hex},
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
        {"pictureunknow", "PictureUnknow", Form::Picture},
    };
    return rows;
}

const PropertyRows &Launcher::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::notes() + Rows::label(1024) + Rows::states,
        .configuration =
            Rows::List{
                {2540, "URL", Edit::Text{100}},
            },
    };
    return rows;
}
