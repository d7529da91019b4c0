#pragma once

#include <QObject>

/// Tells whether the desktop's screen saver runs, as the session's message bus reports it. Where
/// there is no bus it stays silent; it never asks, so nothing has to wait.
class ScreenSaver : public QObject
{
    Q_OBJECT

public:
    explicit ScreenSaver(QObject *parent = nullptr);

signals:
    void activeChanged(bool active);
};
