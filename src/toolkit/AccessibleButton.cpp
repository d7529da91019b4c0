#include "toolkit/AccessibleButton.h"

#include <QApplication>
#include <QMouseEvent>
#include <QPointer>

namespace {

/// Whether the mouse would reach it: no message lies over it, and no other widget that keeps the
/// focus for it.
bool isInReach(const QWidget &widget)
{
    const QWidget *message = QApplication::activeModalWidget();
    return widget.isVisible() && widget.isEnabled() && !widget.focusProxy()
        && (!message || message->isAncestorOf(&widget));
}

void click(const QPointer<QWidget> &widget, const QPointF &at)
{
    const std::pair<QEvent::Type, Qt::MouseButtons> steps[] = {
        {QEvent::MouseButtonPress, Qt::LeftButton}, {QEvent::MouseButtonRelease, Qt::NoButton}};
    for (const auto &[type, buttons] : steps) {
        if (!widget || !isInReach(*widget))
            return;
        QMouseEvent event(type, at, widget->mapToGlobal(at), Qt::LeftButton, buttons, {});
        QCoreApplication::sendEvent(widget, &event);
    }
}

} // namespace

QList<std::pair<QString, QPointF>> AccessibleButton::places() const
{
    return {{pressAction(), QRectF(widget()->rect()).center()}};
}

QStringList AccessibleButton::actionNames() const
{
    QStringList names;
    if (isInReach(*widget())) {
        for (const auto &[name, at] : places())
            names.append(name);
    }
    return names + QAccessibleWidget::actionNames();
}

void AccessibleButton::doAction(const QString &action)
{
    for (const auto &[name, at] : places()) {
        // A click may open a message, for whose end no screen reader waits.
        if (name == action) {
            QMetaObject::invokeMethod(
                widget(), [clicked = QPointer(widget()), at] { click(clicked, at); },
                Qt::QueuedConnection);
            return;
        }
    }
    QAccessibleWidget::doAction(action);
}
