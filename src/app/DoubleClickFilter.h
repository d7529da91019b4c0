#pragma once

#include "toolkit/Clock.h"

#include <QPointer>
#include <QWidget>
#include <QWindow>

/// Many people double-click everything, and the first half may open a console or a question, close
/// one or turn the page. The second half presses nothing of what has come up. In design, where much
/// is clicked quickly, that holds for other windows and for what lies below a menu or list that has
/// gone. Installed on the application.
class DoubleClickFilter : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    bool isMeant() const;
    void remember(const QPointF &place, const QWindow *window);

    QPointer<QWidget> m_pressed;      ///< What has taken the last press.
    QPointer<const QWindow> m_window; ///< Of the last press, perhaps at its frame.
    QPointF m_place;
    quint64 m_time = 0; ///< Of the last press, taken or not.
    qint64 m_taken = 0; ///< When the last press was taken or ended, by the program's own clock.
    Timer m_closed;     ///< Runs while that window has just been closed.
};
