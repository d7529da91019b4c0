#include "objects/BusAddress.h"

#include "common/Addresses.h"
#include "objects/BusCall.h"

using namespace Qt::StringLiterals;

QString BarListToComma(const QString &list)
{
    return list.split(u'|', Qt::SkipEmptyParts).join(u',');
}

QString CommaListToBar(const QString &list)
{
    return list.isEmpty() ? QString() : u'|' % QString(list).replace(u',', u'|') % u'|';
}

QString BusAddress::point() const
{
    return BuildAddrAPL(A, PL);
}

QString BusAddress::suffix() const
{
    if (level == PrivateRiser || interface == 0)
        return {};
    return u"#%1#%2"_s.arg(level).arg(interface, 2, 10, '0'_L1);
}

QString BusAddress::identity() const
{
    return u"%1|%2|%3|%4"_s.arg(A).arg(PL).arg(level).arg(level == BehindInterface ? interface : 0);
}

QStringList BusAddress::logFields() const
{
    return {{}, QString::number(A), QString::number(PL), QString::number(interface)};
}

bool BusAddress::isOnLevel(const BusCall &call, int plainGroups) const
{
    if (call.level == BehindInterface)
        return level == BehindInterface && interface == call.interface;
    if (call.level != 0 || level != BehindInterface)
        return true;
    return (call.whom == BusCall::Everyone && plainGroups >= 0)
        || (call.whom == BusCall::Group && call.where.mid(1).toInt() <= plainGroups);
}

bool BusAddress::hears(const BusCall &call, const Hearing &hearing) const
{
    if (!isOnLevel(call, hearing.plainGroups))
        return false;
    switch (call.whom) {
    case BusCall::Everyone:
        return M == 0;
    case BusCall::Room:
        if (M != 0)
            return false;
        if (call.where == u"00")
            return A == 0 && hearing.pointsWithoutRoom;
        return call.where.toInt() == (A == 10 ? 100 : A);
    case BusCall::Group:
        return Gruppi.contains(u'|' % call.where.mid(1) % u'|');
    case BusCall::Point:
        // Gateways write room 10 with and without a zero in front.
        return A == 10 ? call.where.toInt() == point().toInt() : call.where == point();
    }
    return false;
}
