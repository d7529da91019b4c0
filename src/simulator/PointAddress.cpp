#include "simulator/PointAddress.h"

using namespace Qt::StringLiterals;

PointAddress::PointAddress(const QString &text, const QString &groups)
    : m_text(text), m_bus(text.section(u'#', 1)), m_groups(groups.split(u',', Qt::SkipEmptyParts))
{
    const QString point = text.section(u'#', 0, 0);
    m_room = point.left(point.size() / 2).toInt();
}

bool PointAddress::isCoveredBy(const QString &where) const
{
    if (where == m_text)
        return true;
    const bool isGroup = where.startsWith(u'#');
    const QString bus = where.section(u'#', isGroup ? 2 : 1);
    const bool passesInterfaces = bus.isEmpty() && (isGroup || where == u"0");
    if (bus != m_bus && !passesInterfaces)
        return false;
    if (isGroup)
        return m_groups.contains(where.section(u'#', 1, 1));
    const QString room = where.section(u'#', 0, 0);
    if (room == u"0")
        return true;
    if (room == u"00" || room == u"100")
        return m_room == (room == u"00" ? 0 : 10);
    return room.size() == 1 && room.toInt() == m_room;
}

bool PointAddress::isCall(const QString &where)
{
    const QString point = where.section(u'#', 0, 0); // Of a group nothing.
    return point.size() < 2 || point == u"00" || point == u"100";
}
