#include "toolkit/DoubleTapFilter.h"

#include <QApplication>
#include <QMouseEvent>

bool DoubleTapFilter::eventFilter(QObject *watched, QEvent *event)
{
    const QEvent::Type type = event->type();
    const bool isRelease = type == QEvent::MouseButtonRelease;
    if (!isRelease && type != QEvent::MouseButtonPress && type != QEvent::MouseButtonDblClick)
        return false;
    const auto &mouse = *static_cast<const QMouseEvent *>(event);
    if (mouse.source() != Qt::MouseEventSynthesizedByQt)
        return false;
    if (watched->isWindowType()) {
        constexpr int mostApart = 20; // Pixels.
        const QPointF place = mouse.globalPosition();
        const bool isNear = (place - m_place).manhattanLength() <= mostApart;
        if (type == QEvent::MouseButtonPress) {
            const quint64 pause = mouse.timestamp() - std::exchange(m_time, mouse.timestamp());
            QWidget *const hit = QApplication::widgetAt(place.toPoint());
            m_isSecond =
                isNear && hit == m_first && pause < quint64(QApplication::doubleClickInterval());
            m_first = hit;
            m_place = place;
        } else if (isRelease && (std::exchange(m_isSecond, false) || !isNear)) {
            m_first = nullptr; // Neither a third tap nor one after a finger that slid is a second.
        }
        return false;
    }
    // Only here: the window needs the press to know whose the release is.
    const auto meant = m_isSecond ? QEvent::MouseButtonDblClick : QEvent::MouseButtonPress;
    if (isRelease || type == meant)
        return false;
    QMouseEvent press(meant, mouse.position(), mouse.scenePosition(), mouse.globalPosition(),
        mouse.button(), mouse.buttons(), mouse.modifiers(), mouse.source(), mouse.pointingDevice());
    QCoreApplication::sendEvent(watched, &press);
    return true;
}
