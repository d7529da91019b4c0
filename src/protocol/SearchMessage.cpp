#include "protocol/SearchMessage.h"

#include "common/Addresses.h"

namespace {

const QByteArray Service = "ST: velk-gateway";
const QByteArray Search = "M-SEARCH * HTTP/1.1";
const QByteArray Found = "HTTP/1.1 200 OK";
const QByteArray SystemAddress = "SYSTEMADDRESS: ";
const QByteArray Location = "LOCATION: ";
constexpr qsizetype MaxDatagram = 512;

QByteArray message(const QByteArrayList &lines)
{
    return lines.join("\r\n") + "\r\n\r\n";
}

/// The lines of a message of that kind about our service, or none.
QByteArrayList linesOf(const QByteArray &datagram, const QByteArray &kind)
{
    if (datagram.size() > MaxDatagram)
        return {};
    const QByteArrayList lines = datagram.split('\n');
    QByteArrayList trimmed;
    for (const QByteArray &line : lines)
        trimmed.append(line.trimmed());
    return trimmed.first() == kind && trimmed.contains(Service) ? trimmed : QByteArrayList();
}

QString valueOf(const QByteArrayList &lines, const QByteArray &name)
{
    for (const QByteArray &line : lines) {
        if (line.startsWith(name))
            return QString::fromLatin1(line.mid(name.size()));
    }
    return {};
}

} // namespace

QByteArray SearchMessage::request()
{
    return message({Search, Service});
}

bool SearchMessage::isRequest(const QByteArray &datagram)
{
    return !linesOf(datagram, Search).isEmpty();
}

QByteArray SearchMessage::answer(const Answer &answer)
{
    return message({Found, Service, SystemAddress + QByteArray::number(answer.systemAddress),
        Location + answer.ip.toString().toLatin1()});
}

std::optional<SearchMessage::Answer> SearchMessage::readAnswer(const QByteArray &datagram)
{
    const QByteArrayList lines = linesOf(datagram, Found);
    bool isNumber = false;
    const int systemAddress = valueOf(lines, SystemAddress).toInt(&isNumber);
    const QString location = withoutZeros(valueOf(lines, Location));
    const QHostAddress ip(location);
    if (!isNumber || systemAddress < 0 || ip.protocol() != QAbstractSocket::IPv4Protocol
        || ip.toString() != location)
        return std::nullopt;
    return Answer{systemAddress, ip};
}
