#include "objects/energy/Contaimpulsi.h"

#include "common/Language.h"
#include "common/document/DocumentElement.h"
#include "common/document/DocumentLines.h"
#include "objects/PropertyRow.h"
#include "toolkit/Clock.h"

using namespace Qt::StringLiterals;

namespace {

const QString startUpdates = u"#1200#1*255"_s;
const QString stopUpdates = u"#1200#1*0"_s;

/// How the meters of a family are asked.
struct FamilyFrames
{
    const char *skinName;
    int presentValue; ///< 0: it comes by itself, once started.
    int hoursOfDay;
    int hoursOfMonth;
    int daysOfMonth;
    int daysOfOldMonth; ///< A year ago and before; 0: they are not kept.
};

constexpr FamilyFrames families[] = {
    {"", 0, 0, 53, 56, 0}, // A family of a later version.
    {"_ENERGY", 0, 57, 58, 59, 510},
    {"_GAS", 1130, 52, 53, 56, 0},
    {"_HEAT", 1132, 52, 53, 56, 0},
    {"_WATER", 1134, 52, 53, 56, 0},
    {"_DHW", 1134, 52, 53, 56, 0},
};

const FamilyFrames &familyOf(int number)
{
    return families[number > 0 && number < int(std::size(families)) ? number : 0];
}

int monthsBetween(const QDate &from, const QDate &to)
{
    return (to.year() - from.year()) * 12 + to.month() - from.month();
}

} // namespace

Contaimpulsi::Contaimpulsi(QObject *parent) : LabelledDevice(u"ContaImpulsi"_s, parent) { }

QString Contaimpulsi::skinState(Look look) const
{
    return LabelledDevice::skinState(look) + QLatin1StringView(familyOf(TariffFamilies).skinName);
}

// The meters

const Contaimpulsi::Meter *Contaimpulsi::meter(int number) const
{
    return number < 1 || number > GetInterfaceNumber() ? nullptr : &m_meters[size_t(number - 1)];
}

Contaimpulsi::Meter *Contaimpulsi::meter(int number)
{
    return const_cast<Meter *>(std::as_const(*this).meter(number));
}

const MeterInterface *Contaimpulsi::GetInterface(int IdInterface) const
{
    const Meter *found = meter(IdInterface);
    return found ? &found->interface : nullptr;
}

void Contaimpulsi::SetInterface(const MeterInterface &interface)
{
    m_meters.push_back({interface});
    emit edited();
}

void Contaimpulsi::EraseInterface()
{
    m_meters.clear();
    emit edited();
}

QList<MeterInterface> Contaimpulsi::interfaces() const
{
    QList<MeterInterface> result;
    for (const Meter &meter : m_meters)
        result.append(meter.interface);
    return result;
}

void Contaimpulsi::setInterfaces(const QList<MeterInterface> &interfaces)
{
    if (std::ranges::equal(interfaces, this->interfaces()))
        return;
    m_meters.clear();
    for (const MeterInterface &interface : interfaces)
        m_meters.push_back({interface});
    emit edited();
}

const MeterHistory::Day *Contaimpulsi::GetData_D(int IndexInterface) const
{
    const Meter *found = meter(IndexInterface);
    return found ? &found->history.day : nullptr;
}

const MeterHistory::Month *Contaimpulsi::GetData_M(int IndexInterface) const
{
    const Meter *found = meter(IndexInterface);
    return found ? &found->history.month : nullptr;
}

const MeterHistory::Year *Contaimpulsi::GetData_Y(int IndexInterface) const
{
    const Meter *found = meter(IndexInterface);
    return found ? &found->history.year : nullptr;
}

// Requests

QString Contaimpulsi::question(const Meter &meter, const QString &dimension)
{
    return "*#18*"_L1 % meter.where() % u'*' % dimension % "##"_L1;
}

void Contaimpulsi::askFor(const Meter &meter, const QString &dimension)
{
    command(question(meter, dimension));
}

void Contaimpulsi::askForSeries(const Meter &meter, int what, const QString &period)
{
    if (what != 0)
        command(u"*18*%1#%2*%3##"_s.arg(QString::number(what), period, meter.where()));
}

void Contaimpulsi::askForMonth(const Meter &meter, const QDate &date)
{
    // The present month by this day, another one by its name.
    askFor(meter,
        date == Clock::now().date() ? u"53"_s
                                    : u"52#%1#%2"_s.arg(date.year() % 100).arg(date.month()));
}

void Contaimpulsi::RefreshData(int IndexInterface, int WhichView, const QDate &DateRef)
{
    Meter *asked = meter(IndexInterface);
    if (!asked || !DateRef.isValid())
        return;
    if (WhichView == DayView)
        refreshDay(*asked, DateRef);
    else if (WhichView == MonthView)
        refreshMonth(*asked, DateRef);
    else if (WhichView == YearView)
        refreshYear(*asked, DateRef);
}

void Contaimpulsi::beginToday(int IndexInterface)
{
    if (Meter *begun = meter(IndexInterface))
        begun->history.beginDay(Clock::now().date());
}

void Contaimpulsi::refreshDay(Meter &meter, const QDate &date)
{
    const FamilyFrames &family = familyOf(TariffFamilies);
    meter.history.beginDay(date);
    if (date == Clock::now().date() && family.hoursOfDay != 0) {
        if (TariffFamilies == Energy)
            setWished(question(meter, startUpdates), true);
        askFor(meter, family.presentValue ? QString::number(family.presentValue) : startUpdates);
        askFor(meter, u"54"_s);
    }
    askForSeries(meter, family.hoursOfDay, u"%1#%2"_s.arg(date.month()).arg(date.day()));
}

void Contaimpulsi::refreshMonth(Meter &meter, const QDate &date)
{
    const FamilyFrames &family = familyOf(TariffFamilies);
    const QString month = QString::number(date.month());
    const bool isOld = monthsBetween(date, Clock::now().date()) >= 12;
    meter.history.beginMonth(date);
    askForMonth(meter, date);
    askForSeries(meter, isOld ? family.daysOfOldMonth : family.daysOfMonth, month);
    askForSeries(meter, family.hoursOfMonth, month);
}

void Contaimpulsi::refreshYear(Meter &meter, const QDate &date)
{
    meter.history.beginYear(date);
    for (int month = 0; month < 12; ++month)
        askForMonth(meter, date.addMonths(-month));
}

void Contaimpulsi::RefreshV_Ist_NoElett(int IndexInterface)
{
    const Meter *asked = meter(IndexInterface);
    if (const int dimension = familyOf(TariffFamilies).presentValue; asked && dimension != 0)
        askFor(*asked, QString::number(dimension));
}

void Contaimpulsi::ResetAutoUpdate()
{
    for (Meter &meter : m_meters) {
        meter.history.day.V_Ist = -1;
        if (!isWished(question(meter, startUpdates)))
            continue;
        setWished(question(meter, startUpdates), false);
        askFor(meter, stopUpdates);
    }
}

void Contaimpulsi::GetDiagnostic()
{
    for (const Meter &meter : m_meters) {
        if (meter.interface.Address >= 1)
            ask("*#1018*"_L1 % meter.where() % "*7##"_L1);
    }
}

QString Contaimpulsi::GetDiagnosticValue(int IndexInterface) const
{
    const Meter *found = meter(IndexInterface);
    return found ? found->DiagnosticValue : QString();
}

// What the gateway reports

void Contaimpulsi::frameReceived(const Delivery &delivery)
{
    const VelkFrame &frame = delivery.frame;
    if ((frame.who() != u"#18" && frame.who() != u"#1018") || frame.count() < 5)
        return;
    for (Meter &meter : m_meters) {
        if (frame.where() != meter.where())
            continue;
        if (frame.who() == u"#1018") {
            if (frame.dimension() == u"7")
                meter.DiagnosticValue = frame.value(0).toString();
            continue;
        }
        meter.history.take(frame, TariffFamilies == Energy);
        const bool hasStopped = frame.pieces(3)[0] == u"1200" && frame.value(0).toInt() == 0
            && !frame.value(0).isEmpty();
        if (hasStopped && isWished(question(meter, startUpdates)))
            askFor(meter, startUpdates);
        return; // A second one with the same address gets no values.
    }
}

void Contaimpulsi::gatewayOnline()
{
    show(Look::On);
}

QList<AddressPart> Contaimpulsi::addressParts() const
{
    QList<AddressPart> parts;
    for (const Meter &meter : m_meters) {
        parts.append({GetLangString(2574),
            u"%1 %2"_s.arg(meter.interface.Address).arg(meter.interface.Description)});
    }
    return parts;
}

void Contaimpulsi::forgetState(Loss reason)
{
    if (reason == Loss::Refresh)
        return;
    for (Meter &meter : m_meters)
        meter = {meter.interface};
    LabelledDevice::forgetState(reason);
}

void Contaimpulsi::renumberTariffs(const std::function<int(int)> &newNumber)
{
    for (Meter &meter : m_meters)
        meter.interface.TariffID = newNumber(meter.interface.TariffID);
}

// Documents

namespace {

void writeInterfaces(const SheetObject &object, DocumentLines &lines)
{
    const auto &meters = static_cast<const Contaimpulsi &>(object);
    for (int id = 1; id <= meters.GetInterfaceNumber(); ++id) {
        const MeterInterface &meter = *meters.GetInterface(id);
        lines.attributes("interface",
            {{"id", QByteArray::number(id)}, {"address", QByteArray::number(meter.Address)},
                {"description", UnicodeToHex(meter.Description)},
                {"unit", QByteArray::number(meter.Unit)},
                {"magnitudetype", QByteArray::number(meter.MagnitudeType)},
                {"tariffid", QByteArray::number(meter.TariffID)}});
    }
}

void readInterface(SheetObject &object, const DocumentElement &element)
{
    static_cast<Contaimpulsi &>(object).SetInterface({
        .Address = element.attribute("address"_L1).toInt(),
        .Description = element.decoded(element.attribute("description"_L1)),
        .Unit = element.attribute("unit"_L1).toInt(),
        .MagnitudeType = element.attribute("magnitudetype"_L1).toInt(),
        .TariffID = element.attribute("tariffid"_L1).toInt(),
    });
}

} // namespace

DocumentRows Contaimpulsi::documentRows()
{
    static constexpr DocumentGroup interfaces = {writeInterfaces, readInterface};
    static constexpr DocumentRow rows[] = {
        {"tipo", "ContaImpulsi", Form::Constant},
        {"index", "Index", Form::Number},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"MaskColor", "MaskColor", Form::Number},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"tagstring", "TagString", Form::Hex},
        {"TipoIMM", "TipoIMM", Form::Number},
        {"height", "Height", Form::Decimal},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"width", "Width", Form::Decimal},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"addressmode", "AddressMode", Form::Number},
        {"systemaddress", "SystemAddress", Form::Number},
        {"tarifffamilies", "TariffFamilies", Form::Number},
        {"interface", "", Form::Group, DocumentRow::None, &interfaces},
        {"pictureunknown", "PictureUNKNOWN", Form::Picture},
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
    };
    return rows;
}

const PropertyRows &Contaimpulsi::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes() + Rows::switched,
        .configuration = Rows::gateway + Rows::List{{2156, "CUSTOMCONTAIMPULSI", Edit::Window()}},
    };
    return rows;
}
