#pragma once

#include "toolkit/Clock.h"

#include <QWidget>

class MyButton;

/// A small window of buttons that floats above the others in a run. A button that is held for a
/// moment becomes a handle by which the window is moved. Its place is the same for all projects.
class FloatingTool : public QWidget
{
    Q_OBJECT

public:
    /// `section` of the program's settings keeps the place.
    FloatingTool(const QString &name, const QString &section, QWidget &mainWindow);

    /// Stores its place, see common/WindowPos.h.
    void setVisible(bool visible) override;

protected:
    MyButton *addButton(const QString &name, const QSize &size);
    /// Where it was last, if a screen still shows it.
    void restorePlace(const QPoint &firstCorner);

    /// Once the left mouse button was down for a moment, it moves the window by this point.
    void hold(const QPointF &at);
    void endHold() { m_hold.stop(); }
    /// The mouse moves with a button that isn't a handle yet. Moved too far, it stays a click.
    virtual void wander(const QPointF &at);

    virtual void click(MyButton &button) = 0;
    /// The user has let go of it.
    virtual void moved() = 0;

private:
    void press(const QPointF &at);
    void drag(const QPointF &at);
    void startMoving();
    void release();

    const QString m_section;
    QWidget *pctMove; ///< Marks the corners while it can be moved.
    Timer m_hold;
    QPointF m_start; ///< Where the button is held.
    bool m_isMoving = false;
    bool m_wasMoved = false; ///< The click that follows the release means nothing.
};
