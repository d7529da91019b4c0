#pragma once

#include <QObject>

/// Leaves nothing lit under a finger that is gone. Qt 6.4 makes a mouse of the finger, which then
/// rests at the last place, also over what a closed menu or window has covered there. Installed on
/// the application.
class TouchFilter : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    bool m_isFinger = false; ///< What has touched the program last.
};
