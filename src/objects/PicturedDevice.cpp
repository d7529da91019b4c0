#include "objects/PicturedDevice.h"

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

QSizeF PicturedDevice::allowedSize(const QSizeF &wanted) const
{
    const double side = StatePicture::side(m_TipoIMM);
    return side > 0 ? QSizeF(side, side + belowPicture()) : wanted;
}

QRectF PicturedDevice::pictureArea() const
{
    return {0, 0, Width(), Height() - belowPicture()};
}
