#pragma once

#include "consoles/details/ObjectDetails.h"

#include <QWidget>

class MyButton;

/// A speech bubble with the details of an object. Its tip touches the place where the mouse rested.
class frmBalloon : public QWidget
{
    Q_OBJECT

public:
    explicit frmBalloon(QWidget *parent);

    /// Shows the details; the tip stays where it is.
    void RefreshData(const ObjectDetails &details);
    /// Points at a place on the screen, on the side that has more of the room.
    void pointAt(const QPoint &tip, const QRect &room);

signals:
    /// The button for fresh values.
    void askAgain();
    /// Somebody reads it.
    void touched();

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;

private:
    void MakeCallOut();
    QRect body() const;
    QRect rowPlace(int row) const;
    QString cutText(const QPoint &at) const;

    ObjectDetails m_details;
    MyButton *cmdRefresh;
    MyButton *cmdExit;
    QPoint m_tip; ///< On the screen.
    bool m_isAbove = false;
    bool m_isLeft = false; ///< Of the tip.
    QPolygon m_outline;
    QPoint m_grip;
};
