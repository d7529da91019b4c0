#include "skin/SkinReader.h"

#include "skin/Skin.h"
#include "skin/SkinTarget.h"
#include "skin/SkinValue.h"
#include "toolkit/Members.h"
#include "toolkit/Numbers.h"
#include "toolkit/Units.h"

using namespace Qt::StringLiterals;

namespace {

/// Hands the defaults of a node to the members of an object.
class MemberTarget : public SkinTarget
{
public:
    explicit MemberTarget(QObject *object) : m_object(object) { }

    bool SetProp(const SkinValue &value) override
    {
        if (value.isIn("DEFAULT"_L1) || value.isIn("SHEET"_L1))
            return SetSkinProp(m_object, value);
        return value.isIn("STDFONT"_L1, "DEFAULT"_L1) && SetSkinProp(m_object, value, "Font."_L1);
    }

private:
    QObject *m_object;
};

} // namespace

void ApplySkinXml(const QString &key, SkinTarget *target, const QString &program)
{
    for (const SkinValue &value : Skin::active().values(key, program))
        target->SetProp(value);
}

void ApplySkinDefaults(const QString &key, QObject *object)
{
    MemberTarget target(object);
    ApplySkinXml(key, &target);
}

bool SetSkinProp(QObject *object, const SkinValue &value, QLatin1StringView part)
{
    return SetSkinProp(object, part + value.name, value.text, value.type);
}

bool SetSkinProp(QObject *object, const QString &name, const QString &value, int type)
{
    // The name may be a path to a part of the object.
    const auto converted = skinValue(name.section(u'.', -1), value, type);
    // A button keeps what it looks like in a member of its own, also what every control has: its
    // font.
    if (converted && !LetProp(object, QString("Look."_L1 + name), *converted))
        LetProp(object, name, *converted);
    return converted.has_value();
}

std::optional<QVariant> skinValue(const QString &name, const QString &value, int type)
{
    const auto isSize = [&](QLatin1StringView size) {
        return name.compare(size, Qt::CaseInsensitive) == 0;
    };
    switch (SkinType(type)) {
    case SkinType::Text:
        return value;
    case SkinType::Number:
        return LeadingNumber(value)
            * (isSize("Width"_L1) || isSize("Height"_L1) ? TwipsPerPixel : 1);
    case SkinType::Flag:
        return value.compare("TRUE"_L1, Qt::CaseInsensitive) == 0;
    case SkinType::Code:
        return LeadingNumber(value);
    case SkinType::Picture:
        return LoadSkinPicture(value);
    case SkinType::HorizontalPixels:
    case SkinType::VerticalPixels:
        return LeadingNumber(value) * TwipsPerPixel;
    case SkinType::Decimal:
        return LeadingNumber(QString(value).replace(u',', u'.'));
    }
    return {};
}

QPixmap LoadSkinPicture(const QString &fileName)
{
    return Skin::active().picture(fileName);
}
