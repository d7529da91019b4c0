#include "simulator/SimulatedSession.h"

#include "common/VelkFrame.h"
#include "protocol/SessionOpening.h"

#include <QRandomGenerator>

using namespace Qt::StringLiterals;

namespace {

constexpr int SlowAnswer = 1000;
constexpr int ByteInterval = 20;

/// The monitor session and the service types of a command session.
const QStringList Kinds = {u"M"_s, u"0"_s, u"9"_s, u"11"_s};

} // namespace

SimulatedSession::SimulatedSession(
    QTcpSocket *socket, const QString &password, const Behaviour &behaviour)
    : m_socket(socket), m_password(password), m_behaviour(behaviour)
{
    m_socket->setParent(this);
    // Otherwise the second of two events in a row waits for the client to confirm the first.
    m_socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    m_sender.setSingleShot(true);
    connect(&m_sender, &Timer::timeout, this, &SimulatedSession::sendLater);
    connect(m_socket, &QTcpSocket::readyRead, this, &SimulatedSession::read);
    connect(m_socket, &QTcpSocket::disconnected, this, &SimulatedSession::ended);
}

QString SimulatedSession::name() const
{
    return !m_isOpen ? u"NEW"_s : isMonitor() ? u"MON"_s : u"ACT"_s;
}

void SimulatedSession::start()
{
    write(u"*#*1##"_s);
}

void SimulatedSession::send(const QString &frame)
{
    if (m_behaviour == Behaviour::Silent)
        return;
    emit told("sent "_L1 + frame);
    write(frame);
    if (m_behaviour == Behaviour::Leaving && VelkFrame(frame).endsAnswer())
        m_socket->disconnectFromHost();
}

void SimulatedSession::drop()
{
    m_socket->abort();
}

void SimulatedSession::read()
{
    m_reader.append(m_socket->readAll());
    while (const std::optional<QString> frame = m_reader.next()) {
        if (!m_isOpen) {
            openingFrameReceived(*frame);
            continue;
        }
        emit told("received "_L1 + *frame);
        emit frameReceived(*frame);
    }
    if (m_reader.isBroken())
        refuse(u"unreadable data"_s);
}

void SimulatedSession::openingFrameReceived(const QString &text)
{
    const VelkFrame frame(text);
    if (!m_challenge.isEmpty()) {
        if (text == SessionOpening::responseFrame(m_challenge, m_password))
            accept();
        else
            refuse(u"wrong password"_s);
        return;
    }
    m_kind = frame.field(3).toString();
    if (m_behaviour == Behaviour::Full) // Each kind has places of its own.
        refuse(u"no session free"_s);
    else if (!Kinds.contains(m_kind) || text != SessionOpening::kindFrame(m_kind))
        refuse(u"no such session"_s);
    else if (m_password.isEmpty())
        accept();
    else
        challenge();
}

void SimulatedSession::challenge()
{
    std::array<quint32, 4> random;
    QRandomGenerator::system()->fillRange(random.data(), random.size());
    m_challenge = QString::fromLatin1(
        QByteArray(reinterpret_cast<const char *>(random.data()), sizeof random).toHex());
    write(SessionOpening::challengeFrame(m_challenge));
}

void SimulatedSession::accept()
{
    write(u"*#*1##"_s);
    m_isOpen = true;
    emit told(m_kind == u"M" ? u"session open"_s : "session open, service type "_L1 + m_kind);
}

void SimulatedSession::refuse(const QString &reason)
{
    emit told("session refused: "_L1 + reason);
    write(u"*#*0##"_s);
    m_reader.clear();
    m_socket->disconnectFromHost();
}

void SimulatedSession::write(const QString &frame)
{
    switch (m_behaviour) {
    case Behaviour::Silent:
        break;
    case Behaviour::Slow:
    case Behaviour::Trickling:
        m_late += frame.toLatin1();
        if (!m_sender.isActive())
            m_sender.start(m_behaviour == Behaviour::Slow ? SlowAnswer : ByteInterval);
        break;
    default:
        m_socket->write(frame.toLatin1());
    }
}

void SimulatedSession::sendLater()
{
    const qsizetype size = m_behaviour == Behaviour::Trickling ? 1 : m_late.size();
    m_socket->write(m_late.left(size));
    m_late.remove(0, size);
    if (!m_late.isEmpty())
        m_sender.start(ByteInterval);
}
