#pragma once

#include <QHostAddress>

#include <optional>

/// The datagrams that find the IP of a gateway known only by its system address. A search names the
/// service; each gateway that hears it answers with its system address and its IP.
namespace SearchMessage {

struct Answer
{
    int systemAddress = 0;
    QHostAddress ip;
};

constexpr quint16 DefaultPort = 1900;

QByteArray request();
bool isRequest(const QByteArray &datagram);

QByteArray answer(const Answer &answer);
/// Nothing unless the datagram is an answer with a whole system address and a plain IPv4 address.
std::optional<Answer> readAnswer(const QByteArray &datagram);

} // namespace SearchMessage
