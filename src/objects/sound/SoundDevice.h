#pragma once

#include "objects/LabelledDevice.h"

/// What amplifiers and sources have in common.
class SoundDevice : public LabelledDevice
{
    Q_OBJECT
    Q_PROPERTY(QString PictureGuasto MEMBER PictureGuasto NOTIFY edited)

protected:
    using LabelledDevice::LabelledDevice;

    /// The connection or the device's own gateway came on line last, so commands are sent.
    bool isOnline() const { return m_isOnline; }

    void connectionOpened() override { m_isOnline = true; }
    void gatewayOnline() override { m_isOnline = true; }
    void forgetState(Loss reason) override;

    /// Whether the last pieces of an address are these: "5#3#2#1" ends with 3, 2, 1.
    static bool endsWith(const QList<QStringView> &address, std::initializer_list<int> numbers);

private:
    bool m_isOnline = false;
};
