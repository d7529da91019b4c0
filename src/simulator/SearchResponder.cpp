#include "simulator/SearchResponder.h"

#include <QNetworkDatagram>

SearchResponder::SearchResponder()
{
    connect(&m_socket, &QUdpSocket::readyRead, this, &SearchResponder::read);
}

bool SearchResponder::listen(const QHostAddress &address, quint16 port)
{
    return m_socket.bind(address, port);
}

void SearchResponder::read()
{
    while (m_socket.hasPendingDatagrams()) {
        const QNetworkDatagram datagram = m_socket.receiveDatagram();
        if (!SearchMessage::isRequest(datagram.data()))
            continue;
        for (const SearchMessage::Answer &gateway : std::as_const(gateways))
            m_socket.writeDatagram(datagram.makeReply(SearchMessage::answer(gateway)));
    }
}
