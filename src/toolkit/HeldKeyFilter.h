#pragma once

#include "toolkit/Clock.h"

#include <QKeyEvent>
#include <QPointer>

#include <memory>

/// Lets a held key press a button once. X repeats a key by a release and a press of the same
/// moment. Qt 6.4 takes them for real ones if it has read only the first, so here a release waits a
/// little for its press. Installed on the application.
class HeldKeyFilter : public QObject
{
    Q_OBJECT

public:
    explicit HeldKeyFilter(QObject *parent = nullptr);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    bool holdBack(QObject *window, const QKeyEvent &release);
    /// Tells Qt of a repetition that it has missed.
    bool correct(QObject *window, QKeyEvent &press);
    void passRelease();

    std::unique_ptr<QKeyEvent> m_release; ///< Perhaps only the first half of a repetition.
    QPointer<QObject> m_window;           ///< Which is to get it.
    Timer m_wait;
};
