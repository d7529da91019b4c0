#include "simulator/PictureServer.h"

#include <QFile>
#include <QNetworkProxy>
#include <QSslConfiguration>
#include <QSslKey>
#include <QSslServer>
#include <QUrlQuery>

using namespace Qt::StringLiterals;

namespace {
constexpr int largestRequest = 8192;

std::unique_ptr<QTcpServer> makeServer(bool isPlain)
{
    if (isPlain)
        return std::make_unique<QTcpServer>();
    QFile file(u":/simulator/gateway.pem"_s);
    file.open(QFile::ReadOnly);
    const QByteArray certificate = file.readAll();
    QSslConfiguration tls;
    tls.setLocalCertificate(QSslCertificate(certificate));
    tls.setPrivateKey(QSslKey(certificate, QSsl::Ec));
    auto server = std::make_unique<QSslServer>();
    server->setSslConfiguration(tls);
    return server;
}
} // namespace

PictureServer::PictureServer(int model, const Behaviour &behaviour)
    : m_isPlain(model == 1), m_behaviour(behaviour), m_server(makeServer(m_isPlain))
{
    m_server->setProxy(QNetworkProxy::NoProxy);
    connect(m_server.get(), &QTcpServer::pendingConnectionAvailable, this, [this] {
        while (QTcpSocket *client = m_server->nextPendingConnection())
            addClient(client);
    });
}

bool PictureServer::listen(const QHostAddress &address, quint16 port)
{
    return m_server->listen(address, port);
}

void PictureServer::close()
{
    m_server->close();
    for (QTcpSocket *client : m_server->findChildren<QTcpSocket *>())
        client->abort();
}

void PictureServer::addClient(QTcpSocket *client)
{
    connect(client, &QTcpSocket::disconnected, client, &QObject::deleteLater);
    connect(client, &QTcpSocket::readyRead, this, [this, client] { read(*client); });
    read(*client);
}

void PictureServer::read(QTcpSocket &client)
{
    while (client.canReadLine()) {
        const QByteArray line = client.readLine(largestRequest).trimmed();
        if (line.startsWith("GET "))
            client.setProperty("target", line.split(' ').value(1));
        else if (line.isEmpty())
            send(client, answer(client.property("target").toByteArray()));
    }
    if (client.bytesAvailable() > largestRequest)
        client.abort();
}

QByteArray PictureServer::answer(const QByteArray &target) const
{
    const QUrl url = QUrl::fromEncoded(target);
    std::optional<QString> password;
    if (!m_isPlain)
        password = QUrlQuery(url).queryItemValue(u"CAM_PASSWD"_s, QUrl::FullyDecoded);
    const bool isPicture = url.path() == (m_isPlain ? u"/telecamera.jpg"_s : u"/telecamera.php"_s);
    const QByteArray bytes =
        isPicture && m_behaviour != Behaviour::Refusing ? picture(password) : QByteArray();
    const QByteArray page = "<html><body>No picture</body></html>";
    const auto head = [](const char *status, const char *type, qsizetype size) {
        return QByteArray("HTTP/1.1 ") + status + "\r\nContent-Type: " + type
            + "\r\nContent-Length: " + QByteArray::number(size) + "\r\n\r\n";
    };
    return bytes.isEmpty() ? head("404 Not Found", "text/html", page.size()) + page
                           : head("200 OK", "image/jpeg", bytes.size()) + bytes;
}

void PictureServer::send(QTcpSocket &client, const QByteArray &bytes)
{
    switch (m_behaviour) {
    case Behaviour::Silent:
        return;
    case Behaviour::Slow:
        return Timer::singleShot(1000, &client, [&client, bytes] { client.write(bytes); });
    case Behaviour::Trickling:
        client.write(bytes.first(1));
        return Timer::singleShot(1000, &client, [this, &client, rest = bytes.sliced(1)] {
            rest.isEmpty() ? void() : send(client, rest);
        });
    default:
        client.write(bytes);
    }
}
