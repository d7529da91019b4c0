#pragma once

#include "objects/LabelledDevice.h"

/// A camera of the installation. It shows whether its gateway is there; the pictures are the camera
/// console's.
class CameraLNK : public LabelledDevice
{
    Q_OBJECT
    Q_PROPERTY(int ADDTelecamera READ ADDTelecamera WRITE setADDTelecamera NOTIFY edited)
    Q_PROPERTY(int LevelTelecamera MEMBER LevelTelecamera NOTIFY edited)
    Q_PROPERTY(QString CameraPwd MEMBER CameraPwd NOTIFY edited)

public:
    explicit CameraLNK(QObject *parent = nullptr);

    int ADDTelecamera() const { return m_address; }
    /// 0 to 99; other numbers change nothing.
    void setADDTelecamera(int address);

    int LevelTelecamera = 3;
    QString CameraPwd;

    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

protected:
    void frameReceived(const Delivery &) override { }
    void gatewayOnline() override { show(Look::On); }

private:
    int m_address = 0;
};
