#pragma once

#include "connection/ClassQBL.h"
#include "connection/Connector.h"
#include "objects/DeviceObject.h"
#include "toolkit/Clock.h"

#include <gmock/gmock.h>

/// For the tests of one kind of device: keeps what is sent, plays the gateway and turns the clock.
class DeviceTest : public ::testing::Test
{
protected:
    static inline const QString gateway = QStringLiteral("192.168.1.35");

    DeviceTest()
    {
        qbl->TipoMedia = 2;
        qbl->sender = [this](const VelkCommand &command) {
            sent.append(command);
            return 0;
        };
    }

    /// A device at the gateway that asks and raises alarms, with the connection open.
    template<typename Device> std::unique_ptr<Device> make()
    {
        auto device = std::make_unique<Device>();
        device->setServerIp(gateway);
        device->IsMasterAllarm = -1;
        QObject::connect(device.get(), &DeviceObject::RaiseAllarm, [this](const AlarmEvent &event) {
            // The event log knows what goes on, so devices may tell of peace more than once.
            const bool goesOn = openAlarms.contains(event.key);
            if (event.phase == AlarmEvent::Ends ? openAlarms.remove(event.key) : !goesOn)
                alarms.append(event);
            if (event.phase == AlarmEvent::Starts)
                openAlarms.insert(event.key);
        });
        qbl->GOOnLine(true);
        return device;
    }

    void receive(const QString &frames, const QString &tag = {}, const QString &from = gateway)
    {
        qbl->RX_VelkCmd("MON", from, "20000", {}, frames, tag);
    }
    void loseGateway(const QString &address = gateway) { qbl->Upd_WSStato(0, address, {}, 0); }
    void returnGateway() { qbl->Upd_WSStato(0, gateway, {}, 1); }

    /// The frames sent since the last call.
    QStringList takeSent()
    {
        QStringList frames;
        for (const VelkCommand &command : std::exchange(sent, {}))
            frames.append(command.Frame);
        return frames;
    }
    /// The alarms since the last call: "+on: ON" for a start, "-on: OFF" for an end.
    QStringList takeAlarms()
    {
        QStringList texts;
        for (const AlarmEvent &event : std::exchange(alarms, {})) {
            const QString kind = event.key.section('|', -1);
            texts.append(QString(event.phase == AlarmEvent::Starts ? '+' : '-') % kind % ": "
                % event.DescriAllarm);
        }
        return texts;
    }

    ManualClock clock;
    Connector qbl;
    QList<VelkCommand> sent;
    QList<AlarmEvent> alarms;
    QSet<QString> openAlarms; ///< By their keys.
};
