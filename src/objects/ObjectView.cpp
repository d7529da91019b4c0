#include "objects/ObjectView.h"

#include "objects/AccessibleObject.h"
#include "objects/SheetObject.h"
#include "toolkit/PlainToolTip.h"

#include <QHelpEvent>
#include <QMouseEvent>
#include <QPainter>

namespace {
QPointF inTwips(const QPointF &pixels)
{
    return pixels * TwipsPerPixel;
}
} // namespace

ObjectView::ObjectView(SheetObject *object, QWidget *parent) : QWidget(parent), m_object(object)
{
    setMouseTracking(true);
    QAccessible::installFactory(&AccessibleObject::make);
    connect(object, &SheetObject::edited, this, &ObjectView::follow);
    connect(object, &SheetObject::changed, this, &ObjectView::follow);
    QMetaObject::invokeMethod(this, &ObjectView::follow, Qt::QueuedConnection);
}

void ObjectView::follow()
{
    setGeometry(toPixels(area()));
    setVisible(m_object->Visible());
    refresh();
    update();
    tellScreenReaders();
}

void ObjectView::tellScreenReaders()
{
    if (!QAccessible::isActive())
        return;
    const QString shown = m_object->shownText();
    if (std::exchange(m_told, shown) == shown)
        return;
    const bool isNamed = !m_object->toolTip().isEmpty();
    QAccessibleEvent change(
        this, isNamed ? QAccessible::DescriptionChanged : QAccessible::NameChanged);
    QAccessible::updateAccessibility(&change);
}

QRectF ObjectView::area() const
{
    return m_object->bounds();
}

QString ObjectView::toolTipAt(const QPoint &) const
{
    return m_object->toolTip();
}

void ObjectView::paintBorder(QPainter &painter) const
{
    painter.setPen(QPen(Qt::black, 1, Qt::SolidLine, Qt::SquareCap, Qt::MiterJoin));
    // Along the edge itself a screen at 125 % would cut sides off.
    painter.drawRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5));
}

void ObjectView::place(QWidget *part, const QRectF &twips)
{
    const QPoint corner(toPixels(twips.left()), toPixels(twips.top()));
    const QPoint end(toPixels(twips.right()), toPixels(twips.bottom()));
    part->setGeometry(QRect(corner, end - QPoint(1, 1)));
    part->setVisible(!twips.isEmpty());
}

bool ObjectView::event(QEvent *event)
{
    if (event->type() == QEvent::ToolTip)
        setToolTip(plainToolTip(toolTipAt(static_cast<QHelpEvent *>(event)->pos())));
    // Behind a message, or on a sheet that was left, the mouse's release never arrives.
    const bool isLost = event->type() == QEvent::WindowBlocked || event->type() == QEvent::Hide;
    if (isLost && std::exchange(m_isHeld, false)) {
        m_object->interrupt();
        emit released(this, Qt::LeftButton, {}, {-1, -1});
    }
    return QWidget::event(event);
}

void ObjectView::mousePressEvent(QMouseEvent *event)
{
    const QPointF at = inTwips(event->position());
    m_isHeld = true;
    m_object->press(at);
    emit pressed(this, event->button(), event->modifiers(), at);
}

void ObjectView::mouseMoveEvent(QMouseEvent *event)
{
    emit moved(this, event->buttons(), event->modifiers(), inTwips(event->position()));
}

void ObjectView::mouseReleaseEvent(QMouseEvent *event)
{
    if (!std::exchange(m_isHeld, false))
        return;
    const QPointF at = inTwips(event->position());
    const bool isClick = rect().contains(event->position().toPoint());
    if (isClick)
        m_object->release(at);
    else
        m_object->interrupt();
    emit released(this, event->button(), event->modifiers(), at);
    if (isClick) {
        m_object->click();
        emit clicked(this);
    }
}

void ObjectView::mouseDoubleClickEvent(QMouseEvent *event)
{
    mousePressEvent(event);
    emit doubleClicked(this);
}
