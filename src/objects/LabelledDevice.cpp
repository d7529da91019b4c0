#include "objects/LabelledDevice.h"

using namespace Qt::StringLiterals;

LabelledDevice::LabelledDevice(const QString &label, QObject *parent)
    : PicturedDevice(parent), Etichetta(label)
{
}

QString LabelledDevice::skinState(Look look) const
{
    switch (look) {
    case Look::On:
        return u"ON"_s;
    case Look::Off:
        return u"OFF"_s;
    case Look::Damaged:
        return u"DAMAGE"_s;
    case Look::Tripped:
        return u"TRIP"_s;
    default:
        return u"UNKNOWN"_s;
    }
}

ShownPicture LabelledDevice::shownPicture() const
{
    const QString &own = m_look == Look::On ? PictureOn
        : m_look == Look::Off               ? PictureOff
        : m_look == Look::Damaged           ? PictureGuasto
                                            : PictureUnknow;
    return {own, skinFile(skinState(m_look)), m_look};
}

QString LabelledDevice::skinPicture(QStringView property) const
{
    const Look look = property == u"PictureOn" ? Look::On
        : property == u"PictureOff"            ? Look::Off
        : property == u"PictureGuasto"         ? Look::Damaged
        : property == u"PictureBreak"          ? Look::Tripped
                                               : Look::Unknown;
    return skinFile(skinState(look));
}

void LabelledDevice::forgetState(Loss reason)
{
    if (reason != Loss::Refresh)
        show(reason == Loss::Gateway ? Look::Unknown : Look::Off);
}

void LabelledDevice::show(Look look)
{
    if (look == m_look)
        return;
    m_look = look;
    emit changed();
}
