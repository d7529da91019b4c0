#include "multimedia/Camera.h"

#include "common/Folders.h"
#include "common/Formats.h"
#include "common/Language.h"
#include "common/Program.h"

#include <QHostAddress>
#include <QImage>
#include <QNetworkProxy>
#include <QNetworkReply>
#include <QPointer>
#include <QSslConfiguration>
#include <QUrl>

using namespace Qt::StringLiterals;

namespace {
constexpr int firstDelay = 100;
constexpr int timeLimit = 5000; ///< For a whole picture.
constexpr qsizetype largestPicture = 8 * 1024 * 1024;
constexpr qint64 mostAtOnce = 256 * 1024; ///< An answer without end would hold up the windows.
constexpr int noPicture = 221;            ///< Text: the camera can't be reached.
constexpr int plainModel = 1; ///< The only one that sends its pictures without encryption.

/// Gateways make their own certificates, for no name that anybody could check, and older ones speak
/// a version of TLS that is refused elsewhere.
QSslConfiguration gatewayEncryption(const QNetworkRequest &request)
{
    QSslConfiguration tls = request.sslConfiguration();
    tls.setPeerVerifyMode(QSslSocket::VerifyNone);
    QT_WARNING_PUSH
    QT_WARNING_DISABLE_DEPRECATED
    tls.setProtocol(QSsl::TlsV1_0OrLater);
    QT_WARNING_POP
    tls.setBackendConfigurationOption("CipherString", "DEFAULT:@SECLEVEL=0");
    return tls;
}

} // namespace

Camera::Camera(QObject *parent) : QObject(parent)
{
    m_network.setProxy(QNetworkProxy::NoProxy);
    m_next.setSingleShot(true);
    connect(&m_next, &Timer::timeout, this, &Camera::request);
    m_limit.setSingleShot(true);
    m_limit.setInterval(timeLimit);
    connect(&m_limit, &Timer::timeout, this, [this] { m_reply->abort(); });
}

Camera::~Camera()
{
    StopVideo();
}

QString Camera::noServer()
{
    return GetLangString(noPicture);
}

void Camera::StartVideo()
{
    if (m_isRunning)
        return;
    m_isRunning = true;
    m_last = Unknown;
    log(u"start"_s);
    m_next.start(firstDelay);
}

void Camera::StopVideo()
{
    if (!m_isRunning)
        return;
    m_isRunning = false;
    m_next.stop();
    m_limit.stop();
    if (QNetworkReply *reply = std::exchange(m_reply, nullptr)) {
        reply->disconnect(this);
        reply->deleteLater(); // Which also ends it.
    }
    log(u"stop"_s);
}

QUrl Camera::address() const
{
    const bool isPlain = TipoWs == plainModel;
    QUrl url;
    url.setScheme(isPlain ? u"http"_s : u"https"_s);
    url.setHost(ServerIP);
    url.setPath(isPlain ? u"/telecamera.jpg"_s : u"/telecamera.php"_s);
    if (!isPlain)
        url.setQuery("CAM_PASSWD="_L1 + QString::fromLatin1(QUrl::toPercentEncoding(CameraPWD)));
    // Only a simulated gateway is on this computer, and programs may not listen below port 1024.
    const int simulated = isPlain ? 20080 : 20443;
    url.setPort(PortIp > 0 ? PortIp : QHostAddress(ServerIP).isLoopback() ? simulated : -1);
    return url;
}

void Camera::request()
{
    QNetworkRequest request(address());
    request.setAttribute(
        QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy);
    request.setAttribute(QNetworkRequest::Http2AllowedAttribute, false);
    request.setRawHeader("Accept-Encoding", "identity"); // Else a few bytes could become gigabytes.
    if (TipoWs != plainModel)
        request.setSslConfiguration(gatewayEncryption(request));
    m_received.clear();
    m_reply = m_network.get(request);
    m_reply->setReadBufferSize(mostAtOnce);
    connect(m_reply, &QNetworkReply::readyRead, this, &Camera::read);
    connect(m_reply, &QNetworkReply::finished, this, &Camera::finish);
    m_limit.start();
}

void Camera::read()
{
    m_received += m_reply->readAll();
    if (m_received.size() > largestPicture)
        m_reply->abort();
}

void Camera::finish()
{
    m_limit.stop();
    QNetworkReply *const reply = std::exchange(m_reply, nullptr);
    reply->deleteLater();
    // Its text would hold the address with the password.
    const QNetworkReply::NetworkError error = reply->error();
    if (error == QNetworkReply::NoError)
        m_received += reply->readAll();
    const QImage picture =
        error == QNetworkReply::NoError ? QImage::fromData(m_received, "JPG") : QImage();
    const auto result = picture.isNull() ? Failed : Good;
    if (result != m_last)
        log(result == Good ? u"picture"_s : u"no picture, error %1"_s.arg(error));
    m_last = result;

    m_isRunning = Interval > 0;
    const QDateTime now = Clock::now();
    const QPointer<Camera> self(this);
    emit NewImage(picture,
        picture.isNull() ? noServer()
                         : QLocale().toString(now.date(), QLocale::LongFormat)
                + now.toString(u" - hh:mm:ss "_s));
    if (self && m_isRunning && !m_next.isActive())
        m_next.start(Interval);
}

void Camera::log(const QString &event)
{
    if (!Program::LogEnabled)
        return;
    const QDateTime now = Clock::now();
    const QString place = address().toString(QUrl::RemoveQuery);
    AppendToLog(LogFolder() + now.toString(u"/'Ombrivel_'ddMMyyyy'.LOG'"_s),
        LogTime(now) + u'\t' + place + u'\t' + event + u'\n');
}
