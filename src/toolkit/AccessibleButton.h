#pragma once

#include <QAccessibleWidget>

/// Shows a widget to screen readers as a button. What they do with it arrives there as a click of
/// the mouse.
class AccessibleButton : public QAccessibleWidget
{
public:
    explicit AccessibleButton(QWidget *widget) : QAccessibleWidget(widget, QAccessible::Button) { }

    QStringList actionNames() const final;
    void doAction(const QString &action) final;

protected:
    /// A place to click for each action, in pixels.
    virtual QList<std::pair<QString, QPointF>> places() const;
};
