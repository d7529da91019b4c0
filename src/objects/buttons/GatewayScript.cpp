#include "objects/buttons/GatewayScript.h"

#include "common/Addresses.h"
#include "toolkit/Numbers.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

bool isFrame(const QString &text)
{
    static const QRegularExpression oneFrame(u"^\\*(?:#?[0-9*])*#{2,3}$"_s);
    return oneFrame.match(text).hasMatch();
}

/// False at the first text that is no frame.
bool addFrames(const QStringList &frames, cServerData &gateway)
{
    for (const QString &text : frames) {
        const QString frame = text.trimmed();
        if (frame.isEmpty())
            continue;
        if (!isFrame(frame))
            return false;
        gateway.CollVELKCMD.append(frame);
    }
    return true;
}

} // namespace

GatewayScript::GatewayScript(const QString &text, const ServerDataList &known)
{
    for (const auto &gateway : known) {
        if (gateway->FromScript != 0)
            continue;
        m_gateways.append(std::make_shared<cServerData>(*gateway));
        m_gateways.last()->CollVELKCMD.clear();
    }
    m_result = read(text);
}

QString GatewayScript::masked(QString text)
{
    static const QRegularExpression gateways(u"@[^()@]*"_s);
    static const QRegularExpression password(u"[;,]?[^;,]*,\\s*([^;,]*)"_s);
    for (auto list = gateways.globalMatch(text); list.hasNext();) {
        const QRegularExpressionMatch section = list.next();
        for (auto pairs = password.globalMatch(section.captured()); pairs.hasNext();) {
            const QRegularExpressionMatch pair = pairs.next();
            const qsizetype length = pair.capturedLength(1);
            text.replace(section.capturedStart() + pair.capturedStart(1), length,
                QString(length, u'\u2022'));
        }
    }
    return text;
}

GatewayScript::Result GatewayScript::read(QString text)
{
    if (!text.contains(u'@'))
        return NoScript;
    text.remove(u'\r').remove(u'\n').replace(");"_L1, ")"_L1);
    static const QRegularExpression brackets(u"[()]"_s);
    for (const QString &section : text.split(brackets, Qt::SkipEmptyParts)) {
        const QStringList sides = section.split(u'@');
        if (sides.size() > 2)
            continue;
        if (sides.size() == 2 ? !readGateways(sides[0], sides[1]) : !readForAll(section))
            return WrongFrame;
    }
    return hasConflict() ? PasswordConflict : Valid;
}

bool GatewayScript::readGateways(const QString &frames, const QString &gateways)
{
    for (const QString &entry : gateways.split(u';', Qt::SkipEmptyParts)) {
        QStringList parts = entry.split(u',');
        if (parts.size() % 2 != 0)
            parts = {QString(), QString()};
        for (int i = 0; i < parts.size(); i += 2) {
            if (!addFrames(frames.split(u','), *gateway(parts[i], parts[i + 1].trimmed())))
                return false;
        }
    }
    return true;
}

bool GatewayScript::readForAll(const QString &frames)
{
    if (!frames.contains("##"_L1))
        return true;
    QStringList list;
    for (const QString &part : frames.split("##"_L1)) {
        if (const QString frame = part.trimmed(); !frame.isEmpty())
            list.append(frame + "##"_L1);
    }
    return std::all_of(m_gateways.begin(), m_gateways.end(),
        [&](const auto &gateway) { return addFrames(list, *gateway); });
}

std::shared_ptr<cServerData> GatewayScript::gateway(
    const QString &designation, const QString &password)
{
    cServerData wanted;
    wanted.RemotePWD = password;
    wanted.FromScript = 1;
    if (designation.contains(u'.') || designation.isEmpty()) {
        wanted.RemoteIP = withoutZeros(designation.trimmed());
    } else if (designation.contains(u'"')) {
        wanted.RemoteIP = QString(designation).remove(u'"').trimmed();
    } else {
        wanted.AddressMode = 1;
        wanted.setSystemAddress(QString::number(LeadingInt(designation)));
    }

    for (const auto &known : m_gateways) {
        if (known->gateway().identity() == wanted.gateway().identity())
            return known;
    }
    m_gateways.append(std::make_shared<cServerData>(wanted));
    return m_gateways.last();
}

bool GatewayScript::hasConflict() const
{
    for (const auto &a : m_gateways) {
        for (const auto &b : m_gateways) {
            if (a->gateway().place() == b->gateway().place() && a->RemotePWD != b->RemotePWD)
                return true;
        }
    }
    return false;
}
