#include "objects/BusCall.h"

#include "objects/BusAddress.h"

namespace {

BusCall::Whom whomCalls(QStringView where)
{
    if (where == u"0")
        return BusCall::Everyone;
    if (where.startsWith(u'#'))
        return BusCall::Group;
    if (where.size() == 1 || where == u"00" || where == u"100")
        return BusCall::Room;
    return BusCall::Point;
}

} // namespace

BusCall::BusCall(QStringView where) : where(where)
{
    const qsizetype end = where.indexOf(u'#', 1);
    if (end > 0) {
        const QList<QStringView> suffix = where.mid(end + 1).split(u'#');
        if (suffix.size() > 2)
            return;
        this->where = where.first(end);
        level = suffix[0].toInt();
        interface = suffix.value(1).toInt();
        if (level == BusAddress::PrivateRiser)
            level = interface = 0;
    }
    whom = whomCalls(this->where);
}

int BusCall::roomOfPoint() const
{
    if (whom != Point)
        return -1;
    if (where.size() == 2)
        return where.first(1).toInt();
    if (where.size() != 4)
        return -1;
    return where.startsWith(u"10") ? 10 : where.mid(1, 1).toInt();
}
