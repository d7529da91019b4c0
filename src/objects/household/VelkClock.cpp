/*
 * Shows a date and a time that come either from the computer or from a gateway, and can set the
 * gateway's clock. A one-second timer runs tick(), which announces a change so that the display
 * moves on and, for a gateway, sends the requests when they are due. The answers arrive in
 * frameReceived() and go to takeTime() and takeDate(), which fill m_gateway for the getters.
 * m_askedAt holds the moment of the last request; emptying it makes the next tick ask again.
 */
#include "objects/household/VelkClock.h"

#include "common/Formats.h"
#include "objects/PropertyRow.h"

#include <QLocale>

using namespace Qt::StringLiterals;

namespace {

/// In frames an hour west of UTC is 101.
QString zoneField(int GMT)
{
    // Three digits, filled up with zeros: 1 becomes "001", and -5 becomes 100 + 5, "105".
    return u"%1"_s.arg(GMT < 0 ? 100 - GMT : GMT, 3, 10, '0'_L1);
}

// Reverses zoneField(): "105" gives 100 - 105 = -5. A field that isn't a number counts as 0.
int zoneIn(QStringView field)
{
    const int value = field.toInt();
    return value > 99 ? 100 - value : value;
}

// Empty for a number that is neither Short nor Long; the texts then show dashes even when the date
// or time is known.
std::optional<QLocale::FormatType> formatOf(int format)
{
    if (format == VelkClock::Short)
        return QLocale::ShortFormat;
    if (format == VelkClock::Long)
        return QLocale::LongFormat;
    return {};
}

} // namespace

VelkClock::VelkClock(QObject *parent) : DeviceObject(parent)
{
    connect(&m_timer, &Timer::timeout, this, &VelkClock::tick);
}

QDate VelkClock::GetDate() const
{
    // Even the computer's date needs a connection here; without one the invalid QDate makes
    // dateText() show dashes.
    if (WhichData != Gateway)
        return isConnected() ? Clock::now().date() : QDate();
    return m_gateway.hasDate ? m_gateway.now().date() : QDate();
}

QTime VelkClock::GetTime() const
{
    if (WhichData != Gateway)
        return isConnected() ? Clock::now().time() : QTime();
    return m_gateway.hasTime ? m_gateway.now().time() : QTime();
}

int VelkClock::GetGMT() const
{
    return WhichData != Gateway ? GetTimeZoneBias() : m_gateway.GMT;
}

QString VelkClock::dateText() const
{
    const auto format = formatOf(FormatDate);
    const QDate date = GetDate();
    return date.isValid() && format ? QLocale().toString(date, *format) : u"--/--/----"_s;
}

QString VelkClock::timeText() const
{
    const auto format = formatOf(FormatTime);
    const QTime time = GetTime();
    return time.isValid() && format ? screenTime(time, *format) : u"--,--,--"_s;
}

QList<ServerEntry> VelkClock::gateways() const
{
    return WhichData == Gateway ? DeviceObject::gateways() : QList<ServerEntry>();
}

void VelkClock::connectionOpened()
{
    if (WhichData == Gateway && !qbl()->isNetwork())
        return;
    m_gateway = {};
    m_askedAt = {};
    m_timer.start(1000);
    emit changed();
}

void VelkClock::gatewayIdentified(const QList<int> &)
{
    Attivo = true;
    m_askedAt = {};
    // Asks at once instead of waiting for the timer.
    tick();
}

void VelkClock::tick()
{
    // Attivo keeps requests back until the gateway is identified. The time is asked for before the
    // date, because takeDate() checks the date against the time already received.
    if (WhichData == Gateway && Attivo && isRequestDue()) {
        command(u"*#13**0##"_s, 3);
        command(u"*#13**1##"_s, 3);
        m_askedAt = Clock::monotonic();
    }
    emit changed();
}

bool VelkClock::isRequestDue() const
{
    // Due at first, then after more than ten minutes. Setting the computer's time doesn't disturb
    // the interval, as it is measured on the monotonic clock.
    return !m_askedAt || Clock::monotonic() - *m_askedAt > 600'000;
}

void VelkClock::SetDateTime(const QDateTime &NewDate, int GMT)
{
    if (!isConnected())
        return;
    // Qt counts from Monday as 1 to Sunday as 7. The remainder turns Sunday into "00" and leaves
    // Saturday at "06".
    const QString weekday = u"0%1"_s.arg(NewDate.date().dayOfWeek() % 7);
    command("*#13**#1*"_L1 % weekday % NewDate.toString(u"*dd*MM*yyyy"_s) % "##"_L1);
    // Half past two in the afternoon in zone 1 gives "*#13**#0*14*30*00*001##".
    command("*#13**#0*"_L1 % NewDate.toString(u"hh*mm*ss*"_s) % zoneField(GMT) % "##"_L1);
}

void VelkClock::frameReceived(const Delivery &delivery)
{
    const VelkFrame &frame = delivery.frame;
    if (WhichData != Gateway || frame.who() != u"#13")
        return;
    // What another program has set comes back as it was written: "#0", "#1".
    const QString dimension = frame.dimension().toString().remove(u'#');
    // Dimension 22 passes through both branches, with the time in values 0 to 2 and the date in 5
    // to 7. Dimension 1 has its date in values 1 to 3.
    if (dimension == u"0" || dimension == u"22")
        takeTime(frame);
    if (dimension == u"1" || dimension == u"22")
        takeDate(frame, dimension == u"1" ? 1 : 5);
}

void VelkClock::takeTime(const VelkFrame &frame)
{
    const QTime time(frame.value(0).toInt(), frame.value(1).toInt(), frame.value(2).toInt());
    // A frame that is too short or has an impossible time, such as hour 25, leaves the clock as it
    // was.
    if (frame.count() < 7 || !time.isValid())
        return;
    m_gateway.setTime(time);
    if (frame.count() > 7)
        m_gateway.GMT = zoneIn(frame.value(3));
    emit changed();
}

void VelkClock::takeDate(const VelkFrame &frame, int firstValue)
{
    const auto part = [&](int index) { return frame.value(firstValue + index).toInt(); };
    const QDate date(part(2), part(1), part(0));
    if (!date.isValid())
        return;
    // The time came in a frame before it. At midnight the two may belong to different days: ask
    // again.
    if (firstValue == 1 && m_gateway.hasTime && m_gateway.now().time() >= QTime(23, 59, 55)) {
        // The next tick asks for both again, until the gateway's time has passed midnight.
        // Dimension 22 is exempt, as its time and date come together.
        m_askedAt = {};
        return;
    }
    m_gateway.setDate(date);
    emit changed();
}

void VelkClock::forgetState(Loss reason)
{
    m_gateway = {};
    // A refresh must ask anew even if the last request is less than ten minutes old.
    if (reason == Loss::Refresh)
        m_askedAt = {};
    if (!isConnected())
        m_timer.stop();
    emit changed();
}

DocumentRows VelkClock::documentRows()
{
    // The first text is the name in the document, the second the property or, for Form::Constant,
    // the value itself.
    static constexpr DocumentRow rows[] = {
        {"tipo", "Velkclock", Form::Constant},
        {"index", "Index", Form::Number},
        {"tagstring", "TagString", Form::Hex},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"height", "Height", Form::Decimal},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"width", "Width", Form::Decimal},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"borderstyle", "BorderStyle", Form::Number},
        {"fontname", "Font.Name", Form::Text},
        {"fontcharset", "FontCharset", Form::Number},
        {"fontsize", "Font.Size", Form::Decimal},
        {"forecolor", "ForeColor", Form::Number},
        {"fontitalic", "Font.Italic", Form::Flag},
        {"fontstrikethru", "Font.Strikethru", Form::Flag},
        {"fontunderline", "Font.Underline", Form::Flag},
        {"fontbold", "Font.Bold", Form::Flag},
        {"backcolor", "BackColor", Form::Number},
        {"backstyle", "BackStyle", Form::Number},
        {"formatdate", "FormatDate", Form::Number},
        {"formattime", "FormatTime", Form::Number},
        {"whichdata", "WhichData", Form::Number},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"addressmode", "AddressMode", Form::Number},
        {"systemaddress", "SystemAddress", Form::Number},
    };
    return rows;
}

const PropertyRows &VelkClock::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes()
            + Rows::List{{1636, "FormatDate", Edit::List{{{1637, 0, 2}}}},
                {1639, "FormatTime", Edit::List{{{1640, 0, 2}}}},
                {1632, "BackStyle", Edit::List{{{562, 0, 2}}}}, {1631, "BackColor", Edit::Colour()},
                {1630, "ForeColor", Edit::Colour()}, {567, "Font", Edit::Font()},
                {568, "BorderStyle", Edit::List{{{569, 0, 2}}}}},
        .configuration =
            Rows::gateway + Rows::List{{1633, "WhichData", Edit::List{{{1634, 0, 2}}}}},
    };
    return rows;
}
