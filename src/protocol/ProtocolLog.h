#pragma once

#include <QDateTime>
#include <QObject>

/// The conversation with one gateway in lines that an engineer can read: the session, the gateway
/// and what was said. The opening of a session is told in words alone, since its frames hold
/// secrets.
class ProtocolLog : public QObject
{
    Q_OBJECT

public:
    ProtocolLog(const QString &folder, const QString &gateway);

    bool isOn = false;
    void write(const QString &session, const char *event, const QString &text = {});

signals:
    void written(const QDateTime &moment, const QString &line);

private:
    const QString m_folder;
    const QString m_gateway;
};
