#include "objects/climate/Sonda.h"

#include "common/Addresses.h"
#include "common/Language.h"
#include "common/Temperature.h"
#include "objects/PropertyRow.h"
#include "objects/SkinPart.h"
#include "skin/SkinValue.h"
#include "toolkit/Numbers.h"

using namespace Qt::StringLiterals;

Sonda::Sonda(QObject *parent) : LabelledDevice(u"Sonda"_s, parent) { }

int Sonda::zone() const
{
    return JoinDigits({Configuratore_ZA, Configuratore_ZB});
}

QString Sonda::probeNumber() const
{
    return QString::number(JoinDigits({Configuratore_SLA, Configuratore_ZA, Configuratore_ZB}));
}

QString Sonda::externalNumber() const
{
    return QString::number(Configuratore_ZA * 100LL);
}

QString Sonda::diagnosticTarget() const
{
    if (isExternal())
        return "#1004*"_L1 + externalNumber();
    // Here a slave is written with all its digits.
    return isSlave()
        ? u"#1004*%1%2%3"_s.arg(Configuratore_SLA).arg(Configuratore_ZA).arg(Configuratore_ZB)
        : "#1004*"_L1 + zoneNumber();
}

QString Sonda::skinState(Look look) const
{
    return LabelledDevice::skinState(look)
        + (isExternal()     ? "_EXTERNAL"_L1
                : isSlave() ? "_SLAVE"_L1
                            : "_MASTER"_L1);
}

QString Sonda::caption() const
{
    if (look() == Look::On && m_readings.isMeasured)
        return TemperatureText(T_Measure());
    return GetLangString(1505).replace("%1"_L1, "??"_L1);
}

QString Sonda::shownText() const
{
    if (look() != Look::On)
        return LabelledDevice::shownText();
    if (!hasFan() || FAN_Mode() < 0)
        return caption();
    const QString speed = FAN_Mode() == 0 ? u"A"_s : QString::number(FAN_Mode());
    return caption() % ", "_L1 % GetLangString(2053) % u' ' % speed;
}

std::optional<QString> Sonda::identity() const
{
    return stateRequest();
}

std::optional<QString> Sonda::configuration() const
{
    if (ProbeType < Normal || ProbeType > FanCoil)
        return {};
    return u"%1|%2|%3"_s.arg(Configuratore_ZA).arg(Configuratore_ZB).arg(isExternal());
}

QList<AddressPart> Sonda::addressParts() const
{
    if (isExternal())
        return {{GetLangString(2532), QString::number(Configuratore_ZA)}};
    return DeviceObject::addressParts();
}

/// What follows "*#4*".
QString Sonda::stateRequest() const
{
    if (isExternal())
        return externalNumber() + "*15#1"_L1;
    return isSlave() ? u'0' % zoneNumber() % "*0"_L1 : zoneNumber();
}

void Sonda::VerStato(bool send, int &step, int object)
{
    if (!qbl()->isNetwork())
        return;
    show(Look::Unknown);
    if (!send)
        return;
    request("*#4*"_L1 % stateRequest() % "##"_L1, u"TERMO"_s, step, object);
    if (hasFan()) {
        request(
            "*#4*"_L1 % stateRequest().section(u'*', 0, 0) % "*11##"_L1, u"TERMO"_s, step, object);
    }
}

void Sonda::frameReceived(const Delivery &delivery)
{
    const VelkFrame &frame = delivery.frame;
    if (frame.who() == u"#1004") {
        const QString own = diagnosticTarget().section(u'*', 1);
        const bool isText = isSlave() && !isExternal();
        if (isText ? frame.where() == own : wholeNumber(frame.where()) == own.toInt())
            keepDiagnostic(frame);
    } else if (frame.who() == u"4") {
        if (frame.where() == zoneNumber())
            m_readings.T_Mode = LeadingInt(frame.what());
    } else if (frame.who() != u"#4") {
        return;
    } else if (isExternal()) {
        if (frame.dimension() == u"15" && frame.where() == externalNumber())
            takeTemperature(frame.value(1));
    } else if (isSlave()) {
        if (frame.dimension() == u"0" && frame.where() == probeNumber()
            && frame.where() != zoneNumber() && frame.value(0).size() == 4)
            takeTemperature(frame.value(0));
    } else if (frame.where() == zoneNumber()) {
        followZone(frame);
    }
}

void Sonda::followZone(const VelkFrame &frame)
{
    const QStringView value = frame.value(0);
    if (value.isEmpty())
        return;
    const bool isTemperature = value.size() == 4;
    if (frame.dimension() == u"0" && isTemperature) {
        takeTemperature(value);
    } else if (frame.dimension() == u"14" && isTemperature) {
        m_readings.T_SetPoint = TemperatureValue(value);
    } else if (frame.dimension() == u"12" && isTemperature) {
        m_readings.T_SetPoint_OffSet = TemperatureValue(value);
    } else if (frame.dimension() == u"13") {
        m_readings.T_Offset = LeadingInt(value);
    } else if (frame.dimension() == u"11" && hasFan()) {
        m_readings.FAN_Mode = LeadingInt(value);
        emit changed();
    }
}

void Sonda::takeTemperature(QStringView field)
{
    if (field.isEmpty())
        return;
    m_readings.T_Measure = TemperatureValue(field);
    m_readings.isMeasured = true;
    log();
    show(Look::On);
    emit changed();
}

void Sonda::log() const
{
    const QString ZA = QString::number(Configuratore_ZA);
    const QString slave = isSlave() ? QString::number(Configuratore_SLA) : QString();
    const QStringList address = isExternal()
        ? QStringList{{}, ZA, {}, {}}
        : QStringList{{}, ZA + QString::number(Configuratore_ZB), slave, {}};
    logActivity(u"TEMPERATURE"_s, address, TemperatureNumber(T_Measure()), u"°C"_s,
        isExternal() ? u"EXTERNAL"_s : QString());
}

void Sonda::forgetState(Loss reason)
{
    m_readings = {};
    LabelledDevice::forgetState(reason);
    emit changed();
}

bool Sonda::SetProp(const SkinValue &value)
{
    static constexpr SkinPart parts[] = {
        {"TEMPERATURE/"_L1, "lblTemp."_L1},
        {"STDFONT/TEMPERATURE/"_L1, "lblTemp.Font."_L1},
        {"SPEEDAFANCOIL/"_L1, "lblFAN."_L1},
        {"STDFONT/SPEEDAFANCOIL/"_L1, "lblFAN.Font."_L1},
        {"SPEED1FANCOIL/"_L1, "shpFan1."_L1},
        {"SPEED2FANCOIL/"_L1, "shpFan2."_L1},
        {"SPEED3FANCOIL/"_L1, "shpFan3."_L1},
    };
    static const QStringList places{u"LEFT"_s, u"TOP"_s, u"WIDTH"_s, u"HEIGHT"_s};
    const bool isPlace = places.contains(value.name, Qt::CaseInsensitive);
    const bool isFan = value.parent.startsWith("SPEED"_L1, Qt::CaseInsensitive);
    // Whatever their type, the places of fan marks are plain numbers.
    SkinValue read = value;
    if (isFan && isPlace)
        read.type = int(SkinType::Number);
    return SetPartProp(this, parts, read) || LabelledDevice::SetProp(value);
}

DocumentRows Sonda::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "Sonda", Form::Constant},
        {"index", "Index", Form::Number},
        {"MaskColor", "MaskColor", Form::Number},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"tagstring", "TagString", Form::Hex},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"configuratore_za", "Configuratore_ZA", Form::Number},
        {"configuratore_zb", "Configuratore_ZB", Form::Number},
        {"configuratore_mod", "Configuratore_MOD", Form::Number},
        {"configuratore_sla", "Configuratore_SLA", Form::Number},
        {"TipoIMM", "TipoIMM", Form::Number},
        {"height", "Height", Form::Decimal},
        {"left", "Left", Form::Decimal},
        {"FontBold", "Font.Bold", Form::Flag},
        {"FontItalic", "Font.Italic", Form::Flag},
        {"FontName", "Font.Name", Form::Text},
        {"fontcharset", "FontCharset", Form::Number},
        {"FontSize", "Font.Size", Form::Decimal},
        {"FontStrikethru", "Font.Strikethru", Form::Flag},
        {"FontUnderline", "Font.Underline", Form::Flag},
        {"top", "Top", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"width", "Width", Form::Decimal},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"addressmode", "AddressMode", Form::Number},
        {"systemaddress", "SystemAddress", Form::Number},
        {"probetype", "ProbeType", Form::Number},
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
        {"pictureunknow", "PictureUnknow", Form::Picture},
        {"pictureguasto", "PictureGuasto", Form::Picture},
    };
    return rows;
}

namespace {
bool isOutdoors(const QObject &o)
{
    return o.property("ProbeType") == 1;
}
bool isIndoors(const QObject &o)
{
    return !isOutdoors(o);
}
bool hasNoLocalControl(const QObject &o)
{
    return isOutdoors(o) || o.property("ProbeType") == 2;
}
} // namespace

const PropertyRows &Sonda::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes()
            + Rows::List{{567, "Font", Edit::Font()}} + Rows::label(22, true) + Rows::fault
            + Rows::states,
        .configuration = Rows::gateway
            + Rows::List{{1294, "Configuratore_SLA", Edit::List{ValueLists::Module8}, isOutdoors},
                {1293, "Configuratore_MOD", Edit::List{ValueLists::Sla}, hasNoLocalControl},
                {1292, "Configuratore_ZB", Edit::List{ValueLists::Digit9}, isOutdoors},
                {1291, "Configuratore_ZA", Edit::List{ValueLists::Digit9}, nullptr, isIndoors},
                {2041, "Configuratore_ZA", Edit::List{ValueLists::Digit9}, nullptr, isOutdoors},
                {2037, "ProbeType", Edit::List{{{2038, 0}, {2040, 2}}}, nullptr, isIndoors},
                {2037, "ProbeType", Edit::List{{{2039, 1}}}, Rows::always, isOutdoors}},
    };
    return rows;
}
