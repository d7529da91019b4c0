#pragma once

#include <QString>

/// What tells a gateway from the others: its address or its system address, and its password. The
/// port takes no part.
struct GatewayId
{
    QString IP; ///< With a system address: where the gateway was found, or empty.
    QString PwdVelk;
    int AddressMode = 0; ///< 0 by IP, otherwise by system address.
    int SystemAddress = 0;

    /// Equal for one place, whatever the passwords given for it.
    QString place() const { return AddressMode == 0 ? IP : u'#' + QString::number(SystemAddress); }
    /// Equal for one gateway. A place with two passwords means two of them.
    QString identity() const { return place() + u'|' + PwdVelk; }
};
