#include "protocol/GatewaySession.h"

#include "protocol/OutgoingFrame.h"

#include <QNetworkProxy>
#include <QUdpSocket>

#include <linux/sockios.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/ioctl.h>
#include <sys/socket.h>

using namespace Qt::StringLiterals;

namespace {

constexpr int OpeningTimeout = 5000;
constexpr int AddressWatchInterval = 1000;
constexpr qint64 ReadBuffer = 64 * 1024;

template<typename Value>
void setOption(const QTcpSocket &socket, int level, int option, const Value &value)
{
    setsockopt(int(socket.socketDescriptor()), level, option, &value, sizeof value);
}

/// Lets the system notice a gateway that lost its power: such a one never closes its sessions.
void watchPeer(const QTcpSocket &socket, bool mayMove)
{
    setOption(socket, SOL_SOCKET, SO_KEEPALIVE, 1);
    // Another gateway that got the address says at once that it knows of no such session.
    setOption(socket, IPPROTO_TCP, TCP_KEEPIDLE, mayMove ? 1 : 30);
    setOption(socket, IPPROTO_TCP, TCP_KEEPINTVL, mayMove ? 1 : 10);
    setOption(socket, IPPROTO_TCP, TCP_KEEPCNT, mayMove ? 30 : 3);
}

/// Whether this computer has lost the address and reaches the peer from another one. That asks the
/// system far less than all its networks do, and sends nothing.
bool hasMoved(const QHostAddress &address, const QHostAddress &peer)
{
    QUdpSocket probe;
    probe.setProxy(QNetworkProxy::NoProxy);
    if (probe.bind(address) || probe.error() != QUdpSocket::SocketAddressNotAvailableError)
        return false;
    constexpr quint16 any = 9;
    probe.connectToHost(peer, any);
    return probe.state() == QUdpSocket::ConnectedState;
}

const char *describe(GatewaySession::End reason)
{
    switch (reason) {
    case GatewaySession::End::Lost:
        return "connection lost";
    case GatewaySession::End::Refused:
        return "session refused";
    case GatewaySession::End::WrongPassword:
        return "wrong password";
    case GatewaySession::End::Silent:
        return "no answer";
    case GatewaySession::End::Rubbish:
        return "closed after unreadable data";
    }
    return "";
}

} // namespace

GatewaySession::GatewaySession(const GatewayAccess &access, ProtocolLog &log)
    : m_access(access), m_log(log)
{
    m_openingTimeout.setSingleShot(true);
    connect(&m_openingTimeout, &Timer::timeout, this, [this] { end(End::Silent); });
    m_addressWatch.setInterval(AddressWatchInterval);
    connect(&m_addressWatch, &Timer::timeout, this, &GatewaySession::watchAddress);
}

GatewaySession::~GatewaySession()
{
    close();
}

void GatewaySession::open(const QString &kind)
{
    close();
    m_kind = kind;
    m_opening = SessionOpening(kind, m_access.password);
    m_openingTimeout.start(OpeningTimeout);

    m_socket.reset(new QTcpSocket);
    m_socket->setProxy(QNetworkProxy::NoProxy);
    m_socket->setReadBufferSize(ReadBuffer);
    // A session whose end got lost keeps its place at the gateway, which may have no other, until
    // one begins at the same port. Something on the way may refuse that, so only every other try
    // does.
    if (m_oldPort != 0 && std::exchange(m_isOldPortNext, !m_isOldPortNext))
        m_socket->bind(m_oldAddress, m_oldPort);
    connect(m_socket.get(), &QTcpSocket::connected, this, [this] {
        m_socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
        watchPeer(*m_socket, m_access.mayMove);
        // Also when the program has ended, the system repeats what stays without a confirmation: a
        // command would come minutes late.
        if (!isMonitor())
            setOption(*m_socket, IPPROTO_TCP, TCP_USER_TIMEOUT, OutgoingFrame::LongestWait);
        emit connected();
    });
    connect(m_socket.get(), &QTcpSocket::readyRead, this, &GatewaySession::read);
    connect(m_socket.get(), &QTcpSocket::errorOccurred, this, [this] {
        // A session that the gateway itself has ended keeps no place there, and its port may lead
        // nowhere for minutes.
        if (m_isOpen && m_socket->error() == QTcpSocket::RemoteHostClosedError)
            m_oldPort = 0;
        end(End::Lost);
    });
    m_socket->connectToHost(m_access.host, m_access.port.toUShort());
}

void GatewaySession::close()
{
    if (m_socket) {
        m_socket->disconnect(this);
        m_socket->flush(); // Nothing else sends what was written in this very moment.
    }
    release();
}

void GatewaySession::abort()
{
    if (m_socket && m_socket->isValid())
        setOption(*m_socket, SOL_SOCKET, SO_LINGER, linger{1, 0});
    release();
}

void GatewaySession::release()
{
    if (m_isOpen)
        m_log.write(logName(), "session closed");
    m_isOpen = false;
    m_openingTimeout.stop();
    m_addressWatch.stop();
    m_reader.clear();
    if (!m_socket)
        return;
    m_socket->disconnect(this);
    m_socket->abort();
    m_socket.reset();
}

bool GatewaySession::isPeerSilent() const
{
    constexpr unsigned longest = 2000;
    tcp_info info{};
    socklen_t size = sizeof info;
    return m_socket
        && getsockopt(int(m_socket->socketDescriptor()), IPPROTO_TCP, TCP_INFO, &info, &size) == 0
        && std::min(info.tcpi_last_ack_recv, info.tcpi_last_data_recv) > longest;
}

bool GatewaySession::isDelivered() const
{
    int unconfirmed = 0;
    return m_socket && ioctl(int(m_socket->socketDescriptor()), SIOCOUTQ, &unconfirmed) == 0
        && unconfirmed == 0;
}

void GatewaySession::send(const QString &frame)
{
    m_log.write(logName(), "sent ", frame);
    m_socket->write(frame.toLatin1());
}

void GatewaySession::end(End reason)
{
    m_log.write(logName(), describe(reason));
    m_isOpen = false;
    abort();
    emit ended(reason);
}

void GatewaySession::read()
{
    m_reader.append(m_socket->readAll());
    // A frame's receiver may close the session, which also empties the reader.
    while (const std::optional<QString> frame = m_reader.next()) {
        if (m_isOpen) {
            m_log.write(logName(), "received ", *frame);
            emit frameReceived(*frame);
        } else {
            openingFrameReceived(*frame);
        }
    }
    if (m_reader.isBroken())
        end(End::Rubbish);
}

void GatewaySession::openingFrameReceived(const QString &frame)
{
    const SessionOpening::Step step = m_opening.frameReceived(frame);
    switch (step.outcome) {
    case SessionOpening::Outcome::Pending:
        m_socket->write(step.reply.toLatin1());
        break;
    case SessionOpening::Outcome::Open:
        m_openingTimeout.stop();
        m_isOpen = true;
        m_oldAddress = m_socket->localAddress();
        m_oldPort = m_socket->localPort();
        m_isOldPortNext = false;
        m_hasMoved = false;
        if (isMonitor()) // With it the others end too.
            m_addressWatch.start();
        m_log.write(logName(), "session open");
        emit opened();
        break;
    case SessionOpening::Outcome::Refused:
        end(End::Refused);
        break;
    case SessionOpening::Outcome::WrongPassword:
        end(End::WrongPassword);
        break;
    }
}

void GatewaySession::watchAddress()
{
    // One that is being renewed may be away for a moment. Without another way to the gateway it may
    // come back, and the session then brings what was told meanwhile, such as a burglary.
    const bool hadMoved =
        std::exchange(m_hasMoved, hasMoved(m_oldAddress, m_socket->peerAddress()));
    if (hadMoved && m_hasMoved)
        end(End::Lost);
}

bool GatewaySession::isMonitor() const
{
    return m_kind == u"M";
}

QString GatewaySession::logName() const
{
    return isMonitor() ? u"MON"_s : u"ACT"_s;
}
