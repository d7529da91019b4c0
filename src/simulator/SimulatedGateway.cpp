#include "simulator/SimulatedGateway.h"

#include "simulator/PointAddress.h"

#include <QNetworkProxy>
#include <QRandomGenerator>

using namespace Qt::StringLiterals;

namespace {

/// The system that a frame belongs to. Diagnoses go to the system's number and 1000: "#1001" is
/// about lights.
int systemOf(const VelkFrame &frame)
{
    const QStringView who = frame.who();
    bool isNumber = false;
    const int number = who.mid(frame.hasDimension() ? 1 : 0).toInt(&isNumber);
    return isNumber ? number % 1000 : -1;
}

} // namespace

SimulatedGateway::SimulatedGateway(const QString &line, quint16 usualPort)
{
    DeviceSettings settings(line);
    m_address = QHostAddress(settings.address().section(u':', 0, 0));
    m_port = settings.address().section(u':', 1).toUShort();
    if (m_port == 0)
        m_port = usualPort;
    m_password = settings.take(u"password"_s);
    m_systemAddress = settings.takeNumber(u"system"_s, 0);
    m_model = DeviceSettings(line).takeNumber(u"model"_s, 2); // One of its facts, too.
    if (!m_address.isLoopback())
        m_error = u"\"%1\" is no address of this computer alone, such as 127.0.0.1"_s.arg(
            settings.address());
    else if (const DeviceKind *kind = DeviceKind::find(u"gateway"_s))
        addDevice(settings, *kind);
    if (m_error.isEmpty())
        m_error = settings.error();

    m_server.setProxy(QNetworkProxy::NoProxy);
    connect(&m_server, &QTcpServer::newConnection, this, [this] {
        while (QTcpSocket *socket = m_server.nextPendingConnection())
            addSession(socket);
    });
    connect(&m_activity, &Timer::timeout, this, &SimulatedGateway::changeSomething);
}

SimulatedGateway::~SimulatedGateway()
{
    blockSignals(true);
    close();
}

QString SimulatedGateway::addDevice(const QString &line)
{
    DeviceSettings settings(line);
    if (settings.kind() == u"missing" || settings.kind() == u"mute")
        m_behaviourAt.insert({settings.takeNumber(u"system"_s, 1), settings.address()},
            settings.kind() == u"mute" ? Behaviour::Silent : Behaviour::Refusing);
    else if (const DeviceKind *kind = DeviceKind::find(settings.kind()))
        addDevice(settings, *kind);
    else
        return u"there is no device \"%1\""_s.arg(settings.kind());
    return settings.error();
}

void SimulatedGateway::addDevice(DeviceSettings &settings, const DeviceKind &kind)
{
    std::unique_ptr<Device> device = kind.make(settings);
    device->report = [this](const QString &frame) { report(frame); };
    device->operate = [this](const VelkFrame &command) { carryOut(command); };
    for (const int system : kind.systems)
        m_bySystem.insert(system, device.get());
    if (device->isCamera() && !m_pictures) {
        m_pictures = std::make_unique<PictureServer>(m_model, behaviour);
        m_pictures->picture = [this](const auto &password) { return picture(password); };
    }
    m_devices.push_back(std::move(device));
}

QByteArray SimulatedGateway::picture(const std::optional<QString> &password) const
{
    QByteArray result;
    for (const auto &device : m_devices) {
        if (result.isEmpty())
            result = device->picture(password);
    }
    return result;
}

bool SimulatedGateway::listen()
{
    if (!m_server.listen(m_address, m_port))
        return false;
    m_port = m_server.serverPort();
    if (m_pictures && !m_pictures->listen(m_address, m_pictures->usualPort()))
        emit told(u"WEB"_s, u"no pictures, the port is taken"_s);
    return true;
}

void SimulatedGateway::close()
{
    m_server.close();
    if (m_pictures)
        m_pictures->close();
    dropSessions();
}

void SimulatedGateway::dropSessions()
{
    for (SimulatedSession *session : QList(m_sessions))
        session->drop();
}

void SimulatedGateway::sendRaw(const QByteArray &bytes)
{
    for (SimulatedSession *session : std::as_const(m_sessions))
        session->sendRaw(bytes);
}

void SimulatedGateway::report(const QString &frame)
{
    for (SimulatedSession *session : std::as_const(m_sessions)) {
        if (session->isMonitor())
            session->send(frame);
    }
}

void SimulatedGateway::setActivity(int changesPerSecond)
{
    constexpr int MaxTicks = 100;
    m_activity.stop();
    if (changesPerSecond <= 0)
        return;
    m_changesPerTick = (changesPerSecond + MaxTicks - 1) / MaxTicks;
    m_activity.start(1000 * m_changesPerTick / changesPerSecond);
}

void SimulatedGateway::changeSomething()
{
    for (int change = 0; change < m_changesPerTick; ++change) {
        const auto first = std::size_t(QRandomGenerator::global()->bounded(int(m_devices.size())));
        for (std::size_t i = 0; i < m_devices.size(); ++i) {
            if (m_devices[(first + i) % m_devices.size()]->changeByItself())
                break;
        }
    }
}

void SimulatedGateway::addSession(QTcpSocket *socket)
{
    auto *session = new SimulatedSession(socket, m_password, behaviour);
    session->setParent(this);
    m_sessions.append(session);
    connect(session, &SimulatedSession::told, this,
        [this, session](const QString &event) { emit told(session->name(), event); });
    connect(session, &SimulatedSession::frameReceived, this,
        [this, session](const QString &frame) { answer(*session, frame); });
    connect(session, &SimulatedSession::ended, this, [this, session] {
        emit told(session->name(), u"session closed"_s);
        m_sessions.removeOne(session);
        session->deleteLater();
    });
    session->start();
}

QList<Device *> SimulatedGateway::devicesFor(const VelkFrame &frame) const
{
    QList<Device *> devices = m_bySystem.values(systemOf(frame));
    std::ranges::reverse(devices); // The hash gives the last one first.
    return devices;
}

void SimulatedGateway::carryOut(const VelkFrame &command)
{
    // Lights and shutters that are called together tell of themselves after the call.
    const int system = systemOf(command);
    if ((system == 1 || system == 2) && PointAddress::isCall(command.where().toString()))
        report(command.text());
    for (Device *device : devicesFor(command))
        device->carryOut(command);
}

void SimulatedGateway::answer(SimulatedSession &session, const QString &text)
{
    emit frameReceived(text);
    const VelkFrame frame(text);
    const QList<Device *> devices = devicesFor(frame);
    const Behaviour behaviourHere =
        m_behaviourAt.value({systemOf(frame), frame.where().toString()}, behaviour);
    if (session.isMonitor() || behaviourHere == Behaviour::Silent)
        return;
    if (behaviourHere == Behaviour::Refusing || devices.isEmpty()) {
        session.send(u"*#*0##"_s);
        return;
    }
    for (Device *device : devices) {
        if (frame.isRequest()) {
            for (const QString &part : device->answer(frame))
                session.send(part);
        } else if (session.isLesson()) {
            device->learn(frame);
        }
    }
    if (!frame.isRequest())
        carryOut(frame);
    session.send(u"*#*1##"_s);
}
