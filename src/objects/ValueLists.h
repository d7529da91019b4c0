#pragma once

#include <QList>

class QString;

/// Texts and the numbers that they stand for, from the first ones on.
struct ValueRange
{
    int text; ///< 0: the numbers themselves.
    int value;
    int count = 1;
};

/// What a number in an object means to the installer.
using ValueList = QList<ValueRange>;

namespace ValueLists {
inline const ValueList AddressMode{{1932, 0, 2}};
inline const ValueList Level{{1243, 3, 2}};
inline const ValueList PictureSize{{663, 1, 4}};
inline const ValueList Align{{642, 0, 3}};
inline const ValueList Digit9{{692, 0, 10}};
inline const ValueList Digit10{{692, 0, 10}, {1824, 10}};
inline const ValueList Addr9{{702, 0, 10}};
inline const ValueList Addr15{{702, 0, 10}, {1824, 10}, {1830, 11}, {1826, 12, 4}};
inline const ValueList Pul{{712, 0}, {713, 15}};
inline const ValueList Sla{{1295, 0, 2}};
inline const ValueList Module8{{1297, 0, 9}};
inline const ValueList Ambient{{724, 0, 10}, {736, 12, 4}};
inline const ValueList PointOfLight{{740, 0, 9}, {1271, 9}, {750, 10, 6}};
inline const ValueList Special{{756, 0, 10}};
inline const ValueList Mode4{{766, 0, 5}};
inline const ValueList ActuatorKind{{771, 0, 2}, {1665, 2}};
inline const ValueList SliderSide{{1447, 0, 2}};
inline const ValueList SourceKind{{1319, 1}, {1318, 2}};
inline const ValueList Sources{{1309, 1, 9}};
inline const ValueList PicturePos{{1260, 0, 9}};
inline const ValueList CaptionEffect{{1256, 0, 4}};
inline const ValueList ButtonStyle{{1247, 0, 2}, {1249, 3}, {1252, 5}, {2036, 10}};
inline const ValueList Refresh{{794, 0, 9}};
inline const ValueList MeterFamily{{2157, 1, 4}, {2249, 5}};
inline const ValueList Links{{2209, 0, 10}, {2511, 10}};

/// The text of the value; of one that the list doesn't have, its digits.
QString text(const ValueList &list, int value);
} // namespace ValueLists
