#include "editor/GatewayChange.h"

#include "common/Addresses.h"
#include "common/AppConfig.h"
#include "objects/buttons/SendVelk.h"
#include "project/Project.h"

#include <QHostAddress>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {
void changeOwn(DeviceObject &object, const GatewayId &before, const GatewayId &after)
{
    const GatewayId own = object.ownGateway();
    if (own.place() != before.place())
        return;
    if (after.place() == before.place()) {
        if (own.PwdVelk == before.PwdVelk)
            object.setProperty("PwdVelk", after.PwdVelk);
    } else if (after.AddressMode == 0) {
        object.setProperty("ServerIp", after.IP);
    } else {
        object.setProperty("SystemAddress", after.SystemAddress);
    }
}

/// How scripts name a gateway, without the quotes round a name.
QString designation(const GatewayId &gateway)
{
    return gateway.AddressMode == 0 ? gateway.IP : QString::number(gateway.SystemAddress);
}

/// "@192.168.1.35,password" and "; "house", password" name gateways; frames look otherwise.
QString changeScript(const QString &script, const GatewayId &before, const GatewayId &after)
{
    // The script's numbers may begin with zeros.
    const QString place =
        QRegularExpression::escape(designation(before)).replace(uR"(\.)"_s, uR"(\.0*)"_s);
    const QRegularExpression name(uR"(([@;,]\s*"?)0*%1("?\s*,\s*)%2(?=\s*(?:[;,)]|$)))"_s.arg(
        place, QRegularExpression::escape(before.PwdVelk)));
    QString result;
    qsizetype end = 0;
    for (auto matches = name.globalMatch(script); matches.hasNext();) {
        const QRegularExpressionMatch match = matches.next();
        result += QStringView(script).sliced(end, match.capturedStart() - end) % match.captured(1)
            % designation(after) % match.captured(2) % after.PwdVelk;
        end = match.capturedEnd();
    }
    return result % QStringView(script).sliced(end);
}

void changeList(SendVelk &button, const GatewayId &before, const GatewayId &after)
{
    ServerDataList gateways;
    QSet<QString> known;
    bool isChanged = false;
    for (const auto &old : button.ServerDataGetAll()) {
        auto gateway = std::make_shared<cServerData>(*old);
        if (gateway->gateway().identity() == before.identity()) {
            isChanged = true;
            gateway->RemoteIP = after.IP;
            gateway->RemotePWD = after.PwdVelk;
            gateway->setSystemAddress(QString::number(after.SystemAddress));
        }
        // It may have become one that the button has already.
        const QString identity = gateway->gateway().identity();
        if (!known.contains(identity))
            gateways.append(gateway);
        known.insert(identity);
    }
    if (!isChanged && gateways.size() == button.ServerDataGetAll().size())
        return;
    button.ServerDataSetAll(gateways);
    const QString script = changeScript(button.VELKCMDdwn(), before, after);
    if (script != button.VELKCMDdwn()) {
        button.setVELKCMDdwn(script);
        button.ValidateCMDMultiIP(script, false);
    }
}
} // namespace

bool isValidPlace(const GatewayId &gateway)
{
    if (gateway.AddressMode != 0)
        return gateway.SystemAddress >= 1 && gateway.SystemAddress <= 100000;
    if (APPConfig.NetAddressingName)
        return !gateway.IP.isEmpty();
    return isAddress(gateway.IP) && !QHostAddress(gateway.IP).isNull(); // No number above 255.
}

void changeGateway(Project &project, const GatewayId &before, const GatewayId &after)
{
    for (SheetObject *object : project.objects()) {
        if (auto *const device = qobject_cast<DeviceObject *>(object))
            changeOwn(*device, before, after);
        auto *const button = qobject_cast<SendVelk *>(object);
        if (button && !button->SingleIP)
            changeList(*button, before, after);
    }
}
