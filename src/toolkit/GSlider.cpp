#include "toolkit/GSlider.h"

#include <QKeyEvent>
#include <QMouseEvent>
#include <QPainter>

namespace {
constexpr double LargestHandle = 24;
}

GSlider::GSlider(QWidget *parent) : SkinnedControl(parent)
{
    setFocusPolicy(Qt::StrongFocus);
    setMouseTracking(true);
}

void GSlider::setRange(double min, double max, double step)
{
    m_min = min;
    m_max = std::max(min, max);
    m_step = step;
    move(m_value);
}

double GSlider::nearest(double value) const
{
    if (m_step > 0)
        value = m_min + std::round((value - m_min) / m_step) * m_step;
    return std::clamp(value, m_min, m_max);
}

void GSlider::setValue(double value)
{
    m_set = nearest(value);
    if (!m_isHeld)
        move(m_set);
}

void GSlider::move(double value)
{
    m_value = nearest(value);
    update();
}

QLineF GSlider::track() const
{
    const QRectF area(rect());
    const double end = std::min({LargestHandle, area.width(), area.height()}) / 2 + 2;
    return isUpright()
        ? QLineF(area.center().x(), area.bottom() - end, area.center().x(), area.top() + end)
        : QLineF(area.left() + end, area.center().y(), area.right() - end, area.center().y());
}

void GSlider::drag(const QPointF &to)
{
    const QLineF line = track();
    const double length = isUpright() ? -line.dy() : line.dx();
    if (length <= 0) // The handle fills the slider.
        return;
    const double part = (isUpright() ? line.y1() - to.y() : to.x() - line.x1()) / length;
    const double old = m_value;
    move(m_min + part * (m_max - m_min));
    m_isMoved = m_isMoved || m_value != old;
}

void GSlider::stepBy(int steps)
{
    const double old = m_value;
    move(m_value + steps * (m_step > 0 ? m_step : (m_max - m_min) / 10));
    if (m_value != old)
        emit changed(m_value);
}

void GSlider::mousePressEvent(QMouseEvent *event)
{
    emit pressed(event->button(), event->modifiers(), event->position());
    if (event->button() != Qt::LeftButton)
        return;
    m_set = m_value;
    m_isHeld = true;
    m_isMoved = false;
    drag(event->position());
}

void GSlider::mouseMoveEvent(QMouseEvent *event)
{
    emit moved(event->buttons(), event->modifiers(), event->position());
    if (event->buttons() & Qt::LeftButton)
        drag(event->position());
    else
        interrupt(); // The release went elsewhere.
}

void GSlider::mouseReleaseEvent(QMouseEvent *event)
{
    if (event->button() == Qt::LeftButton && m_isHeld) {
        if (!m_isMoved)
            giveUp();
        m_isHeld = false;
        if (m_value != m_set)
            emit changed(m_value);
    }
    emit released(event->button(), event->modifiers(), event->position());
}

void GSlider::giveUp()
{
    if (std::exchange(m_isHeld, false))
        move(m_set);
}

void GSlider::interrupt()
{
    if (!m_isHeld)
        return;
    giveUp();
    emit released(Qt::LeftButton, {}, {-1, -1});
}

bool GSlider::event(QEvent *event)
{
    // After these no release comes.
    static const QList<QEvent::Type> ends = {
        QEvent::Hide, QEvent::EnabledChange, QEvent::WindowBlocked};
    if (ends.contains(event->type()))
        interrupt();
    return SkinnedControl::event(event);
}

void GSlider::keyPressEvent(QKeyEvent *event)
{
    static const QHash<int, int> steps = {{Qt::Key_Left, -1}, {Qt::Key_Down, -1},
        {Qt::Key_Right, 1}, {Qt::Key_Up, 1}, {Qt::Key_PageDown, -3}, {Qt::Key_PageUp, 3}};
    if (steps.contains(event->key()))
        stepBy(steps[event->key()]);
    else
        SkinnedControl::keyPressEvent(event);
}

void GSlider::wheelEvent(QWheelEvent *event)
{
    // Touchpads and fine wheels tell of small parts of a step.
    const int turned = event->angleDelta().y();
    const bool isSameWay = turned * m_turned >= 0;
    m_turned = isSameWay ? m_turned + turned : turned;
    stepBy(m_turned / QWheelEvent::DefaultDeltasPerStep);
    m_turned %= QWheelEvent::DefaultDeltasPerStep;
}

void GSlider::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setOpacity(isEnabled() ? 1 : 0.45);
    const QLineF line = track();
    const double handle = std::min({LargestHandle, width() - 4.0, height() - 4.0});
    const QPointF at = line.pointAt(m_max > m_min ? (m_value - m_min) / (m_max - m_min) : 0);
    const QColor full = toColour(ForeColor);

    const auto draw = [&](const QLineF &part, const QColor &colour, double thickness) {
        painter.setPen(QPen(colour, thickness, Qt::SolidLine, Qt::RoundCap));
        painter.drawLine(part);
    };
    draw(line, QColor(0, 0, 0, 70), handle / 2);
    draw(line, toColour(BackColor), handle / 2 - 2);
    draw({line.p1(), at}, full, handle / 2 - 2);
    painter.setPen(QPen(isFocused() ? QColor(0x2F, 0x7F, 0xE0) : full.darker(135), 2));
    painter.setBrush(Qt::white);
    painter.drawEllipse(at, handle / 2 - 1, handle / 2 - 1);
}
