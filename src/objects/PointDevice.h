#pragma once

#include "objects/BusAddress.h"
#include "objects/PicturedDevice.h"

/// A device with a place on the bus of its own: room and point, perhaps behind an interface.
class PointDevice : public PicturedDevice
{
    Q_OBJECT
    Q_PROPERTY(int Configuratore_A MEMBER(address.A) NOTIFY edited)
    Q_PROPERTY(int Configuratore_PL MEMBER(address.PL) NOTIFY edited)
    Q_PROPERTY(int LivelloQBL MEMBER(address.level) NOTIFY edited)
    Q_PROPERTY(int AddInterFaceQBL MEMBER(address.interface) NOTIFY edited)

public:
    /// Equal for the same place on the bus.
    QString place() const { return address.identity(); }
    QList<AddressPart> addressParts() const override;

protected:
    using PicturedDevice::PicturedDevice;

    QString alarmPlace() const override;
    QString alarmParameter() const override;

    QString diagnosticTarget() const override { return "#1001*" + address.where(); }

    BusAddress address;
};
