#include "objects/PicturedDevice.h"

#include "common/Language.h"

PicturedDevice::PicturedDevice(QObject *parent) : DeviceObject(parent)
{
    refit();
}

void PicturedDevice::setTipoIMM(int size)
{
    if (size == m_TipoIMM)
        return;
    m_TipoIMM = size;
    refit();
    emit edited();
}

void PicturedDevice::LoadSkin()
{
    m_picture = {};
    DeviceObject::LoadSkin();
}

bool PicturedDevice::SetProp(const SkinValue &value)
{
    return m_picture.SetProp(value) || DeviceObject::SetProp(value);
}

QString PicturedDevice::skinPicture(QStringView property) const
{
    return m_picture.fileInPlaceOf(property, m_TipoIMM);
}

QString PicturedDevice::shownText() const
{
    switch (shownPicture().look) {
    case Look::On:
        return GetLangString(876);
    case Look::Off:
        return GetLangString(877);
    case Look::Unknown:
        return GetLangString(843);
    default:
        return GetLangString(878);
    }
}

QSizeF PicturedDevice::allowedSize(const QSizeF &wanted) const
{
    const double side = StatePicture::side(m_TipoIMM);
    return side > 0 ? QSizeF(side, side + belowPicture()) : wanted;
}

QRectF PicturedDevice::pictureArea() const
{
    return {0, 0, Width(), Height() - belowPicture()};
}
