#pragma once

#include <QApplication>
#include <QMouseEvent>
#include <QPointer>

/// The press of the mouse that has ended the typing somewhere, if one has. It reaches its own place
/// only afterwards, and a message may have taken its release: then that is made up for.
class HeldPress
{
public:
    HeldPress()
        : m_place(QCursor::pos()), m_buttons(QApplication::mouseButtons()),
          m_pressed(m_buttons ? QApplication::widgetAt(m_place) : nullptr)
    {
    }
    ~HeldPress()
    {
        if (!m_pressed || QApplication::mouseButtons() != Qt::NoButton)
            return;
        QCoreApplication::postEvent(m_pressed,
            new QMouseEvent(QEvent::MouseButtonRelease, m_pressed->mapFromGlobal(QPointF(m_place)),
                m_place, Qt::MouseButton(m_buttons.toInt()), Qt::NoButton, Qt::NoModifier));
    }
    Q_DISABLE_COPY_MOVE(HeldPress)

private:
    const QPoint m_place;
    const Qt::MouseButtons m_buttons;
    const QPointer<QWidget> m_pressed;
};
