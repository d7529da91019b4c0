#include "connection/GatewaySearch.h"

#include "protocol/SearchMessage.h"
#include "toolkit/Clock.h"

#include <QNetworkDatagram>

namespace {
constexpr int SearchInterval = 10000;
/// Far more gateways than any house has, and a bound for what strangers can make us keep.
constexpr int MaxFound = 1000;
} // namespace

GatewaySearch::GatewaySearch(const QHostAddress &target, quint16 port)
    : m_target(target), m_port(port)
{
    connect(&m_socket, &QUdpSocket::readyRead, this, &GatewaySearch::readAnswers);
}

void GatewaySearch::Refresh()
{
    if (m_socket.state() != QUdpSocket::BoundState)
        m_socket.bind(QHostAddress::AnyIPv4, 0);
    // A gateway that is missing may come back with the address that another one had.
    m_found.clear();
    m_lastSearch = Clock::monotonic();
    m_socket.writeDatagram(SearchMessage::request(), m_target, m_port);
}

QString GatewaySearch::GetIPFromSysAddress(const QString &SystemAddress)
{
    const bool isSearching = m_socket.state() == QUdpSocket::BoundState;
    if (!isSearching || Clock::monotonic() - m_lastSearch >= SearchInterval)
        Refresh();
    return m_found.value(SystemAddress.toInt());
}

void GatewaySearch::Stop()
{
    m_socket.close();
    m_found.clear();
}

void GatewaySearch::readAnswers()
{
    while (m_socket.hasPendingDatagrams()) {
        const auto answer = SearchMessage::readAnswer(m_socket.receiveDatagram().data());
        if (answer && (m_found.size() < MaxFound || m_found.contains(answer->systemAddress)))
            m_found.insert(answer->systemAddress, answer->ip.toString());
    }
}
