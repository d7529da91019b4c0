#include "objects/LabelledDevice.h"

using namespace Qt::StringLiterals;

LabelledDevice::LabelledDevice(const QString &label, QObject *parent)
    : PicturedDevice(parent), Etichetta(label)
{
}

ShownPicture LabelledDevice::shownPicture() const
{
    switch (m_look) {
    case Look::On:
        return {PictureOn, skinFile(u"ON"_s), Look::On};
    case Look::Off:
        return {PictureOff, skinFile(u"OFF"_s), Look::Off};
    default:
        return {PictureUnknow, skinFile(u"UNKNOWN"_s), Look::Unknown};
    }
}

void LabelledDevice::show(Look look)
{
    if (look == m_look)
        return;
    m_look = look;
    emit changed();
}
