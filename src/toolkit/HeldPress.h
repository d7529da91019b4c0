#pragma once

#include <QAbstractButton>
#include <QApplication>
#include <QMouseEvent>
#include <QPointer>

/// The press of the mouse that ends the typing somewhere, if one does. It reaches its own place
/// only after that, and a message may have taken its release meanwhile.
class HeldPress
{
public:
    HeldPress()
        : m_place(QCursor::pos()), m_buttons(QApplication::mouseButtons()),
          m_pressed(m_buttons ? QApplication::widgetAt(m_place) : nullptr)
    {
    }
    /// Lets the click count where it was made. Only a button does nothing after a refusal: the
    /// dialog that it would confirm still lacks what was meant.
    void finish(bool isRefused) const
    {
        if (!m_pressed || QApplication::mouseButtons() != Qt::NoButton)
            return;
        const bool isIdle = isRefused && qobject_cast<QAbstractButton *>(m_pressed);
        const QPointF place = isIdle ? QPointF(-1, -1) : m_pressed->mapFromGlobal(QPointF(m_place));
        QCoreApplication::postEvent(m_pressed,
            new QMouseEvent(QEvent::MouseButtonRelease, place, m_place,
                Qt::MouseButton(m_buttons.toInt()), Qt::NoButton, Qt::NoModifier));
    }

private:
    const QPoint m_place;
    const Qt::MouseButtons m_buttons;
    const QPointer<QWidget> m_pressed;
};
