#pragma once

#include "toolkit/Clock.h"

#include <QPixmap>
#include <QWidget>

#include <memory>
#include <optional>

class DesignGesture;
class SheetDesign;
class SheetGeometry;
class SheetLabel;
class SheetObject;

/// Lies over the objects of a sheet while it is designed and takes the mouse in their place, so
/// that none of them reacts. Each press begins a gesture or has its effect at once. While a run is
/// paused the surface does nothing.
class DesignSurface : public QWidget
{
    Q_OBJECT

public:
    /// The widget below shows the objects.
    DesignSurface(SheetDesign &design, QWidget &objects, QWidget *parent);
    ~DesignSurface() override;

    /// To be called when another part of the sheet is seen.
    void followScrolling();
    /// To be called when an object was changed: its marks follow.
    void showMarksSoon();

signals:
    /// A gesture goes on at a place, in pixels. Comes again and again until it ends, with the way
    /// of the mouse since its press.
    void dragged(QPoint place, QPoint way);

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void dragEnterEvent(QDragEnterEvent *event) override;
    void dropEvent(QDropEvent *event) override;

private:
    SheetGeometry geometry() const;
    SheetObject *objectAt(const QPointF &place) const;
    /// The handle of the only selected object, or -1.
    int handleAt(const QPoint &pixels) const;
    std::unique_ptr<DesignGesture> begin(const QPoint &pixels, Qt::KeyboardModifiers keys);
    std::unique_ptr<DesignGesture> beginInsertion(const QPointF &place);
    void click(SheetObject &object);
    /// Of the objects and the sheet, without marks.
    QColor colourAt(const QPoint &pixels) const;
    /// What the text of a label is written on.
    QColor groundOf(SheetLabel &label) const;
    /// Frames what nobody could see otherwise.
    void paintUnseen(QPainter &painter) const;

    void followMouse();
    void showMarks();
    /// Ends a gesture without effect.
    void drop();
    /// Objects aren't painted anew for each step of a gesture.
    void takeSnapshot();
    /// After a gesture: they and their marks are seen again.
    void showObjects();
    void showGuides(const std::optional<QPoint> &pixels);
    void showPointer(const QPoint &pixels);

    SheetDesign &m_design;
    QWidget &m_objects;
    std::unique_ptr<DesignGesture> m_gesture;
    QPoint m_press;
    QPoint m_mouse; ///< On the screen, as the next one.
    QPoint m_mousePress;
    Qt::KeyboardModifiers m_keys;
    Timer m_drag;
    bool m_isClick = false; ///< An object was pressed, and the mouse hasn't moved since.
    bool m_isDoubleClick = false;
    QPixmap m_snapshot;
    QPoint m_snapshotPlace;
    std::optional<QPoint> m_guides;
    QRect m_marked; ///< Where the marks of the chosen objects are.
    bool m_isStale = false;
};
