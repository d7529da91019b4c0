#pragma once

#include "toolkit/Clock.h"

/// Tells when the keys of a widget have come to rest: a while after the last one, or just before
/// the hand presses anything else.
class RestingKeys : public QObject
{
    Q_OBJECT

public:
    explicit RestingKeys(QWidget *widget);

    /// A key was pressed.
    void start();
    void stop();

signals:
    void rested();

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void rest();

    QWidget *m_widget;
    Timer m_wait;
};
