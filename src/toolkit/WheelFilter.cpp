#include "toolkit/WheelFilter.h"

#include <QAbstractItemView>
#include <QAbstractSpinBox>
#include <QComboBox>
#include <QEvent>
#include <QTabBar>

namespace {
bool isForBelow(const QObject &watched)
{
    if (const auto *const number = qobject_cast<const QAbstractSpinBox *>(&watched)) {
        // A cell opens at a click, and the user scrolls on from there.
        const QWidget *const around = number->parentWidget();
        const bool isCell = around && qobject_cast<QAbstractItemView *>(around->parentWidget());
        return isCell || !number->hasFocus();
    }
    return qobject_cast<const QTabBar *>(&watched) || qobject_cast<const QComboBox *>(&watched);
}
} // namespace

bool WheelFilter::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() == QEvent::Polish) {
        // The wheel would bring the keyboard along, before any filter sees it.
        auto *const widget = qobject_cast<QWidget *>(watched);
        if (widget && widget->focusPolicy() == Qt::WheelFocus)
            widget->setFocusPolicy(Qt::StrongFocus);
    } else if (event->type() == QEvent::Wheel && isForBelow(*watched)) {
        event->ignore();
        return true;
    }
    return false;
}
