#pragma once

#include "toolkit/Clock.h"

#include <QNetworkAccessManager>

/// Fetches the picture of a gateway's camera again and again. The gateway sends that of the camera
/// which is switched on.
class Camera : public QObject
{
    Q_OBJECT

public:
    explicit Camera(QObject *parent = nullptr);
    ~Camera() override;

    // Read anew for each request.
    QString ServerIP;
    int PortIp = 0; ///< 0: the usual one.
    QString CameraPWD;
    int TipoWs = 0;   ///< The gateway's model, see GatewayModel().
    int Interval = 0; ///< Milliseconds from one picture to the next request; 0: a single picture.

    /// The text in place of a date when the gateway doesn't answer.
    static QString noServer();

    void StartVideo();
    /// Nothing comes after this.
    void StopVideo();

signals:
    /// The answer to each request. Without a picture the text tells that the gateway doesn't
    /// answer. The next request waits until the handler has returned.
    void NewImage(const QImage &picture, const QString &DateImage);

private:
    void request();
    void read();
    void finish();
    QUrl address() const;
    void log(const QString &event);

    QNetworkAccessManager m_network;
    QNetworkReply *m_reply = nullptr;
    QByteArray m_received;
    Timer m_next;
    Timer m_limit;
    bool m_isRunning = false;
    enum { Unknown, Good, Failed } m_last = Unknown;
};
