#include "consoles/camera/Steering.h"

#include <QString>

#include <algorithm>

namespace {
constexpr int lines = 4;
constexpr int enlarging = 701; ///< Pointer.
constexpr int middle = 120;
constexpr int whole = 121;

using Zone = Steering::Zone;
constexpr Zone moves[lines][lines] = {
    {{{141, 131}, 706}, {{141}, 702}, {{141}, 702}, {{141, 130}, 707}},
    {{{131}, 704}, {{whole}, 700}, {{whole}, 700}, {{130}, 705}},
    {{{131}, 704}, {{whole}, 700}, {{whole}, 700}, {{130}, 705}},
    {{{140, 131}, 708}, {{140}, 703}, {{140}, 703}, {{140, 130}, 709}},
};

/// From 0. A line between two zones belongs to the first.
int lineAt(int place, int size)
{
    return std::clamp((lines * place - 1) / std::max(size, 1), 0, lines - 1);
}

bool isQuarter(int code)
{
    const int column = code / 10 % 10;
    const int row = code % 10;
    return code / 100 == 3 && column >= 1 && column <= lines && row >= 1 && row <= lines;
}
} // namespace

Steering::Zone Steering::zoneAt(const QPoint &place, const QSize &picture) const
{
    const int column = lineAt(place.x(), picture.width());
    const int row = lineAt(place.y(), picture.height());
    if (m_isMoving)
        return moves[row][column];
    return {{300 + 10 * (column + 1) + row + 1}, enlarging};
}

void Steering::follow(const QString &what)
{
    const int code = what.toInt();
    if (code == whole)
        m_isMoving = false;
    else if (code == middle || isQuarter(code))
        m_isMoving = true;
}
