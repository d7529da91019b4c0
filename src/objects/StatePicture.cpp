#include "objects/StatePicture.h"

#include "skin/SkinValue.h"
#include "toolkit/Units.h"

using namespace Qt::StringLiterals;

bool StatePicture::SetProp(const SkinValue &value)
{
    if (SkinType(value.type) != SkinType::Text || !value.isIn("STATUS_IMG"_L1))
        return false;
    m_baseNames.insert(value.name.toUpper(), value.text);
    return true;
}

QString StatePicture::file(const QString &state, int TipoIMM) const
{
    return fileName(m_baseNames.value(state), TipoIMM);
}

QString StatePicture::fileInPlaceOf(QStringView property, int TipoIMM) const
{
    static constexpr std::pair<QStringView, QStringView> states[] = {{u"PictureOn", u"ON"},
        {u"PictureOff", u"OFF"}, {u"PictureGuasto", u"DAMAGE"}, {u"PictureUnknow", u"UNKNOWN"},
        {u"PictureSu", u"UP"}, {u"PictureGiu", u"DOWN"}, {u"PictureStop", u"STOP"},
        {u"PictureREADY", u"READY"}, {u"PicturePROGRAMMING", u"PROGRAMMING"}};
    const auto state = std::find_if(std::begin(states), std::end(states),
        [property](const auto &entry) { return entry.first == property; });
    return state == std::end(states) ? QString() : file(state->second.toString(), TipoIMM);
}

QString StatePicture::fileName(const QString &baseName, int TipoIMM)
{
    if (baseName.isEmpty())
        return {};
    const QStringView letter = TipoIMM == Small ? u"S" : TipoIMM == Medium ? u"M" : u"L";
    return baseName % letter % ".gif"_L1;
}

double StatePicture::side(int TipoIMM)
{
    switch (TipoIMM) {
    case Small:
        return toTwips(40);
    case Medium:
        return toTwips(60);
    case Large:
        return toTwips(80);
    default:
        return 0;
    }
}
