#include "app/toolbar/Band.h"

#include <QDockWidget>

QString Band::name() const
{
    return widget ? widget->objectName() : QString();
}

Tool Band::Tools(const QString &key) const
{
    if (!widget || key.isEmpty())
        return {};
    return widget->findChildren<QAction *>(key, Qt::FindDirectChildrenOnly);
}

QList<Tool> Band::tools() const
{
    QList<Tool> tools;
    if (widget) {
        for (QAction *action : widget->findChildren<QAction *>(Qt::FindDirectChildrenOnly)) {
            // Qt's own actions of a bar have no name.
            if (!action->objectName().isEmpty())
                tools.append(Tool({action}));
        }
    }
    return tools;
}

bool Band::isVisible() const
{
    return widget && !widget->isHidden();
}

void Band::setVisible(bool visible) const
{
    if (widget)
        widget->setVisible(visible);
}

void Band::setWidget(QWidget *window) const
{
    if (auto *pane = qobject_cast<QDockWidget *>(widget))
        pane->setWidget(window);
}
