#pragma once

#include "toolkit/SkinnedControl.h"

#include <QPixmap>

/// A picture of a console, scaled down to fit. It leaves the mouse to the window.
class SkinnedImage : public SkinnedControl
{
    Q_OBJECT
    Q_PROPERTY(QPixmap Picture READ Picture WRITE setPicture)

public:
    using SkinnedControl::SkinnedControl;

    QPixmap Picture() const { return m_picture; }
    void setPicture(const QPixmap &picture);
    /// Where in the control the picture lies.
    QRect pictureArea() const;

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    QPixmap m_picture;
};
