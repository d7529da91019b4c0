#pragma once

#include <QPointF>

class QPainter;

/// What a press on a sheet in design mode has begun. While it lasts the objects stay as they are:
/// only outlines follow the mouse. Deleted before its end it has changed nothing.
class DesignGesture
{
public:
    virtual ~DesignGesture() = default;

    /// The mouse is at another place, in twips of the sheet.
    virtual void follow(const QPointF &place, Qt::KeyboardModifiers keys) = 0;
    virtual void paint(QPainter &painter) const = 0;
    /// The mouse was released.
    virtual void finish() = 0;
};
