#pragma once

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

    /// Runs after every change of the object, before the view is painted again.
    virtual void refresh() { }
    virtual QString toolTipAt(const QPoint &place) const;

private:
    void follow();

    SheetObject *m_object;
};
