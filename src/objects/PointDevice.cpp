#include "objects/PointDevice.h"

using namespace Qt::StringLiterals;

QList<AddressPart> PointDevice::addressParts() const
{
    QList<AddressPart> parts = PicturedDevice::addressParts();
    for (AddressPart &part : parts) {
        if (part.value.startsWith(u'|'))
            part.value = BarListToComma(part.value);
    }
    if (address.level != BusAddress::BehindInterface)
        parts.removeLast(); // The interface.
    return parts;
}

QString PointDevice::alarmPlace() const
{
    return u"A=%1 PL=%2"_s.arg(address.A).arg(address.PL);
}

QString PointDevice::alarmParameter() const
{
    return QString::number(address.A) % QString::number(address.PL);
}
