#include "sheets/Presentation.h"

#include "objects/ObjectView.h"
#include "sheets/SheetWindows.h"

#include <QApplication>

Presentation::Presentation(SheetWindows &sheets) : m_sheets(sheets)
{
    connect(&m_next, &Timer::timeout, this, &Presentation::showNext);
    connect(&sheets, &SheetWindows::NoteRunActivity, this, &Presentation::restartDelay);
    connect(&sheets, &SheetWindows::objectHovered, this, &Presentation::followMouse);
    connect(&sheets, &SheetWindows::presentationRequested, this, &Presentation::setRunning);
}

void Presentation::pause(bool on)
{
    m_isPaused = on;
    if (!on && std::exchange(m_isDue, false))
        m_sheets.step(1);
}

void Presentation::showNext()
{
    m_isDue = m_isPaused;
    if (!m_isPaused)
        m_sheets.step(1);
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
