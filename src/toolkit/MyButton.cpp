#include "toolkit/MyButton.h"

#include "toolkit/AccessibleButton.h"
#include "toolkit/ButtonPainter.h"

#include <QKeyEvent>
#include <QMouseEvent>
#include <QPainter>

namespace {

QAccessibleInterface *makeAccessible(const QString &className, QObject *button)
{
    return className == u"MyButton" ? new AccessibleButton(static_cast<QWidget *>(button))
                                    : nullptr;
}

bool isPressKey(const QKeyEvent *event)
{
    static const QList<int> keys = {Qt::Key_Space, Qt::Key_Return, Qt::Key_Enter, Qt::Key_Select};
    return keys.contains(event->key());
}

}

MyButton::MyButton(QWidget *parent) : SkinnedControl(parent)
{
    setFocusPolicy(Qt::StrongFocus);
    setMouseTracking(true);
    QAccessible::installFactory(&makeAccessible);
}

void MyButton::setLook(const ButtonLook &look)
{
    const bool isRenamed = look.Caption != m_look.Caption;
    m_look = look;
    if (isRenamed)
        nameIt();
    updateGeometry();
    update();
}

/// By its tooltip where it has no caption.
void MyButton::nameIt()
{
    setAccessibleName(m_look.Caption.isEmpty() ? toolTip() : m_look.Caption);
}

void MyButton::setCaption(const QString &caption)
{
    ButtonLook look = m_look;
    look.Caption = caption;
    setLook(look);
}

double MyButton::captionSize() const
{
    return ButtonPainter(m_look).captionSize(size());
}

void MyButton::setPressedState(bool pressed)
{
    m_pressed = pressed;
    update();
}

void MyButton::setToggleValue(bool toggled)
{
    m_toggled = toggled;
    update();
}

QSize MyButton::sizeHint() const
{
    return ButtonPainter(m_look).preferredSize();
}

void MyButton::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    ButtonPainter(m_look).paint(painter, rect(),
        {.pressed = m_pressed || m_toggled,
            .hovered = underMouse(),
            .focused = isFocused(),
            .enabled = isEnabled()});
}

void MyButton::press(Qt::MouseButton button, Qt::KeyboardModifiers keys, const QPointF &at)
{
    if (m_heldBy != Qt::NoButton)
        return;
    m_heldBy = button;
    if (button == Qt::LeftButton)
        setPressedState(true);
    emit pressed(button, keys, at);
}

void MyButton::release(Qt::KeyboardModifiers keys, const QPointF &at, bool click)
{
    if (m_heldBy == Qt::NoButton)
        return;
    const Qt::MouseButton button = std::exchange(m_heldBy, Qt::NoButton);
    if (HoldMode != 1)
        setPressedState(false);
    emit released(button, keys, at);
    if (!click || button != Qt::LeftButton)
        return;
    if (AppearanceMode == 1)
        setToggleValue(!m_toggled);
    emit clicked();
}

void MyButton::interrupt()
{
    if (m_heldBy == Qt::NoButton)
        return;
    emit interrupted();
    release({}, rect().center(), false);
}

bool MyButton::event(QEvent *event)
{
    // After these no release comes.
    static const QList<QEvent::Type> ends = {
        QEvent::FocusOut, QEvent::Hide, QEvent::EnabledChange, QEvent::WindowBlocked};
    if (ends.contains(event->type()))
        interrupt();
    else if (event->type() == QEvent::ToolTipChange)
        nameIt();
    return SkinnedControl::event(event);
}

void MyButton::mousePressEvent(QMouseEvent *event)
{
    press(event->button(), event->modifiers(), event->position());
}

void MyButton::mouseMoveEvent(QMouseEvent *event)
{
    emit moved(event->buttons(), event->modifiers(), event->position());
}

void MyButton::mouseReleaseEvent(QMouseEvent *event)
{
    if (event->button() == m_heldBy)
        release(
            event->modifiers(), event->position(), rect().contains(event->position().toPoint()));
}

void MyButton::mouseDoubleClickEvent(QMouseEvent *event)
{
    mousePressEvent(event);
    emit doubleClicked();
}

void MyButton::keyPressEvent(QKeyEvent *event)
{
    if (!isPressKey(event))
        return SkinnedControl::keyPressEvent(event);
    if (!event->isAutoRepeat())
        press(Qt::LeftButton, event->modifiers(), rect().center());
}

void MyButton::keyReleaseEvent(QKeyEvent *event)
{
    if (!isPressKey(event))
        return SkinnedControl::keyReleaseEvent(event);
    if (!event->isAutoRepeat())
        release(event->modifiers(), rect().center(), true);
}

void MyButton::enterEvent(QEnterEvent *event)
{
    update();
    SkinnedControl::enterEvent(event);
}

void MyButton::leaveEvent(QEvent *event)
{
    update();
    SkinnedControl::leaveEvent(event);
}
