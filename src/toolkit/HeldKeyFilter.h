#pragma once

#include <QAbstractNativeEventFilter>
#include <QObject>

/// Lets a held key press a button and answer a question once. Installed on the application, for its
/// events and the native ones.
class HeldKeyFilter : public QObject, public QAbstractNativeEventFilter
{
    Q_OBJECT

public:
    using QObject::QObject;

protected:
    /// As long as it is held, Enter would answer one question after the other, and Escape close
    /// each window that comes to light.
    bool eventFilter(QObject *watched, QEvent *event) override;
    /// X repeats a key by a release and a press at once. Qt 6.4 takes both for real ones if it sees
    /// the release before the press has arrived.
    bool nativeEventFilter(const QByteArray &type, void *message, qintptr *result) override;
};
