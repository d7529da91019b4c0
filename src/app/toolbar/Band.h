#pragma once

#include "app/toolbar/Tool.h"

#include <QPointer>
#include <QWidget>

/// A menu, a toolbar, the status bar or a docked pane of the toolbar control. Like a tool it may
/// stand for nothing.
class Band
{
public:
    Band() = default;
    explicit Band(QWidget *widget) : widget(widget) { }

    explicit operator bool() const { return widget; }
    QString name() const;

    Tool Tools(const QString &key) const;
    /// Every tool in its order, also those that the user took off the bar.
    QList<Tool> tools() const;

    bool isVisible() const;
    void setVisible(bool visible) const;
    /// Puts a window into a docked pane.
    void setWidget(QWidget *window) const;

private:
    QPointer<QWidget> widget;
};
