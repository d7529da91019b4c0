#pragma once

#include <QPoint>
#include <QSize>

#include <array>

class QString;

/// What a click on the live picture means: its sixteen zones choose the part that the camera
/// enlarges, or move a part that is enlarged already.
class Steering
{
public:
    struct Zone
    {
        std::array<int, 2> codes; ///< Sent one after the other; 0 for none.
        int pointer;              ///< The skin's mouse pointer over it.
    };

    Zone zoneAt(const QPoint &place, const QSize &picture) const;
    /// Follows a frame of a camera, by its what.
    void follow(const QString &what);

private:
    bool m_isMoving = false;
};
