#include "connection/GatewaySearch.h"

#include "connection/ClassQBL.h"
#include "connection/DriverHost.h"
#include "protocol/SearchMessage.h"
#include "toolkit/Clock.h"

#include <QNetworkDatagram>
#include <QNetworkInterface>

using namespace Qt::StringLiterals;

namespace {

constexpr int SearchInterval = 3000;
/// An answer may get lost on a weak network.
constexpr int LongestSilence = 10'000;
/// Far more gateways than any house has, and a bound for what strangers can make us keep.
constexpr int MaxFound = 1000;

/// The broadcast addresses of the networks that the computer is in. The one for all networks leaves
/// through a single card, and without a default route through none.
QList<QHostAddress> ownNetworks()
{
    constexpr auto usable = QNetworkInterface::IsRunning | QNetworkInterface::CanBroadcast;
    QList<QHostAddress> networks;
    for (const QNetworkInterface &card : QNetworkInterface::allInterfaces()) {
        for (const QNetworkAddressEntry &own : card.addressEntries()) {
            const quint32 others = ~own.netmask().toIPv4Address();
            if (card.flags().testFlags(usable) && own.ip().protocol() == QHostAddress::IPv4Protocol
                && others > 1)
                networks.append(QHostAddress(own.ip().toIPv4Address() | others));
        }
    }
    return networks;
}

} // namespace

GatewaySearch::GatewaySearch(const QHostAddress &target, quint16 port)
    : m_target(target), m_port(port)
{
    connect(&m_socket, &QUdpSocket::readyRead, this, &GatewaySearch::readAnswers);
    connect(&m_connection->host(), &DriverHost::addressForgotten, this, [this] {
        if (isSearching())
            Refresh();
    });
}

void GatewaySearch::Refresh()
{
    m_found.clear();
    // Answers that are still on their way go to the old port.
    m_socket.close();
    m_socket.bind(QHostAddress::AnyIPv4, 0);
    search();
}

QString GatewaySearch::GetIPFromSysAddress(const QString &SystemAddress)
{
    if (!isSearching())
        Refresh();
    else if (Clock::monotonic() - m_lastSearch >= SearchInterval)
        search();
    return m_found.value(SystemAddress.toInt()).IP;
}

void GatewaySearch::Stop()
{
    m_socket.close();
    m_found.clear();
}

void GatewaySearch::search()
{
    m_lastSearch = Clock::monotonic();
    m_found.removeIf([this](const auto &other) {
        return m_lastSearch - other.value().heardAt >= LongestSilence;
    });
    QList<QHostAddress> targets = m_target.isNull() ? ownNetworks() : QList{m_target};
    if (targets.isEmpty())
        targets.append(QHostAddress(QHostAddress::Broadcast));
    for (const QHostAddress &target : std::as_const(targets)) {
        if (m_socket.writeDatagram(SearchMessage::request(), target, m_port) < 0) {
            m_connection->host().logService(u"ERRORE in ricerca Libreria UPNP verso %1: %2"_s.arg(
                target.toString(), m_socket.errorString()));
        }
    }
}

void GatewaySearch::readAnswers()
{
    while (m_socket.hasPendingDatagrams()) {
        const auto answer = SearchMessage::readAnswer(m_socket.receiveDatagram().data());
        if (!answer || (m_found.size() >= MaxFound && !m_found.contains(answer->systemAddress)))
            continue;
        const QString IP = answer->ip.toString();
        // Whoever was there is elsewhere by now.
        m_found.removeIf([&](const auto &other) {
            return other.value().IP == IP && other.value().heardAt < m_lastSearch;
        });
        m_found.insert(answer->systemAddress, {IP, Clock::monotonic()});
    }
}
