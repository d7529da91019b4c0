#pragma once

#include "simulator/SimulatedSession.h"

#include <QTcpServer>

/// The web server of a simulated gateway, which gives the picture of its camera. Gateways of model
/// 1 do so over HTTP, the others over HTTPS with a certificate of their own making.
class PictureServer : public QObject
{
    Q_OBJECT

public:
    /// The behaviour is the gateway's and may change at any time.
    PictureServer(int model, const Behaviour &behaviour);

    /// The picture as a file, or nothing for a wrong password. Model 1 asks for none.
    std::function<QByteArray(const std::optional<QString> &password)> picture;

    /// Where the program looks for it.
    quint16 usualPort() const { return m_isPlain ? 20080 : 20443; }
    /// Port 0 lets the system choose one.
    bool listen(const QHostAddress &address, quint16 port);
    void close();
    quint16 port() const { return m_server->serverPort(); }

private:
    void addClient(QTcpSocket *client);
    void read(QTcpSocket &client);
    QByteArray answer(const QByteArray &target) const;
    void send(QTcpSocket &client, const QByteArray &bytes);

    const bool m_isPlain;
    const Behaviour &m_behaviour;
    const std::unique_ptr<QTcpServer> m_server;
};
