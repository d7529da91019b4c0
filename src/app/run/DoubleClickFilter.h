#pragma once

#include "toolkit/Clock.h"

#include <QPointer>
#include <QWidget>

/// Many people double-click everything, and the first half may open a console or a question, close
/// one or turn the page. In a run the second half presses nothing of what has come up. Installed on
/// the application.
class DoubleClickFilter : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void remember(const QPointF &place);

    QPointer<QWidget> m_pressed; ///< What has taken the last press.
    QPointF m_place;
    quint64 m_time = 0; ///< Of the last press, taken or not.
    Timer m_closed;     ///< Runs while a window has just been closed.
};
