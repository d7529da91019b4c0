#include "toolkit/HeldKeyFilter.h"

#include <QKeyEvent>
#include <QPushButton>
#include <QThread>

#include <xcb/xcb.h>

bool HeldKeyFilter::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::KeyPress || !watched->isWidgetType())
        return false;
    const auto &key = *static_cast<const QKeyEvent *>(event);
    static const QList<int> answers = {Qt::Key_Return, Qt::Key_Enter, Qt::Key_Escape};
    return key.isAutoRepeat() && answers.contains(key.key())
        && (static_cast<const QWidget *>(watched)->isWindow()
            || qobject_cast<const QPushButton *>(watched));
}

bool HeldKeyFilter::nativeEventFilter(const QByteArray &, void *message, qintptr *)
{
    // Escape, Enter, the blank, Delete and Enter beside the digits, and Delete, by their places.
    // Others that repeat do no harm, and whoever types or moves something waits for nothing.
    static const QList<int> places = {9, 36, 65, 91, 104, 119};
    constexpr int untilItsPress = 10; // It takes up to 5 where all processors are busy.
    const auto &key = *static_cast<const xcb_key_release_event_t *>(message);
    if (key.response_type == XCB_KEY_RELEASE && places.contains(key.detail))
        QThread::msleep(untilItsPress);
    return false;
}
