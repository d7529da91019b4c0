#pragma once

#include "../WaitUntil.h"

#include "protocol/VelkDriver.h"
#include "simulator/SimulatedGateway.h"
#include "toolkit/Clock.h"

#include <gmock/gmock.h>

/// A driver and a gateway that speak over a real connection, while the time is turned by hand.
class GatewayTest : public testing::Test
{
protected:
    struct Answer
    {
        QString sent;
        QString received;
        QString tag;
        bool operator==(const Answer &) const = default;
    };

    GatewayTest()
    {
        QObject::connect(&driver, &VelkDriver::ChangeStatus, &m_listener,
            [this](int isOnline) { onLine.append(isOnline != 0); });
        QObject::connect(&driver, &VelkDriver::RxFrameMON, &m_listener,
            [this](const QString &frame) { events.append(frame); });
        QObject::connect(&driver, &VelkDriver::RxFrameACT, &m_listener,
            [this](const QString &sent, const QString &received) {
                answers.append({sent, received, {}});
            });
        QObject::connect(&driver, &VelkDriver::RxFrameACTTAG, &m_listener,
            [this](bool, const QString &sent, const QString &received, const QString &,
                const QString &, const QString &, const QString &tag) {
                answers.append({sent, received, tag});
            });
        QObject::connect(
            &driver, &VelkDriver::ErrorVelk, &m_listener, [this](int code, const QString &frame) {
                errors.append({code, frame});
            });
        QObject::connect(&driver, &VelkDriver::ErrorVelkTAG, &m_listener,
            [this](int code, const QString &frame) {
                errors.append({code, frame});
            });
        QObject::connect(&gateway, &SimulatedGateway::frameReceived, &m_listener,
            [this](const QString &frame) { heard.append(frame); });
        QObject::connect(&gateway, &SimulatedGateway::told, &m_listener,
            [this](const QString &, const QString &event) { told.append(event); });
    }

    ~GatewayTest() override
    {
        driver.CleanUpVELK();
        gateway.close();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }

    /// Starts the driver and waits for its monitor session.
    void goOnLine(const QString &password = {})
    {
        ASSERT_TRUE(gateway.listen());
        driver.RemotePort = QString::number(gateway.port());
        driver.PwdVelk = password;
        driver.InitVELK();
        ASSERT_TRUE(waitUntil([&] { return onLine == QList{true}; }));
        onLine.clear();
    }

    /// Sends a request and waits until everything before it is answered too.
    bool isAnswering()
    {
        const qsizetype before = answers.size();
        driver.SendACTExtTAG(QStringLiteral("*#13**15##"), 3, QStringLiteral("last"));
        return waitUntil([&] {
            return answers.size() > before && answers.last().tag == u"last"
                && answers.last().received == u"*#*1##";
        });
    }

    /// Lets time pass in such steps, and the sockets work meanwhile, until it is so.
    bool passUntil(const std::function<bool()> &isSo, int step = 250)
    {
        return waitUntil([&] {
            clock.advance(step);
            return isSo();
        });
    }

    ManualClock clock;
    SimulatedGateway gateway;
    VelkDriver driver;

    QList<bool> onLine;
    QStringList events;
    QList<Answer> answers;
    QList<std::pair<int, QString>> errors; ///< Code and frame.
    QStringList heard;                     ///< What the gateway received.
    QStringList told;                      ///< What the gateway's log says.

private:
    QObject m_listener; ///< Goes first, and with it what fills the lists.
};
