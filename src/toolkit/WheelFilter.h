#pragma once

#include <QObject>

/// Keeps the wheel from changing what nobody touched. Installed on the application, it leaves the
/// wheel over tabs, closed lists and numbers without the keyboard to what lies below, which
/// scrolls.
class WheelFilter : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;
};
