#pragma once

#include <QStringView>

/// The address in a received frame: whom it calls, and on which level of the bus.
struct BusCall
{
    enum Whom {
        Everyone, ///< "0"
        Room,     ///< "1" to "9", "100" for room 10, "00" for points without a room.
        Group,    ///< "#5"
        Point,
    };

    explicit BusCall(QStringView where);

    /// The room in which the called point lies: 1 for "15" and "0112", 10 for "1005"; else -1.
    int roomOfPoint() const;

    QStringView where; ///< Without level and interface.
    Whom whom = Point;
    int level = 0; ///< 0 when the frame names none, or the local bus.
    int interface = 0;
};
