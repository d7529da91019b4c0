#include "toolkit/TouchFilter.h"

#include <QApplication>
#include <QMouseEvent>

bool TouchFilter::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() == QEvent::Enter)
        return m_isFinger; // Of a mouse that comes back too: its first move makes up for it.
    if (!watched->isWindowType()
        || (event->type() != QEvent::MouseMove && event->type() != QEvent::MouseButtonRelease))
        return false;
    const auto &mouse = *static_cast<const QMouseEvent *>(event);
    const QPointingDevice *const device = mouse.pointingDevice();
    const auto type = device ? device->type() : QInputDevice::DeviceType::Mouse;
    if (type == QInputDevice::DeviceType::Mouse && mouse.source() != Qt::MouseEventNotSynthesized)
        return false; // Qt itself goes to where a finger is about to press.
    const bool isFinger = type == QInputDevice::DeviceType::TouchScreen;
    if (std::exchange(m_isFinger, isFinger) && !isFinger) {
        QEnterEvent enter(mouse.position(), mouse.scenePosition(), mouse.globalPosition());
        QCoreApplication::sendEvent(watched, &enter);
    }
    // Before the release: a message that this shows by the button is to stay. A menu would take
    // what is left for not chosen.
    if (m_isFinger && event->type() == QEvent::MouseButtonRelease
        && !QApplication::activePopupWidget()) {
        QEvent leave(QEvent::Leave);
        QCoreApplication::sendEvent(watched, &leave);
    }
    return false;
}
