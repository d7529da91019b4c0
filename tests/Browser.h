#pragma once

#include <QObject>
#include <QStringList>

class QUrl;

/// Opens web addresses, files and mails in place of the user's programs, and keeps what it was
/// given.
class Browser : public QObject
{
    Q_OBJECT

public:
    Browser();
    ~Browser() override;

    Q_INVOKABLE void open(const QUrl &url);

    QStringList opened;
};
