#pragma once

#include "connection/cServerData.h"

#include <QList>

#include <memory>

/// The gateways that a button sends to. The records are shared with whoever assigns them.
using ServerDataList = QList<std::shared_ptr<cServerData>>;

/// A command that names its gateways:
/// "(*1*1*11##,*1*1*12##@192.168.1.35,password;"house",password)"; a comma does for the semicolon.
/// A section without "@" is for all gateways named before it.
class GatewayScript
{
public:
    enum Result {
        Valid = -1,
        NoScript = 0, ///< No gateway is named.
        WrongFrame = 1,
        PasswordConflict = 2, ///< A gateway has two passwords.
    };

    /// The script adds to the gateways that didn't come from a script themselves.
    GatewayScript(const QString &text, const ServerDataList &known);

    /// The text with dots in place of passwords.
    static QString masked(QString text);

    Result result() const { return m_result; }
    const ServerDataList &gateways() const { return m_gateways; }

private:
    Result read(QString text);
    bool readGateways(const QString &frames, const QString &gateways);
    bool readForAll(const QString &frames);
    std::shared_ptr<cServerData> gateway(const QString &designation, const QString &password);
    bool hasConflict() const;

    ServerDataList m_gateways;
    Result m_result;
};
