#include "sheets/Presentation.h"

#include "objects/ObjectView.h"
#include "sheets/SheetWindows.h"

#include <QApplication>
#include <QMouseEvent>

Presentation::Presentation(SheetWindows &sheets) : m_sheets(sheets)
{
    connect(&m_next, &Timer::timeout, this, &Presentation::showNext);
    connect(&sheets, &SheetWindows::NoteRunActivity, this, &Presentation::restartDelay);
    connect(&sheets, &SheetWindows::objectHovered, this, &Presentation::followMouse);
    connect(&sheets, &SheetWindows::presentationRequested, this, &Presentation::setRunning);
    // A lamp is dimmed as long as it is seen. The release starts the delay anew.
    connect(&sheets, &SheetWindows::objectPressed, &m_next, &Timer::stop);
    m_unseen.setSingleShot(true);
    connect(&m_unseen, &Timer::timeout, this, [this] { qApp->removeEventFilter(this); });
}

void Presentation::pause(bool on)
{
    m_isPaused = on;
    if (!on && std::exchange(m_isDue, false))
        turn();
}

void Presentation::showNext()
{
    m_isDue = m_isPaused;
    if (!m_isPaused)
        turn();
}

void Presentation::turn()
{
    const Sheet *const old = m_sheets.current();
    m_sheets.step(1);
    if (m_sheets.current() == old)
        return;
    qApp->installEventFilter(this);
    m_unseen.start(QApplication::doubleClickInterval());
}

bool Presentation::eventFilter(QObject *watched, QEvent *event)
{
    // Windows get each event before the widget that it is for.
    if (!watched->isWindowType())
        return false;
    const QWidget *pressed = nullptr;
    if (event->type() == QEvent::KeyPress)
        pressed = QApplication::focusWidget();
    else if (event->type() == QEvent::MouseButtonPress
        || event->type() == QEvent::MouseButtonDblClick)
        pressed =
            QApplication::widgetAt(static_cast<QMouseEvent *>(event)->globalPosition().toPoint());
    if (!m_sheets.isAncestorOf(pressed))
        return false;
    m_unseen.start(); // It may be the first half of a double click.
    return true;
}

/// Whoever has just reached something may click on it.
void Presentation::followMouse()
{
    const QPoint mouse = QCursor::pos();
    if ((mouse - m_mouse).manhattanLength() < QApplication::startDragDistance())
        return; // It only trembles.
    m_mouse = mouse;
    restartDelay();
}

void Presentation::setDelay(int seconds)
{
    constexpr int aDay = 24 * 60 * 60;
    m_next.setInterval(std::clamp(seconds, 0, aDay) * 1000);
    restartDelay();
}

void Presentation::setRunning(bool running)
{
    const bool isNew = std::exchange(m_running, running) != running;
    restartDelay();
    if (isNew)
        emit changed(running);
}

void Presentation::restartDelay()
{
    m_isDue = false;
    if (m_running && m_next.interval() > 0)
        m_next.start();
    else
        m_next.stop();
}
