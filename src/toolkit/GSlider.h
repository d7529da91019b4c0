#pragma once

#include "toolkit/SkinnedControl.h"

/// The level slider of objects and consoles. It lies along its longer side, with its least value at
/// the left or at the bottom. Setting the value from code raises no signal, and while the mouse
/// holds the slider it waits: what the hand has set counts, else the value is shown at the release.
class GSlider : public SkinnedControl
{
    Q_OBJECT
    Q_PROPERTY(double Value READ Value WRITE setValue)
    Q_PROPERTY(double Min READ Min WRITE setMin)
    Q_PROPERTY(double Max READ Max WRITE setMax)
    Q_PROPERTY(double Step READ Step WRITE setStep)
    Q_PROPERTY(int BackColor MEMBER BackColor)
    Q_PROPERTY(int ForeColor MEMBER ForeColor)

public:
    explicit GSlider(QWidget *parent = nullptr);

    double Value() const { return m_value; }
    double Min() const { return m_min; }
    double Max() const { return m_max; }
    double Step() const { return m_step; }
    /// Takes the nearest step inside the range.
    void setValue(double value);
    void setMin(double min) { setRange(min, m_max, m_step); }
    void setMax(double max) { setRange(m_min, max, m_step); }
    void setStep(double step) { setRange(m_min, m_max, step); }
    void setRange(double min, double max, double step);

    int BackColor = 0xFFFFFF;
    int ForeColor = 0x0FABFF; ///< Of the part up to the value.

    QSize sizeHint() const override { return {120, 32}; }

signals:
    /// The user has set another value.
    void changed(double value);
    // The mouse, in pixels from the slider's upper left corner. Each press is followed by a
    // release.
    void pressed(Qt::MouseButton button, Qt::KeyboardModifiers keys, QPointF at);
    void moved(Qt::MouseButtons buttons, Qt::KeyboardModifiers keys, QPointF at);
    void released(Qt::MouseButton button, Qt::KeyboardModifiers keys, QPointF at);

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;

private:
    bool isUpright() const { return height() > width(); }
    QLineF track() const; ///< From the least value to the greatest.
    double nearest(double value) const;
    void move(double value);
    void drag(const QPointF &to);
    /// Shows the value from code again.
    void giveUp();
    /// Nobody lets go any more.
    void interrupt();
    void stepBy(int steps);

    double m_min = 0;
    double m_max = 100;
    double m_step = 1;
    double m_value = 0;
    double m_set = 0; ///< While it is held: the value from code.
    bool m_isHeld = false;
    bool m_isMoved = false; ///< By the hand that holds it.
    int m_turned = 0;       ///< By the wheel since the last whole step.
};
