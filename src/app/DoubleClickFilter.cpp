#include "app/DoubleClickFilter.h"

#include "common/Program.h"
#include "objects/ObjectView.h"
#include "objects/drawing/LinkedDrawing.h"

#include <QApplication>
#include <QMouseEvent>

namespace {
/// Pixels between two presses at one place. A finger lands beside it; in design a mouse is used,
/// and the next row of a list is another place.
int mostApart()
{
    return Program::mode().isDesign() ? 10 : 20;
}

/// Each page has a "next page" of its own, and quick clicks on them turn as many pages.
bool turnAlike(const QWidget *one, const QWidget *other)
{
    const auto turn = [](const QWidget *widget) {
        const auto *view = qobject_cast<const ObjectView *>(widget);
        const auto *link = view ? qobject_cast<const LinkedDrawing *>(view->object()) : nullptr;
        return link ? link->LinkType : LinkedDrawing::None;
    };
    return turn(one) == turn(other)
        && (turn(one) == LinkedDrawing::NextSheet || turn(one) == LinkedDrawing::PreviousSheet);
}
} // namespace

bool DoubleClickFilter::eventFilter(QObject *watched, QEvent *event)
{
    const auto *const window = qobject_cast<const QWindow *>(watched);
    if (!window)
        return false;
    const int interval = QApplication::doubleClickInterval();
    const bool isClosed =
        event->type() == QEvent::Close && event->spontaneous() && window->isVisible();
    // Perhaps at its frame, where only the desktop has seen the press.
    if (isClosed)
        remember(QCursor::pos(), window);
    const bool isHeldUp = event->type() == QEvent::Hide && window == m_window
        && Clock::monotonic() - m_taken > interval; // By a slow disk.
    if (isClosed || isHeldUp) {
        m_closed.setSingleShot(true);
        m_closed.start(interval);
    }
    if (event->type() == QEvent::MouseButtonRelease)
        m_taken = Clock::monotonic(); // A finger may have rested there.
    // Qt sends the second press as both.
    const bool isPress =
        event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick;
    if (!isPress)
        return false;
    const auto &mouse = *static_cast<const QMouseEvent *>(event);
    const quint64 pause = mouse.timestamp() - std::exchange(m_time, mouse.timestamp());
    const QPointF way = mouse.globalPosition() - m_place;
    const bool isQuick = pause < quint64(interval) || m_closed.isActive();
    if (isQuick && way.manhattanLength() <= mostApart() && !isMeant())
        return true;
    remember(mouse.globalPosition(), window);
    return false;
}

/// Whether a second quick press counts. Whoever has missed a lamp by a hair may hit it at once:
/// only at the first place something may have come up.
bool DoubleClickFilter::isMeant() const
{
    const QWidget *const there = QApplication::widgetAt(m_place.toPoint());
    if (there == m_pressed || turnAlike(there, m_pressed))
        return true;
    // In design a cell opens its field under the mouse, and a right click its menu.
    return Program::mode().isDesign()
        && (QApplication::activePopupWidget()
            || (there && m_pressed && m_pressed->isVisible()
                && there->window() == m_pressed->window()));
}

void DoubleClickFilter::remember(const QPointF &place, const QWindow *window)
{
    m_place = place;
    m_taken = Clock::monotonic();
    m_window = window;
    m_pressed = QApplication::widgetAt(place.toPoint());
}
