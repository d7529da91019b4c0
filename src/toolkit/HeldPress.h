#pragma once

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
    /// Lets the click count where it was made.
    void finish() const
    {
        if (m_pressed && QApplication::mouseButtons() == Qt::NoButton)
            QCoreApplication::postEvent(m_pressed,
                new QMouseEvent(QEvent::MouseButtonRelease,
                    m_pressed->mapFromGlobal(QPointF(m_place)), m_place,
                    Qt::MouseButton(m_buttons.toInt()), Qt::NoButton, Qt::NoModifier));
    }
    /// Lets it do nothing. The user goes on where he was typing.
    void drop() const
    {
        struct Filter : QObject
        {
            bool eventFilter(QObject *, QEvent *event) override
            {
                // The right button's press would still open its menu.
                return event->type() == QEvent::MouseButtonPress
                    || event->type() == QEvent::ContextMenu;
            }
        };
        if (m_pressed) {
            auto *const filter = new Filter;
            m_pressed->installEventFilter(filter);
            filter->deleteLater(); // By then the press has come.
        }
    }

private:
    const QPoint m_place;
    const Qt::MouseButtons m_buttons;
    const QPointer<QWidget> m_pressed;
};
