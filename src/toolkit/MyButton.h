#pragma once

#include "toolkit/ButtonLook.h"
#include "toolkit/SkinnedControl.h"

/// The skinned command button of objects and consoles. Mouse and keyboard give the same signals.
/// Each press is followed by one release, also when the button is hidden or disabled meanwhile or a
/// message lies over it, so that nothing that a held button moves goes on by itself.
class MyButton : public SkinnedControl
{
    Q_OBJECT
    Q_PROPERTY(QString Caption READ Caption WRITE setCaption)
    Q_PROPERTY(ButtonLook Look READ look WRITE setLook)
    Q_PROPERTY(int HoldMode MEMBER HoldMode)
    Q_PROPERTY(bool PressedState READ PressedState WRITE setPressedState)
    Q_PROPERTY(int AppearanceMode MEMBER AppearanceMode)
    Q_PROPERTY(bool ToggleValue READ ToggleValue WRITE setToggleValue)

public:
    explicit MyButton(QWidget *parent = nullptr);

    const ButtonLook &look() const { return m_look; }
    void setLook(const ButtonLook &look);
    QString Caption() const { return m_look.Caption; }
    void setCaption(const QString &caption);
    /// In points, as it is written; the least there is when even that is too large.
    double captionSize() const;

    bool PressedState() const { return m_pressed; }
    void setPressedState(bool pressed);
    bool ToggleValue() const { return m_toggled; }
    void setToggleValue(bool toggled);

    int HoldMode = 0; ///< 1: stays pressed after the release until PressedState becomes false.
    int AppearanceMode = 0; ///< 1: a click turns ToggleValue over, before clicked() tells of it.

    QSize sizeHint() const override;

signals:
    // Places are pixels from the button's upper left corner. With a key it is the middle.
    void pressed(Qt::MouseButton button, Qt::KeyboardModifiers keys, QPointF at);
    void moved(Qt::MouseButtons buttons, Qt::KeyboardModifiers keys, QPointF at);
    void released(Qt::MouseButton button, Qt::KeyboardModifiers keys, QPointF at);
    /// Comes just before a release for which nobody let go.
    void interrupted();
    void clicked();
    void doubleClicked();

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void keyReleaseEvent(QKeyEvent *event) override;
    void enterEvent(QEnterEvent *event) override;
    void leaveEvent(QEvent *event) override;

private:
    /// For screen readers. Whoever knows a better name gives it afterwards.
    void nameIt();
    void press(Qt::MouseButton button, Qt::KeyboardModifiers keys, const QPointF &at);
    /// Nothing when the button isn't held down.
    void release(Qt::KeyboardModifiers keys, const QPointF &at, bool click);
    void interrupt();

    ButtonLook m_look;
    Qt::MouseButton m_heldBy = Qt::NoButton;
    bool m_pressed = false;
    bool m_toggled = false;
};
