#include "toolkit/TouchFilter.h"

#include <QApplication>
#include <QMouseEvent>

bool TouchFilter::eventFilter(QObject *watched, QEvent *event)
{
    if (!watched->isWindowType())
        return false;
    if (event->type() == QEvent::Enter)
        return m_isFinger; // A mouse moves next, and that is enough for Qt.
    if (event->type() != QEvent::MouseMove && event->type() != QEvent::MouseButtonRelease)
        return false;
    const QPointingDevice *const device = static_cast<QMouseEvent *>(event)->pointingDevice();
    m_isFinger = device && device->type() == QInputDevice::DeviceType::TouchScreen;
    // Before the release: a message that this shows by the button is to stay. A menu would take
    // what is left for not chosen.
    if (m_isFinger && event->type() == QEvent::MouseButtonRelease
        && !QApplication::activePopupWidget()) {
        QEvent leave(QEvent::Leave);
        QCoreApplication::sendEvent(watched, &leave);
    }
    return false;
}
