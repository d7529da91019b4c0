#pragma once

#include "protocol/FrameReader.h"
#include "toolkit/Clock.h"

#include <QTcpSocket>

/// How a simulated gateway treats its clients.
enum class Behaviour {
    Normal,
    Full,      ///< It has no session free.
    Refusing,  ///< It refuses every frame.
    Silent,    ///< It never says a word.
    Slow,      ///< It answers after a second.
    Trickling, ///< It sends single bytes.
    Leaving,   ///< It ends a command session after each answer.
};

/// The gateway's end of a session.
class SimulatedSession : public QObject
{
    Q_OBJECT

public:
    /// Takes over the socket. The behaviour is the gateway's and may change at any time.
    SimulatedSession(QTcpSocket *socket, const QString &password, const Behaviour &behaviour);

    /// Says the first word.
    void start();

    bool isMonitor() const { return m_isOpen && m_kind == u"M"; }
    /// Scenario modules learn what is operated in it.
    bool isLesson() const { return m_isOpen && m_kind == u"9"; }
    /// "MON", "ACT", or "NEW" before it is open.
    QString name() const;

    void send(const QString &frame);
    /// Sends anything at once, however wrong it may be.
    void sendRaw(const QByteArray &bytes) { m_socket->write(bytes); }
    void drop();

signals:
    void frameReceived(const QString &frame);
    /// What happened, for the log. It never holds a secret.
    void told(const QString &event);
    void ended();

private:
    void read();
    void openingFrameReceived(const QString &frame);
    void challenge();
    void accept();
    void refuse(const QString &reason);
    void write(const QString &frame);
    void sendLater();

    QTcpSocket *const m_socket;
    const QString m_password;
    const Behaviour &m_behaviour;
    QString m_kind;
    QString m_challenge;
    bool m_isOpen = false;
    FrameReader m_reader;
    QByteArray m_late; ///< What a slow or trickling gateway has still to send.
    Timer m_sender;
};
