#include "objects/DeviceObject.h"

#include "common/Addresses.h"
#include "common/AppConfig.h"
#include "common/Language.h"
#include "connection/RequestTag.h"
#include "objects/ActivityLog.h"
#include "objects/ObjectKind.h"
#include "objects/PropertyRow.h"
#include "protocol/OutgoingFrame.h"
#include "skin/SkinReader.h"
#include "skin/SkinValue.h"
#include "toolkit/Clock.h"
#include "toolkit/Members.h"
#include "toolkit/Numbers.h"

using namespace Qt::StringLiterals;

namespace {

const QString defaultAddress = u"127.0.0.1"_s;

/// The values of some properties, with bars between.
std::optional<QString> valuesOf(const DeviceObject &object, const char *properties)
{
    if (!properties)
        return {};
    QString values = u""_s;
    for (const QString &name : QString::fromLatin1(properties).split(u' ', Qt::SkipEmptyParts))
        values += GetProp(&object, name).value_or(QVariant()).toString() % u'|';
    return values;
}

} // namespace

DeviceObject::DeviceObject(QObject *parent) : SheetObject(parent)
{
    connect(qbl(), &ClassQBL::Online, this, &DeviceObject::onOnline);
    connect(qbl(), &ClassQBL::UpdWSStato, this, &DeviceObject::onGatewayState);
    listenTo(defaultAddress);
}

DeviceObject::~DeviceObject()
{
    qbl()->listen(this, {});
}

void DeviceObject::listenTo(const QString &address)
{
    m_serverIp = address;
    qbl()->listen(this, address);
}

void DeviceObject::setTagString(const QString &text)
{
    m_tagString = text;
    emit edited();
}

QString DeviceObject::toolTip() const
{
    if (!m_tagString.isEmpty())
        return m_tagString;
    for (const PropertyRow &row : kind().maker.propertyRows().appearance) {
        if (std::holds_alternative<Edit::Label>(row.editor))
            return property(row.name).toString();
    }
    return {};
}

void DeviceObject::setServerIp(const QString &address)
{
    const QString plain = withoutZeros(address);
    listenTo(APPConfig.NetAddressingName || isAddress(plain) ? plain : defaultAddress);
    emit edited();
}

void DeviceObject::SetIP4UPNP(const QString &address)
{
    keepOwn("ServerIp");
    listenTo(address);
    m_resolved = !address.isEmpty();
}

void DeviceObject::ResetIP4UPNP()
{
    // Empty, or the object would talk to whatever gateway answers at the default address.
    SetIP4UPNP({});
}

void DeviceObject::setPortIp(const QString &port)
{
    if (port.isEmpty())
        return;
    m_portIp = NumText(LeadingNumber(port));
    emit edited();
}

QString DeviceObject::skinKey() const
{
    return QLatin1StringView(kind().skinKey);
}

void DeviceObject::LoadSkin()
{
    ApplySkinXml("//synoptic/"_L1 % skinKey(), this);
    refit();
    emit changed();
}

bool DeviceObject::SetProp(const SkinValue &value)
{
    if (!takesMaskColor() || SkinType(value.type) != SkinType::Code
        || !value.is("TRANSPARENT_COLOR"_L1))
        return false;
    MaskColor = RoundEven(LeadingNumber(value.text)).value_or(MaskColor);
    return true;
}

StatusInquiry DeviceObject::inquiry(BusSystem system) const
{
    return kind().run.systems.value(0) == system ? kind().run.inquiry : StatusInquiry();
}

std::optional<QString> DeviceObject::identity() const
{
    return valuesOf(*this, kind().run.identity);
}

std::optional<QString> DeviceObject::configuration() const
{
    return valuesOf(*this, kind().run.configuration);
}

QList<AddressPart> DeviceObject::addressParts() const
{
    QList<AddressPart> parts;
    for (const auto &[caption, property] : kind().address) {
        const QVariant value = GetProp(this, QString::fromLatin1(property)).value_or(QVariant());
        parts.append({GetLangString(caption), value.toString()});
    }
    return parts;
}

QString DeviceObject::shownAddress() const
{
    return m_serverIp.isEmpty() ? QString::number(SystemAddress) : m_serverIp;
}

GatewayId DeviceObject::ownGateway() const
{
    if (AddressMode == 0)
        return {m_serverIp, PwdVelk};
    return {{}, PwdVelk, AddressMode, SystemAddress};
}

QList<ServerEntry> DeviceObject::gateways() const
{
    return {{ownGateway(), GetProp(this, u"PortIp").value_or(QVariant()).toString()}};
}

void DeviceObject::gatewayFound(int address, const QString &IP)
{
    if (AddressMode == 1 && SystemAddress == address)
        SetIP4UPNP(IP);
}

void DeviceObject::askAgain()
{
    int step = -1;
    CleanUPData();
    VerStato(true, step, -1);
    repeatWishes();
}

void DeviceObject::startAfresh()
{
    int step = 0;
    CleanUPData();
    VerStato(false, step, 0);
    repeatWishes();
}

void DeviceObject::gatewaySwitchedOff()
{
    QList<AlarmState> over;
    for (const QString &kind : alarmKinds())
        over.append({kind, false});
    if (!over.isEmpty())
        followAlarms(over, 878);
}

void DeviceObject::forgetRun()
{
    m_alarms.clear();
    setAlarmed(false);
    lose(Loss::Connection);
}

void DeviceObject::onOnline(bool online)
{
    m_connected = online;
    if (!online) {
        m_wishes.clear(); // Nobody watches after a run.
        lose(Loss::Gateway);
        return;
    }
    // Whoever records alarms now may not know what was told before.
    for (KnownAlarm &alarm : m_alarms)
        alarm.isTold = false;
    connectionOpened();
}

void DeviceObject::onGatewayState(
    int systemAddress, const QString &address, const QString &password, int online)
{
    const bool own = password == PwdVelk
        && (systemAddress > 0 ? AddressMode == 1 && systemAddress == SystemAddress
                              : !address.isEmpty() && address == m_serverIp);
    if (!own)
        return;
    if (online == 0)
        return lose(Loss::Gateway);
    gatewayOnline();
    repeatWishes();
}

void DeviceObject::lose(Loss reason)
{
    diagnostics = {};
    forgetState(reason);
}

void DeviceObject::command(const QString &frame, int NumQueue, const QString &TAG)
{
    qbl()->SendVelkCmdTAG(m_serverIp, m_portIp, PwdVelk, frame, NumQueue, TAG);
}

void DeviceObject::request(const QString &frame, const QString &key, int &step, int object)
{
    if (step < 0) {
        ask(frame);
        return;
    }
    if (!qbl()->isNetwork())
        return;
    command(frame, OutgoingFrame::RequestQueue, RequestTag{key, ++step, object}.text());
}

bool DeviceObject::ask(const QString &frame)
{
    if (!qbl()->isNetwork())
        return false;
    command(frame, OutgoingFrame::RequestQueue);
    return true;
}

void DeviceObject::setWished(const QString &frame, bool wished)
{
    if (wished)
        m_wishes.insert(frame);
    else
        m_wishes.remove(frame);
}

void DeviceObject::repeatWishes()
{
    for (const QString &frame : std::as_const(m_wishes))
        command(frame);
}

void DeviceObject::setAlarmed(bool alarmed)
{
    if (alarmed == m_alarmed)
        return;
    m_alarmed = alarmed;
    emit changed();
}

void DeviceObject::followAlarms(const QList<AlarmState> &alarms, int text)
{
    if (!isMaster() || !isConnected())
        return;
    const auto tell = [&](bool starts) {
        for (const auto &[kind, isOn] : alarms) {
            KnownAlarm &known = m_alarms[kind];
            if (isOn != starts || (known.isTold && known.isOn == isOn))
                continue;
            known = {isOn, true};
            raiseAlarm(starts ? AlarmEvent::Starts : AlarmEvent::Ends, kind, GetLangString(text));
        }
    };
    tell(false);
    tell(true);
    setAlarmed(std::ranges::any_of(m_alarms, &KnownAlarm::isOn));
}

void DeviceObject::resumeAlarms(const std::function<bool(const QString &key)> &goesOn)
{
    if (!isMaster())
        return;
    for (const QString &kind : alarmKinds()) {
        if (goesOn(alarmKey(kind)))
            m_alarms[kind].isOn = true;
    }
    setAlarmed(std::ranges::any_of(m_alarms, &KnownAlarm::isOn));
}

QString DeviceObject::alarmKey(const QString &kind) const
{
    // Clones can be set up as different devices by mistake.
    const std::optional<QString> own = identity();
    return QStringList{ownGateway().place(), QLatin1StringView(this->kind().tipo),
        (own ? own : configuration()).value_or(QString()), kind}
        .join(u'|');
}

void DeviceObject::raiseAlarm(AlarmEvent::Phase phase, const QString &kind,
    const QString &description, const QString &place, const QString &parameter)
{
    const bool isWhole = place.isEmpty();
    emit RaiseAllarm({Clock::now(), phase, alarmKey(kind), description,
        isWhole ? alarmPlace() : place, isWhole ? alarmParameter() : parameter});
}

QString DeviceObject::alarmPlace() const
{
    const AddressPart address = addressParts().value(0);
    return address.caption % u' ' % address.value;
}

void DeviceObject::logActivity(const QString &record, const QStringList &address,
    const QString &value, const QString &unit, const QString &state) const
{
    const QString system = AddressMode == 1 ? QString::number(SystemAddress) : QString();
    WriteActivityLog(
        QStringList{record, m_serverIp, system} + address + QStringList{value, unit, state});
}

void DeviceObject::GetAID()
{
    if (!diagnosticTarget().isEmpty())
        ask(u'*' % diagnosticTarget() % "*13##"_L1);
}

void DeviceObject::GetDiagnostic()
{
    if (!diagnosticTarget().isEmpty() && ask(u'*' % diagnosticTarget() % "*7##"_L1))
        diagnostics.DateDiagnostic = Clock::now();
}

void DeviceObject::keepDiagnostic(const VelkFrame &frame)
{
    if (frame.value(0).isEmpty())
        return;
    if (frame.dimension() == u"13") {
        diagnostics.AID = frame.value(0).toString();
    } else if (frame.dimension() == u"7") {
        diagnostics.Diagnostic = frame.value(0).toString();
        diagnostics.DateDiagnostic = Clock::now();
    }
}
