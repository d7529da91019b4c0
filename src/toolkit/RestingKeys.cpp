#include "toolkit/RestingKeys.h"

#include <QApplication>
#include <QEvent>
#include <QWidget>

namespace {
constexpr int Rest = 300;
}

RestingKeys::RestingKeys(QWidget *widget) : m_widget(widget)
{
    m_wait.setSingleShot(true);
    connect(&m_wait, &Timer::timeout, this, &RestingKeys::rest);
}

void RestingKeys::start()
{
    if (!m_wait.isActive())
        qApp->installEventFilter(this);
    m_wait.start(Rest);
}

void RestingKeys::stop()
{
    m_wait.stop();
    qApp->removeEventFilter(this);
}

void RestingKeys::rest()
{
    stop();
    emit rested();
}

bool RestingKeys::eventFilter(QObject *watched, QEvent *event)
{
    const bool isPress =
        event->type() == QEvent::MouseButtonPress || event->type() == QEvent::KeyPress;
    // Windows get each event before the widget that it is for.
    auto *const pressed = isPress ? qobject_cast<QWidget *>(watched) : nullptr;
    if (pressed && pressed != m_widget && !m_widget->isAncestorOf(pressed))
        rest();
    return false;
}
