#pragma once

#include "toolkit/Units.h"

#include <QWidget>

class SheetObject;

/// Shows an object on a sheet, keeps to its place and hands it the mouse. Whatever the view is made
/// of, every press on it arrives here, and the sheet learns of it by the signals.
class ObjectView : public QWidget
{
    Q_OBJECT

public:
    explicit ObjectView(SheetObject *object, QWidget *parent = nullptr);

    SheetObject *object() const { return m_object; }

signals:
    // Places are twips from the object's upper left corner.
    void pressed(ObjectView *view, Qt::MouseButton button, Qt::KeyboardModifiers keys, QPointF at);
    void moved(ObjectView *view, Qt::MouseButtons buttons, Qt::KeyboardModifiers keys, QPointF at);
    void released(ObjectView *view, Qt::MouseButton button, Qt::KeyboardModifiers keys, QPointF at);
    void clicked(ObjectView *view);
    void doubleClicked(ObjectView *view);

protected:
    bool event(QEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;

    /// The part of the sheet that the view covers, in twips.
    virtual QRectF area() const;
    /// Runs after every change of the object, before the view is painted again.
    virtual void refresh() { }
    virtual QString toolTipAt(const QPoint &place) const;
    /// A thin black line all round.
    void paintBorder(QPainter &painter) const;

    // For controls inside the view, such as MyButton.
    /// Puts it at a place in twips; an empty one hides it.
    static void place(QWidget *part, const QRectF &twips);
    /// Tells the sheet of the mouse on it.
    template<typename Part> void passMouse(Part *part);

private:
    void follow();
    void tellScreenReaders();

    SheetObject *m_object;
    QString m_told;        ///< What the object showed when screen readers last heard of it.
    bool m_isHeld = false; ///< The object waits for the release of the mouse.
};

template<typename Part> void ObjectView::passMouse(Part *part)
{
    const auto inObject = [part](const QPointF &at) { return (part->pos() + at) * TwipsPerPixel; };
    connect(part, &Part::pressed, this,
        [=, this](Qt::MouseButton button, Qt::KeyboardModifiers keys, const QPointF &at) {
            emit pressed(this, button, keys, inObject(at));
        });
    connect(part, &Part::moved, this,
        [=, this](Qt::MouseButtons buttons, Qt::KeyboardModifiers keys, const QPointF &at) {
            emit moved(this, buttons, keys, inObject(at));
        });
    connect(part, &Part::released, this,
        [=, this](Qt::MouseButton button, Qt::KeyboardModifiers keys, const QPointF &at) {
            emit released(this, button, keys, inObject(at));
        });
}
