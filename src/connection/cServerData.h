#pragma once

#include "connection/GatewayId.h"

#include <QStringList>

/// One of the gateways that a command button sends to.
class cServerData
{
public:
    int AddressMode = 0; ///< 0 by RemoteIP, 1 by SystemAddress.
    QString RemoteIP;    ///< With a system address: where the gateway was found.
    QString RemotePWD;
    QStringList CollVELKCMD; ///< The frames for this gateway alone.
    int FromScript = 0;      ///< Not 0 when the text of the command named the gateway.

    QString SystemAddress() const { return QString::number(m_systemAddress); }
    /// A text that is no whole number changes nothing.
    void setSystemAddress(const QString &text)
    {
        bool isNumber = false;
        const int number = text.toInt(&isNumber);
        if (isNumber)
            m_systemAddress = number;
    }

    GatewayId gateway() const
    {
        if (AddressMode == 0)
            return {RemoteIP, RemotePWD};
        return {{}, RemotePWD, AddressMode, m_systemAddress};
    }

private:
    int m_systemAddress = 0;
};
