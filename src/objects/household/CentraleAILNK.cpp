#include "objects/household/CentraleAILNK.h"

#include "common/Language.h"
#include "objects/PropertyRow.h"
#include "skin/SkinReader.h"
#include "skin/SkinValue.h"
#include "toolkit/Clock.h"
#include "toolkit/Numbers.h"

using namespace Qt::StringLiterals;

namespace {
const QString intrusion = u"intrusion"_s;
const QString tampering = u"tampering"_s;
const QString panic = u"panic"_s;

/// The alarms of zones and channels by their kinds.
QString kindIn(const QString &kind, int place)
{
    return kind % u'|' % QString::number(place);
}

QString zoneName(int zone)
{
    static const QHash<int, int> texts{{0, 853}, {9, 852}, {12, 854}};
    return texts.contains(zone) ? GetLangString(texts[zone]) : QString::number(zone);
}
} // namespace

CentraleAILNK::CentraleAILNK(QObject *parent) : LabelledDevice(u"Centrale"_s, parent) { }

void CentraleAILNK::setADDTelecamera(int address)
{
    if (address < 0 || address > 99)
        return;
    m_camera = address;
    emit edited();
}

int CentraleAILNK::Status() const
{
    if (isActive() == false || isArmed() == false)
        return Disarmed;
    return isActive() && isArmed() ? Armed : Unknown;
}

CentraleAILNK::Zones CentraleAILNK::GetParz() const
{
    Zones zones{};
    std::ranges::transform(m_state.activeZones, zones.begin(),
        [](const Fact &isActive) { return isActive.last.value_or(false); });
    return zones;
}

void CentraleAILNK::showState()
{
    const int status = Status();
    show(status == Unknown ? Look::Unknown : status == Armed ? Look::On : Look::Off);
}

QString CentraleAILNK::skinState(Look look) const
{
    if (look == Look::On)
        return u"ENABLE"_s;
    return look == Look::Off ? u"DISABLE"_s : LabelledDevice::skinState(look);
}

bool CentraleAILNK::Flash(bool visible)
{
    if (std::exchange(m_isIconShown, visible) != visible)
        emit changed();
    return true;
}

QString CentraleAILNK::shownText() const
{
    const QString state = look() == Look::Unknown ? LabelledDevice::shownText()
                                                  : GetLangString(look() == Look::On ? 114 : 115);
    return IsAllarmed() ? state % ", "_L1 % GetLangString(909) : state;
}

QRectF CentraleAILNK::icon() const
{
    QRectF area(0, 0, Width() * m_icon.width / 100, Height() * m_icon.height / 100);
    area.moveCenter({Width() * m_icon.left / 100, Height() * m_icon.top / 100});
    return area;
}

bool CentraleAILNK::SetProp(const SkinValue &value)
{
    if (value.isIn("ALARM_ICON"_L1))
        return m_icon.SetProp(value) || SetSkinProp(this, value, "Shape1."_L1);
    return LabelledDevice::SetProp(value);
}

void CentraleAILNK::VerStato(bool send, int &step, int)
{
    if (send)
        request(u"*#5##"_s, u"AI"_s, step, -1);
}

void CentraleAILNK::resumeAlarms(const std::function<bool(const QString &key)> &goesOn)
{
    const auto isOn = [&](const QString &kind, int place) {
        return goesOn(alarmKey(kindIn(kind, place)));
    };
    for (int zone = 0; zone <= WholeUnit; ++zone) {
        if (bool *const mark = markOf(zone); mark && !*mark)
            *mark = isOn(intrusion, zone) || isOn(tampering, zone) || isOn(panic, zone);
    }
    for (int channel = 1; channel < int(m_state.channels.size()); ++channel)
        m_state.channels[channel] |= isOn(u"channel"_s, channel);
    if (goesOn(alarmKey(u"battery"_s)))
        m_state.isBatteryBad = {true, true};
    showAlarm();
}

void CentraleAILNK::frameReceived(const Delivery &delivery)
{
    const VelkFrame &frame = delivery.frame;
    bool isNumber = false;
    const int what = frame.what().toInt(&isNumber);
    if (frame.who() != u"5" || !isNumber)
        return;
    const QString place = frame.where().toString().remove(u'#');
    if (what <= 10)
        followUnit(what);
    else if (!place.isEmpty())
        followPlace(what, RoundEven(LeadingNumber(place)).value_or(-1));
    showState();
}

void CentraleAILNK::followUnit(int what)
{
    switch (what) {
    case 0:
    case 1:
        return setActive(what == 1);
    case 4:
    case 5:
        return setBatteryBad(what == 4);
    case 6:
    case 7:
        return setMains(what == 7);
    case 8:
        return arm();
    case 9:
        return disarm();
    case 10:
        return setBatteryBad(true);
    }
}

void CentraleAILNK::followPlace(int what, int place)
{
    switch (what) {
    case 11:
    case 18:
        return setZoneActive(place, what == 11);
    case 12:
    case 13:
        return setChannel(place, what == 12);
    case 15:
        return alarmIn(place, intrusion, 838);
    case 16:
        return alarmIn(place, tampering, 837);
    case 17:
        return alarmIn(place, panic, 841);
    }
}

void CentraleAILNK::setActive(bool isActive)
{
    if (m_state.isActive.take(isActive) == !isActive)
        tell(isActive ? 846 : 847);
}

void CentraleAILNK::setMains(bool isPresent)
{
    if (m_state.hasMains.take(isPresent) != isPresent)
        tell(isPresent ? AlarmEvent::Ends : AlarmEvent::Starts, u"mains"_s, 850,
            zoneName(WholeUnit), {});
}

void CentraleAILNK::setBatteryBad(bool isBad)
{
    if (m_state.isBatteryBad.take(isBad) != isBad)
        tell(isBad ? AlarmEvent::Starts : AlarmEvent::Ends, u"battery"_s, 842, zoneName(WholeUnit),
            {});
    showAlarm();
}

void CentraleAILNK::arm()
{
    if (m_state.isArmed.take(true) != false)
        return;
    // Also what an earlier run has seen.
    for (int zone = 0; zone <= WholeUnit; ++zone) {
        for (const QString &kind : {intrusion, tampering, panic}) {
            tell(AlarmEvent::Ends, kindIn(kind, zone), 844,
                GetLangString(2536) % u' ' % zoneName(zone), zoneName(zone));
        }
    }
    m_state.alarms = {};
    for (int channel = 1; channel < int(m_state.channels.size()); ++channel)
        setChannel(channel, false);
    tell(844);
}

void CentraleAILNK::disarm()
{
    if (m_state.isArmed.take(false) == true)
        tell(845);
}

void CentraleAILNK::setZoneActive(int zone, bool isActive)
{
    auto &zones = m_state.activeZones;
    if (zone < 1 || zone >= int(zones.size()) || zones[zone].take(isActive) != !isActive)
        return;
    QString pattern;
    for (const bool each : GetParz())
        pattern += each ? u'I' : u'P';
    tell(848, pattern.mid(1));
}

void CentraleAILNK::setChannel(int channel, bool isOn)
{
    if (channel < 1 || channel >= int(m_state.channels.size()))
        return;
    m_state.channels[channel] = isOn;
    tell(isOn ? AlarmEvent::Starts : AlarmEvent::Ends, kindIn(u"channel"_s, channel),
        isOn ? 839 : 840, GetLangString(852) % u' ' % QString::number(channel),
        QString::number(channel));
    showAlarm();
}

bool *CentraleAILNK::markOf(int zone)
{
    Alarms &alarms = m_state.alarms;
    switch (zone) {
    case 0:
        return &alarms.connectors;
    case 9:
        return &alarms.auxiliaryZone;
    case WholeUnit:
        return &alarms.unit;
    default:
        return zone >= 1 && zone < int(alarms.zones.size()) ? &alarms.zones[zone] : nullptr;
    }
}

void CentraleAILNK::alarmIn(int zone, const QString &kind, int text)
{
    bool *mark = markOf(zone);
    if (!mark)
        return;
    *mark = true;
    showAlarm();
    tell(AlarmEvent::Starts, kindIn(kind, zone), text, GetLangString(2536) % u' ' % zoneName(zone),
        zoneName(zone));
}

void CentraleAILNK::showAlarm()
{
    const Alarms &alarms = m_state.alarms;
    const auto isAny = [](const auto &marks) {
        return std::ranges::find(marks, true) != marks.end();
    };
    setAlarmed(m_state.isBatteryBad.last.value_or(false) || alarms.auxiliaryZone
        || alarms.connectors || alarms.unit || isAny(alarms.zones) || isAny(m_state.channels));
}

void CentraleAILNK::tell(int text, const QString &value)
{
    tell(AlarmEvent::OverAtOnce, {}, text, zoneName(WholeUnit), value);
}

void CentraleAILNK::tell(AlarmEvent::Phase phase, const QString &kind, int text,
    const QString &place, const QString &value)
{
    // An alarm that was told of ends in any case.
    if (isMaster() && (!Disabled || phase == AlarmEvent::Ends))
        raiseAlarm(phase, kind, GetLangString(text), place, value);
}

void CentraleAILNK::forgetState(Loss reason)
{
    if (reason == Loss::Connection) {
        m_state = {};
        show(Look::Off);
        return;
    }
    for (Fact *fact : {&m_state.isActive, &m_state.isArmed, &m_state.isBatteryBad})
        fact->isLost = true;
    showState();
}

DocumentRows CentraleAILNK::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "centraleai", Form::Constant},
        {"index", "Index", Form::Number},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"tagstring", "TagString", Form::Hex},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"TipoIMM", "TipoIMM", Form::Number},
        {"MaskColor", "MaskColor", Form::Number},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"width", "Width", Form::Decimal},
        {"height", "Height", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"addressmode", "AddressMode", Form::Number},
        {"systemaddress", "SystemAddress", Form::Number},
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
        {"pictureunknow", "PictureUnknow", Form::Picture},
    };
    return rows;
}

const PropertyRows &CentraleAILNK::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes()
            + Rows::List{{530, "Etichetta", Edit::Label{22}}} + Rows::states,
        .configuration = Rows::gateway,
    };
    return rows;
}
