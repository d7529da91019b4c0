#pragma once

#include "toolkit/ButtonLook.h"

#include <QRect>

class QPainter;

struct ButtonState
{
    bool pressed = false;
    bool hovered = false;
    bool focused = false;
    bool enabled = true;
};

/// Draws a skinned button: its face, its picture and its caption.
class ButtonPainter
{
public:
    explicit ButtonPainter(const ButtonLook &look) : m_look(look) { }

    void paint(QPainter &painter, const QRect &button, const ButtonState &state) const;
    QSize preferredSize() const;
    /// Of the letters in a button of this size, in points; the least there is when even that is too
    /// large.
    double captionSize(const QSize &button) const;

private:
    double heightBelowPicture(QPainter &painter, const QRectF &area) const;
    QRectF besidePicture(QPainter &painter, const QRectF &area, const QRectF &picture) const;
    void paintFace(QPainter &painter, const QRectF &face, const ButtonState &state) const;
    void paintCaption(QPainter &painter, const QRectF &area, const ButtonState &state) const;
    QPixmap pictureFor(const ButtonState &state) const;
    QColor faceColour(const ButtonState &state) const;

    const ButtonLook &m_look;
};
