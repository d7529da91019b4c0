#pragma once

#include "simulator/DeviceKind.h"
#include "simulator/PictureServer.h"
#include "simulator/SimulatedSession.h"

#include <QHostAddress>
#include <QMultiHash>
#include <QTcpServer>

/// A gateway with its devices, reachable over TCP on a loopback address. It answers requests,
/// carries out commands and tells every change on the monitor sessions.
class SimulatedGateway : public QObject
{
    Q_OBJECT

public:
    /// "gateway 127.0.0.2:20000 password=12345 system=5", and what GatewayFacts reads. `usualPort`
    /// is for a line that names none; for 0 the system chooses a free one.
    explicit SimulatedGateway(
        const QString &line = QStringLiteral("gateway 127.0.0.1"), quint16 usualPort = 0);
    ~SimulatedGateway() override;

    /// Adds the device of a line such as "light 11". "missing 15" stands for one that was taken off
    /// the wall, so that the gateway refuses whatever is meant for it alone, and "mute 15" for one
    /// that never lets it answer; both are lights unless a system is named: "mute 112 system=18".
    /// Gives what is wrong with the line, or nothing.
    QString addDevice(const QString &line);
    /// What is wrong with the gateway's own line, or nothing.
    const QString &error() const { return m_error; }

    /// Switches it on; false when the address is taken. After close() it comes back on the same
    /// port.
    bool listen();
    /// Switches it off, sessions and all. Its devices keep their state.
    void close();

    const QHostAddress &address() const { return m_address; }
    quint16 port() const { return m_port; }
    const QString &password() const { return m_password; }
    int systemAddress() const { return m_systemAddress; }

    Behaviour behaviour = Behaviour::Normal;
    /// There when it has a camera.
    const PictureServer *pictures() const { return m_pictures.get(); }
    void dropSessions();
    /// Sends bytes on every session, as a faulty gateway would.
    void sendRaw(const QByteArray &bytes);
    /// Tells an event on the monitor sessions.
    void report(const QString &frame);
    /// Lets something happen in the house so many times a second.
    void setActivity(int changesPerSecond);

    int sessionCount() const { return int(m_sessions.size()); }

signals:
    /// The conversation: the session's name and what was said.
    void told(const QString &session, const QString &event);
    void frameReceived(const QString &frame);

private:
    void addDevice(DeviceSettings &settings, const DeviceKind &kind);
    void addSession(QTcpSocket *socket);
    void answer(SimulatedSession &session, const QString &frame);
    void carryOut(const VelkFrame &command);
    /// In the order in which they were added.
    QList<Device *> devicesFor(const VelkFrame &frame) const;
    void changeSomething();
    QByteArray picture(const std::optional<QString> &password) const;

    QHostAddress m_address;
    quint16 m_port = 0;
    QString m_password;
    int m_systemAddress = 0;
    int m_model = 0;
    QString m_error;
    std::vector<std::unique_ptr<Device>> m_devices;
    QMultiHash<int, Device *> m_bySystem;
    /// How it treats frames to single addresses of a system.
    QHash<std::pair<int, QString>, Behaviour> m_behaviourAt;
    QTcpServer m_server;
    std::unique_ptr<PictureServer> m_pictures;
    QList<SimulatedSession *> m_sessions;
    Timer m_activity;
    int m_changesPerTick = 1;
};
