#pragma once

#include "protocol/SearchMessage.h"

#include <QUdpSocket>

/// Answers those who look for gateways by their system address.
class SearchResponder : public QObject
{
    Q_OBJECT

public:
    SearchResponder();

    /// False when the address is taken.
    bool listen(const QHostAddress &address, quint16 port = SearchMessage::DefaultPort);
    quint16 port() const { return m_socket.localPort(); }

    QList<SearchMessage::Answer> gateways;

private:
    void read();

    QUdpSocket m_socket;
};
