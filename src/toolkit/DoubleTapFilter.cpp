#include "toolkit/DoubleTapFilter.h"

#include <QApplication>
#include <QMouseEvent>

bool DoubleTapFilter::eventFilter(QObject *watched, QEvent *event)
{
    const bool isPress = event->type() == QEvent::MouseButtonPress;
    if (!isPress && event->type() != QEvent::MouseButtonRelease)
        return false;
    const auto &mouse = *static_cast<const QMouseEvent *>(event);
    if (mouse.source() != Qt::MouseEventSynthesizedByQt)
        return false;
    if (watched->isWindowType()) {
        constexpr int mostApart = 20; // Pixels.
        const QPointF place = mouse.globalPosition();
        const bool isNear = (place - m_place).manhattanLength() <= mostApart;
        if (isPress) {
            const quint64 pause = mouse.timestamp() - std::exchange(m_time, mouse.timestamp());
            QWidget *const hit = QApplication::widgetAt(place.toPoint());
            m_isSecond =
                isNear && hit == m_first && pause < quint64(QApplication::doubleClickInterval());
            m_first = hit;
            m_place = place;
        } else if (std::exchange(m_isSecond, false) || !isNear) {
            m_first = nullptr; // Neither a third tap nor one after a finger that slid is a second.
        }
        return false;
    }
    if (!isPress || !m_isSecond)
        return false;
    // Only here: the window needs the press to know whose the release is.
    QMouseEvent second(QEvent::MouseButtonDblClick, mouse.position(), mouse.scenePosition(),
        mouse.globalPosition(), mouse.button(), mouse.buttons(), mouse.modifiers(), mouse.source(),
        mouse.pointingDevice());
    QCoreApplication::sendEvent(watched, &second);
    return true;
}
