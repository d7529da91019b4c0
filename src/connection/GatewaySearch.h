#pragma once

#include "connection/Connector.h"

#include <QHash>
#include <QHostAddress>
#include <QUdpSocket>

/// Finds the IP of gateways that are known by their system address only. The search goes out again
/// as long as somebody asks, so a gateway that returns with another IP is found too.
class GatewaySearch : public QObject
{
    Q_OBJECT

public:
    /// Searches go to this address: a group, a whole network, or a single gateway. A null address
    /// stands for all networks that the computer is in.
    GatewaySearch(const QHostAddress &target, quint16 port);

    void Refresh();
    /// What has been found by now, or an empty text. The system address is a decimal number.
    QString GetIPFromSysAddress(const QString &SystemAddress);
    void Stop();

private:
    bool isSearching() const { return m_socket.state() == QUdpSocket::BoundState; }
    void search();
    void readAnswers();

    Connector m_connection;
    const QHostAddress m_target;
    const quint16 m_port;
    QUdpSocket m_socket;
    qint64 m_lastSearch = 0;
    struct Place
    {
        QString IP;
        qint64 heardAt = 0;
    };
    QHash<int, Place> m_found; ///< By system address.
};
