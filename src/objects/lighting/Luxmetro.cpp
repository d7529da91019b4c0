/*
 * Follows a probe that reports light, presence or both, as two flags say. VerStato() forgets the
 * readings and asks again; answers and later reports come through frameReceived(), which sorts
 * them by kind and address and hands them to followPresence(), followValue() or showLight().
 * LuxModeStatus, set when the gateway is identified, decides how light is asked for and which
 * frames with light are heeded. m_presenceEnd tells who ends a presence: the timer, the probe or
 * the lighting management.
 */
#include "objects/lighting/Luxmetro.h"

#include "common/Language.h"
#include "objects/BusCall.h"
#include "objects/PropertyRow.h"
#include "skin/SkinReader.h"
#include "skin/SkinValue.h"
#include "toolkit/Numbers.h"
#include "toolkit/Units.h"

using namespace Qt::StringLiterals;

namespace {
/// Gateways that accept this code report the light as lighting management does.
constexpr int LightingManagement = 127;
} // namespace

Luxmetro::Luxmetro(QObject *parent) : PointDevice(parent)
{
    m_presenceTimer.setInterval(1000);
    connect(&m_presenceTimer, &Timer::timeout, this, &Luxmetro::endPresenceWhenDue);
}

void Luxmetro::setShowLux(bool show)
{
    m_showLux = show;
    // skinKey() depends on both flags, so a change of either may call for another skin.
    LoadSkin();
    emit edited();
}

void Luxmetro::setShowPresence(bool show)
{
    m_showPresence = show;
    LoadSkin();
    emit edited();
}

QString Luxmetro::skinKey() const
{
    if (m_showLux == m_showPresence)
        return u"lux_presence_probe_KO_128"_s;
    return m_showLux ? u"lux_probe_KO_164"_s : u"presence_probe_KO_165"_s;
}

bool Luxmetro::SetProp(const SkinValue &value)
{
    if (value.isIn("STDFONT"_L1, "LUX"_L1))
        return SetSkinProp(this, value, "Font."_L1);
    if (!value.isIn("LUX"_L1))
        return PointDevice::SetProp(value);
    if (value.is("FORECOLOR"_L1))
        return SetSkinProp(this, value);
    if (SkinType(value.type) != SkinType::Number || (!value.is("LEFT"_L1) && !value.is("TOP"_L1)))
        return false;
    // LEFT and TOP are percentages of the object's size, which lightPlace() applies. If the text
    // gives no usable number, the earlier percentage stays.
    int &percent = value.is("LEFT"_L1) ? m_lightPercent.rx() : m_lightPercent.ry();
    percent = RoundEven(LeadingNumber(value.text)).value_or(percent);
    return true;
}

ShownPicture Luxmetro::shownPicture() const
{
    switch (m_status) {
    case On:
        return {PictureOn, skinFile(u"ON"_s), Look::On};
    case Off:
        return {PictureOff, skinFile(u"OFF"_s), Look::Off};
    default:
        return {PictureUnknow, skinFile(u"UNKNOWN"_s), Look::Unknown};
    }
}

QString Luxmetro::shownText() const
{
    if (!m_showLux || m_status != On)
        return PointDevice::shownText();
    // lightText() puts the unit on a second line for the view; here the two are joined, as in "350
    // LUX".
    const QString light = lightText().replace(u'\n', u' ');
    if (!m_showPresence)
        return light;
    const QString presence = GetLangString(m_isSomebodyThere ? 876 : 877);
    return light % ", "_L1 % GetLangString(1917) % u' ' % presence;
}

QString Luxmetro::lightText() const
{
    return (m_light.isEmpty() ? u"?"_s : m_light) + "\nLUX"_L1;
}

QPointF Luxmetro::lightPlace() const
{
    // At a width of 1200 twips, 25 percent gives 300.
    return {Width() * m_lightPercent.x() / 100, Height() * m_lightPercent.y() / 100};
}

QRectF Luxmetro::presenceMark() const
{
    // In the middle of the right half, some way above the lower edge.
    const bool isSmall = TipoIMM() == StatePicture::Small;
    // A fifteenth of the height, cut down to whole pixels. A Small picture 40 pixels high has a
    // unit of 2, hence a mark of 8 pixels with its middle at 40 - 6 - 2 = 32.
    const double unit = toTwips(int(Height() / 15 / TwipsPerPixel));
    const double side = unit * (isSmall ? 4 : 3);
    const double middle = Height() - 3 * unit - (isSmall ? toTwips(2) : 0);
    return {Width() * 3 / 4 - side / 2, middle - side / 2, side, side};
}

void Luxmetro::VerStato(bool send, int &step, int object)
{
    if (!qbl()->isNetwork())
        return;
    // Stands before the next check, so that a probe that isn't asked loses its old readings too.
    forgetReadings(Unknown);
    if (IsMasterAllarm == 1 || !send)
        return;
    if (m_showPresence) {
        // Dimension 5 shows that the probe is there; 7 brings the hold time that
        // endPresenceWhenDue() needs.
        request("*#1*"_L1 % address.where() % "*5##"_L1, u"ILL"_s, step, object);
        request("*#1*"_L1 % address.where() % "*7##"_L1, u"ILL"_s, step, object);
    }
    if (m_showLux)
        request(lightRequest(), u"ILL"_s, step, object);
}

QString Luxmetro::lightRequest() const
{
    // For the address "15" the two forms are "*#24*1000#4#00#0#8*18#15##" and "*#1*15*6##". Mode
    // 0, before the gateway is identified, takes the second, as mode 1 does.
    return LuxModeStatus == 2 ? "*#24*1000#4#00#0#8*18#"_L1 % address.where() % "##"_L1
                              : "*#1*"_L1 % address.where() % "*6##"_L1;
}

std::optional<QString> Luxmetro::configuration() const
{
    return u"%1|%2|%3"_s.arg(address.identity()).arg(m_showLux).arg(m_showPresence);
}

void Luxmetro::joinGateway(ServerEntry &gateway)
{
    // Entered once, even if another probe has already added it to the same gateway.
    if (!gateway.RequestKO.contains(LightingManagement))
        gateway.RequestKO.append(LightingManagement);
}

void Luxmetro::gatewayIdentified(const QList<int> &acceptedKO)
{
    const int mode = acceptedKO.contains(LightingManagement) ? 2 : 1;
    // The new mode is stored before lightRequest() reads it, so the request below has the new
    // form. Only the step from 1 to 2 asks; from 0, where forgetState() puts it, nothing is sent
    // here.
    const bool isNews = std::exchange(LuxModeStatus, mode) == 1 && mode == 2;
    // Until now it was asked for in the form that the gateway doesn't report changes in.
    if (isNews && m_showLux && isMaster())
        ask(lightRequest());
}

void Luxmetro::frameReceived(const Delivery &delivery)
{
    const VelkFrame &frame = delivery.frame;
    if (frame.count() < 4)
        return;
    const QStringView who = frame.who();
    if (who == u"24") {
        // A number from 1000 on loses its thousand, so 1005 and 5 both mean group "#5".
        const int group = frame.pieces(3).value(3).toInt();
        const QString where = u'#' % QString::number(group >= 1000 ? group - 1000 : group);
        if (address.hears(BusCall(where), {}))
            followPresence(frame.whatPiece(0), PresenceEnd::LightingManagement);
    } else if (who == u"1") {
        if (address.hears(BusCall(frame.where()), {}))
            followPresence(frame.whatPiece(0), PresenceEnd::Probe);
    } else if (who == u"#24") {
        // The light point follows the dimension: "18#15", "18#15#4#05".
        const QStringView field = frame.dimension();
        // Splits at the first '#': "18#15#4#05" gives the dimension 18 and the point "15#4#05".
        const qsizetype end = field.indexOf(u'#');
        if (LuxModeStatus == 2 && end >= 0 && field.first(end) == u"18"
            && address.hears(BusCall(field.mid(end + 1)), {}))
            showLight(frame.value(0).toString());
    } else if ((who == u"#1" || who == u"#1001") && address.hears(BusCall(frame.where()), {})) {
        if (who == u"#1001")
            keepDiagnostic(frame);
        else
            followValue(frame);
    }
}

void Luxmetro::followPresence(QStringView what, PresenceEnd reportedBy)
{
    // The codes differ by source: 5 and 6 begin and end a presence for the lighting management, 34
    // and 39 for the probe. Other codes return before they can change m_presenceEnd.
    const bool isManaged = reportedBy == PresenceEnd::LightingManagement;
    const bool begins = what == (isManaged ? u"5" : u"34");
    const bool ends = what == (isManaged ? u"6" : u"39");
    if (!m_showPresence || (!begins && !ends))
        return;
    // Whoever reports the end replaces the timer. The lighting management takes over with its
    // first begin or end, the probe with its first end and only from the timer. Once the
    // management has taken over, the probe's 39 ends nothing until forgetState() resets this.
    if (isManaged || (ends && m_presenceEnd == PresenceEnd::HoldTime)) {
        m_presenceEnd = reportedBy;
        m_presenceTimer.stop();
    }
    if (ends) {
        if (m_presenceEnd == reportedBy)
            endPresence();
        return;
    }
    m_isSomebodyThere = true;
    m_lastPresence = Clock::monotonic();
    m_status = On;
    emit changed();
    log(u"PRESENCE"_s, u"1"_s, {}, u"SOMEONE"_s);
    // A running timer needs no restart: it compares with m_lastPresence, which has just moved on.
    if (m_presenceEnd == PresenceEnd::HoldTime && !m_presenceTimer.isActive())
        m_presenceTimer.start();
}

void Luxmetro::endPresence()
{
    m_presenceTimer.stop();
    m_isSomebodyThere = false;
    // With light on show the status stays, because On also stands for the measured light.
    if (!m_showLux)
        m_status = Off;
    emit changed();
    log(u"PRESENCE"_s, u"0"_s, {}, u"NOBODY"_s);
}

void Luxmetro::endPresenceWhenDue()
{
    // Seconds since the last sign of presence, compared with the hold time and a quarter of it: 60
    // gives 75.
    const qint64 elapsed = (Clock::monotonic() - m_lastPresence) / 1000;
    if (elapsed >= RoundEven(m_holdTime * 1.25))
        endPresence();
}

void Luxmetro::followValue(const VelkFrame &frame)
{
    if (frame.dimension() == u"5" && m_showPresence) {
        // Only that it answers counts: the probe is there.
        m_status = m_showLux || m_isSomebodyThere ? On : Off;
        emit changed();
    } else if (frame.dimension() == u"7" && m_showPresence) {
        // Hours, minutes and seconds: 0, 5 and 30 make 330.
        const double seconds = LeadingNumber(frame.value(0)) * 3600
            + LeadingNumber(frame.value(1)) * 60 + LeadingNumber(frame.value(2));
        m_holdTime = RoundEven(seconds).value_or(m_holdTime);
    } else if (frame.dimension() == u"6" && m_showLux && LuxModeStatus != 2) {
        // Not reached in mode 2, where the light comes in "#24" frames.
        showLight(frame.value(0).toString());
    }
}

void Luxmetro::showLight(const QString &value)
{
    if (!m_showLux)
        return;
    // An empty value keeps the last light on show; the probe still counts as On.
    if (!value.isEmpty())
        m_light = value;
    m_status = On;
    emit changed();
    log(u"LUX"_s, value, u"LUX"_s, {});
}

void Luxmetro::forgetReadings(State state)
{
    // Left running, the timer could report the end of a presence that is already forgotten.
    m_presenceTimer.stop();
    m_isSomebodyThere = false;
    m_light.clear();
    m_status = state;
    emit changed();
}

void Luxmetro::forgetState(Loss reason)
{
    // After the loss of the gateway the probe is unknown, but the mode and the source of the end
    // are kept. Other losses turn it Off and reset both, to be learnt again. The hold time stays
    // until dimension 7 brings another.
    forgetReadings(reason == Loss::Gateway ? Unknown : Off);
    if (reason != Loss::Gateway) {
        LuxModeStatus = 0;
        m_presenceEnd = PresenceEnd::HoldTime;
    }
}

void Luxmetro::log(
    const QString &record, const QString &value, const QString &unit, const QString &state) const
{
    logActivity(record, address.logFields(), value, unit, state);
}

DocumentRows Luxmetro::documentRows()
{
    // The mode, the hold time and the readings have no row, as they come from the gateway while
    // running.
    static constexpr DocumentRow rows[] = {
        {"tipo", "LUX", Form::Constant},
        {"index", "Index", Form::Number},
        {"MaskColor", "MaskColor", Form::Number},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"tagstring", "TagString", Form::Hex},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"levelqbl", "LivelloQBL", Form::Decimal},
        {"addinterfaceqbl", "AddInterFaceQBL", Form::Decimal},
        {"configuratore_a", "Configuratore_A", Form::Number},
        {"configuratore_pl", "Configuratore_PL", Form::Number},
        {"configuratore_g1", "Configuratore_G1", Form::Number},
        {"configuratore_g2", "Configuratore_G2", Form::Number},
        {"configuratore_g3", "Configuratore_G3", Form::Number},
        {"gruppi", "Gruppi", Form::Text},
        {"sensormode", "SensorMode", Form::Number},
        {"showlux", "ShowLux", Form::Flag, DocumentRow::Selector},
        {"showpresence", "ShowPresence", Form::Flag, DocumentRow::Selector},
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
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
        {"pictureunknow", "PictureUnknow", Form::Picture},
        {"pictureguasto", "PictureGuasto", Form::Picture},
    };
    return rows;
}

const PropertyRows &Luxmetro::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes()
            + Rows::List{{567, "Font", Edit::Font()}} + Rows::fault + Rows::states,
        .configuration = Rows::level + Rows::gateway
            + Rows::List{{1838, "Gruppi", Edit::Groups()},
                {621, "Configuratore_PL", Edit::List{ValueLists::Addr15}},
                {622, "Configuratore_A", Edit::List{ValueLists::Digit10}}},
    };
    return rows;
}
