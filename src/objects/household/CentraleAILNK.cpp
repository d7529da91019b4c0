#include "objects/household/CentraleAILNK.h"

#include "common/Language.h"
#include "objects/PropertyRow.h"
#include "skin/SkinReader.h"
#include "toolkit/Clock.h"
#include "toolkit/Numbers.h"

using namespace Qt::StringLiterals;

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
    if (!isConnected() || m_state.isActive == false || m_state.isArmed == false)
        return Disarmed;
    return m_state.isActive && m_state.isArmed ? Armed : Unknown;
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

QRectF CentraleAILNK::icon() const
{
    QRectF area(0, 0, Width() * m_icon.width / 100, Height() * m_icon.height / 100);
    area.moveCenter({Width() * m_icon.left / 100, Height() * m_icon.top / 100});
    return area;
}

bool CentraleAILNK::SetProp(const QString &name, int type, const QString &value,
    const QString &parent, const QString &grandparent, const QString &greatGrandparent)
{
    if (parent.compare("ALARM_ICON"_L1, Qt::CaseInsensitive) == 0)
        return m_icon.SetProp(name, type, value)
            || SetSkinProp(this, "Shape1."_L1 % name, value, type);
    return LabelledDevice::SetProp(name, type, value, parent, grandparent, greatGrandparent);
}

void CentraleAILNK::VerStato(bool send, int &step, int)
{
    if (send)
        request(u"*#5##"_s, u"AI"_s, step, -1);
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
        return alarmIn(place, &Alarms::intrusion, 5);
    case 16:
        return alarmIn(place, &Alarms::tampering, 6);
    case 17:
        return panicIn(place);
    }
}

void CentraleAILNK::setActive(bool isActive)
{
    if (isActive != m_state.isActive.value_or(false))
        tell(isActive ? 69 : 68);
    m_state.isActive = isActive;
}

void CentraleAILNK::setMains(bool isPresent)
{
    if (isPresent != m_state.hasMains)
        tell(isPresent ? 72 : 71);
    m_state.hasMains = isPresent;
}

void CentraleAILNK::setBatteryBad(bool isBad)
{
    if (isBad != m_state.isBatteryBad.value_or(false))
        tell(isBad ? 3 : 4);
    m_state.isBatteryBad = isBad;
    if (isBad)
        setAlarmed(true);
    else
        endAlarmWhenOver();
}

void CentraleAILNK::arm()
{
    if (m_state.isArmed.value_or(false))
        return;
    tell(73);
    m_state.isArmed = true;
    m_state.alarms = {};
    for (int channel = 1; channel < int(m_state.channels.size()); ++channel) {
        if (m_state.channels[channel])
            setChannel(channel, false);
    }
    endAlarmWhenOver();
    tell(0);
}

void CentraleAILNK::disarm()
{
    if (m_state.isArmed.value_or(false))
        tell(67);
    m_state.isArmed = false;
}

void CentraleAILNK::setZoneActive(int zone, bool isActive)
{
    Zones &zones = m_state.activeZones;
    if (zone < 1 || zone >= int(zones.size()) || zones[zone] == isActive)
        return;
    zones[zone] = isActive;
    QString pattern;
    for (size_t i = 1; i < zones.size(); ++i)
        pattern += zones[i] ? u'I' : u'P';
    tell(66, WholeUnit, pattern);
}

void CentraleAILNK::setChannel(int channel, bool isOn)
{
    if (channel >= 1 && channel < int(m_state.channels.size())) {
        m_state.channels[channel] = isOn;
        tell((isOn ? 20 : 30) + channel, channel, QString::number(channel));
    }
    if (isOn)
        setAlarmed(true);
    else
        endAlarmWhenOver();
}

void CentraleAILNK::alarmIn(int zone, bool Alarms::*kind, int code)
{
    static const struct
    {
        int zone;
        bool Alarms::*mark;
        int text;
    } places[] = {
        {0, &Alarms::connectors, 853},
        {9, &Alarms::auxiliaryZone, 852},
        {WholeUnit, &Alarms::unit, 854},
    };
    Alarms &alarms = m_state.alarms;
    alarms.*kind = true;
    QString name = QString::number(zone);
    if (zone >= 1 && zone < int(alarms.zones.size())) {
        alarms.zones[zone] = true;
    } else {
        const auto *place = std::ranges::find(places, zone, [](auto &each) { return each.zone; });
        if (place == std::end(places))
            return;
        alarms.*place->mark = true;
        name = GetLangString(place->text);
    }
    setAlarmed(true);
    tell(code, zone, name);
}

void CentraleAILNK::panicIn(int zone)
{
    Alarms &alarms = m_state.alarms;
    if (zone == 9)
        alarms.auxiliaryZone = true;
    else if (zone >= 1 && zone < int(alarms.zones.size()))
        alarms.zones[zone] = true;
    setAlarmed(true);
    tell(7, zone, QString::number(zone));
}

void CentraleAILNK::endAlarmWhenOver()
{
    const Alarms &alarms = m_state.alarms;
    const auto isAny = [](const auto &marks) {
        return std::ranges::find(marks, true) != marks.end();
    };
    const bool isOver = !m_state.isBatteryBad.value_or(false) && !alarms.intrusion
        && !alarms.tampering && !alarms.auxiliaryZone && !isAny(alarms.zones)
        && !isAny(m_state.channels);
    if (isOver)
        setAlarmed(false);
}

void CentraleAILNK::tell(int code, int marker, const QString &value)
{
    static const struct
    {
        int first;
        int last;
        int text;
        bool isAlarm;
    } events[] = {
        {0, 0, 844, false},
        {2, 2, 843, true},
        {3, 3, 842, true},
        {5, 5, 838, true},
        {6, 6, 837, true},
        {7, 7, 841, true},
        {21, 29, 839, true},
        {31, 39, 840, false},
        {66, 66, 848, false},
        {67, 67, 845, false},
        {68, 68, 847, false},
        {69, 69, 846, false},
        {71, 71, 850, true},
        {73, 73, 844, false},
    };
    if (Disabled || !isMaster())
        return;
    const auto *event = std::ranges::find_if(
        events, [&](auto &each) { return code >= each.first && code <= each.last; });
    const bool isKnown = event != std::end(events);
    emit RaiseAllarm({Clock::now(), isKnown && event->isAlarm, code, value,
        isKnown ? GetLangString(event->text) : QString(), marker});
}

void CentraleAILNK::gatewayOnline()
{
    tell(1, -1, Etichetta);
    showState();
}

void CentraleAILNK::forgetState(Loss reason)
{
    m_state = {};
    events = {};
    setAlarmed(false);
    if (reason != Loss::Refresh)
        tell(2, -1, Etichetta);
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
            + Rows::List{{530, "Etichetta", Edit::Label{20}}} + Rows::states,
        .configuration = Rows::gateway,
    };
    return rows;
}
