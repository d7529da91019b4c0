#include "objects/climate/CentraleT.h"

#include "common/Addresses.h"
#include "common/Temperature.h"
#include "common/document/DocumentElement.h"
#include "common/document/DocumentLines.h"
#include "objects/PropertyRow.h"
#include "objects/climate/Sonda.h"
#include "toolkit/Numbers.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr int minute = 60'000;

/// A temperature that a command may set.
std::optional<QString> settable(double celsius)
{
    if (celsius < 5 || celsius > 40)
        return {};
    return TemperatureField(celsius);
}

/// "1102", heating program 2; nothing when there is no such program.
QString programCode(int mode, int number)
{
    if (mode < 1 || mode > 2 || number < 1 || number > 3)
        return {};
    return (mode == 1 ? "110"_L1 : "210"_L1) + QString::number(number);
}

/// A "what" that tells how the unit works now.
struct Operation
{
    const char *start;
    int size; ///< 0: it has a parameter behind a "#".
    int state;
    int profile;    ///< What all zones are told to do.
    int digits = 0; ///< So many at the end are the parameter.
    int base = 0;   ///< The parameter is a program, counted from here; else a temperature.
};

constexpr Operation operations[] = {
    {"102", 3, 1, 102},
    {"202", 3, 2, 202},
    {"103", 3, 3, 103},
    {"203", 3, 4, 203},
    {"115", 3, 5, 111},
    {"115", 0, 5, 111, 0, 1100},
    {"215", 3, 6, 211},
    {"215", 0, 6, 211, 0, 2100},
    {"13", 5, 7, 111, 3},
    {"23", 5, 8, 211, 3},
    {"110", 4, 9, 111, 1},
    {"112", 4, 9, 111, 1},
    {"312", 4, 9, 111, 1},
    {"210", 4, 10, 211, 1},
    {"212", 4, 10, 211, 1},
    {"12", 4, 11, 111, 2},
    {"22", 4, 12, 211, 2},
    {"110", 0, 13, 110},
    {"210", 0, 14, 210},
    {"112", 0, 15, 110},
    {"312", 0, 15, 110},
    {"212", 0, 16, 210},
};

const Operation *operationNamed(QStringView what)
{
    const bool hasParameter = what.contains(u'#');
    const auto *found = std::ranges::find_if(operations, [&](const Operation &operation) {
        return what.startsWith(QLatin1StringView(operation.start))
            && (hasParameter ? operation.size == 0 : what.size() == operation.size);
    });
    return found == std::end(operations) ? nullptr : found;
}

double parameterOf(const Operation &operation, const VelkFrame &frame)
{
    if (operation.size > 0)
        return LeadingNumber(frame.what().last(operation.digits));
    const QStringView parameter = frame.whatPiece(1);
    if (operation.base == 0)
        return TemperatureValue(parameter);
    return std::max(0.0, LeadingNumber(parameter) - operation.base);
}

constexpr struct
{
    const char *what;
    bool CentraleT::State::*flag;
    bool isSet;
} flags[] = {
    {"20", &CentraleT::State::Status_Blocco_Remoto, true},
    {"21", &CentraleT::State::Status_Blocco_Remoto, false},
    {"22", &CentraleT::State::Status_Probe_OFF, true},
    {"23", &CentraleT::State::Status_Probe_AntiFreeze, true},
    {"24", &CentraleT::State::Status_Probe_Manual, true},
    {"30", &CentraleT::State::Status_Fail, true},
    {"31", &CentraleT::State::Status_Battery_KO, true},
};

} // namespace

CentraleT::CentraleT(QObject *parent) : LabelledDevice(u"Centrale Termoregolazione"_s, parent)
{
    m_later.setSingleShot(true);
    connect(&m_later, &Timer::timeout, this, [this] {
        int untagged = -1;
        askState(untagged, -1);
    });
}

void CentraleT::setTermoType(int type)
{
    m_type = type;
    LoadSkin();
    emit edited();
}

QString CentraleT::skinKey() const
{
    return LabelledDevice::skinKey() + (m_type == For99Zones ? ""_L1 : "_4zone"_L1);
}

int CentraleT::number() const
{
    return JoinDigits({Configuratore_ZA, Configuratore_ZB});
}

/// Empty for an unknown type of unit, which can't be addressed.
QString CentraleT::where() const
{
    if (m_type == For99Zones)
        return u"#0"_s;
    return m_type == For4Zones ? "#0#"_L1 + QString::number(number()) : QString();
}

// Zones and names

bool CentraleT::regulates(int zone) const
{
    const int place = zone - number();
    return m_type == For99Zones || (m_type == For4Zones && place >= 0 && place <= 3);
}

void CentraleT::runBegins(const QList<DeviceObject *> &devices)
{
    m_zones.clear();
    for (const DeviceObject *device : devices) {
        const auto *probe = qobject_cast<const Sonda *>(device);
        if (probe && !probe->isSlave() && regulates(probe->zone())
            && probe->ownGateway().identity() == ownGateway().identity())
            SetZona(probe->zone(), probe->Etichetta, probe->ProbeType);
    }
}

void CentraleT::SetZona(int ZAZB, const QString &Description, int ProbeType)
{
    if (ProbeType == 1 || ZAZB < 0)
        return;
    ThermoZone zone;
    zone.ZoneName = Description;
    zone.ProbeType = ProbeType;
    m_zones.try_emplace(ZAZB, zone);
}

const ThermoZone *CentraleT::GetValZona(int ZAZB) const
{
    const auto found = m_zones.find(ZAZB);
    return found == m_zones.end() ? nullptr : &found->second;
}

ThermoZone *CentraleT::zone(QStringView number)
{
    bool isNumber = false;
    const int ZAZB = number.toInt(&isNumber);
    return isNumber ? const_cast<ThermoZone *>(GetValZona(ZAZB)) : nullptr;
}

std::optional<int> CentraleT::GetTimer4Man() const
{
    if (!m_endOfManual)
        return {};
    const auto minutes = qint64(std::ceil(double(*m_endOfManual - Clock::monotonic()) / minute));
    return minutes < 0 ? std::nullopt : std::optional(int(minutes));
}

bool CentraleT::GetPRGLabels(int TypeLabel, int NumberLabel, QString &Descri) const
{
    if (const QString *label = m_labels.find(TypeLabel, NumberLabel))
        Descri = *label;
    return ProgramLabels::isType(TypeLabel);
}

bool CentraleT::SetPRGLabels(int TypeLabel, int NumberLabel, const QString &Descri)
{
    if (QString *label = m_labels.find(TypeLabel, NumberLabel)) {
        *label = Descri;
        emit edited();
    }
    return ProgramLabels::isType(TypeLabel);
}

// Commands

void CentraleT::send(const QString &frame)
{
    if (hasSeenGateway())
        command(frame);
}

void CentraleT::commandUnit(QStringView what)
{
    if (!where().isEmpty())
        send("*4*"_L1 % what % u'*' % where() % "##"_L1);
}

void CentraleT::writeToUnit(const QString &dimensionAndValues)
{
    if (!where().isEmpty())
        send("*#4*"_L1 % where() % "*#"_L1 % dimensionAndValues % "##"_L1);
}

void CentraleT::SetZoneMode(int ZAZB, int Mode, double Set_Temp)
{
    static constexpr int codes[] = {311, 102, 202, 303, 0, 302};
    if (Mode == Manual) {
        if (const auto temperature = settable(Set_Temp)) {
            send(u"*#4*#%1*#14*%2*3##"_s.arg(ZAZB).arg(*temperature));
            send(u"*#4*%1*14##"_s.arg(ZAZB));
        }
    } else if (Mode >= Automatic && Mode <= GeneralProtection) {
        send(u"*4*%1*#%2##"_s.arg(codes[Mode]).arg(ZAZB));
        send(u"*#4*%1##"_s.arg(ZAZB));
    }
}

void CentraleT::SetZoneFanCoilSpeed(int ZAZB, int Speed)
{
    if (Speed >= 0 && Speed <= 3)
        send(u"*#4*%1*#11*%2##"_s.arg(ZAZB).arg(Speed));
}

void CentraleT::UnLockZone(int ZAZB)
{
    send(u"*4*40*%1##"_s.arg(ZAZB));
    send(u"*#4*%1##"_s.arg(ZAZB));
}

void CentraleT::SetAllZoneManual(double Set_Temp)
{
    if (const auto temperature = settable(Set_Temp))
        writeToUnit("14*"_L1 % *temperature % "*3"_L1);
}

void CentraleT::SetAllZoneManualWithDelay(double Set_Temp, int HH, int MM)
{
    const auto temperature = settable(Set_Temp);
    if (m_type != For4Zones || !temperature)
        return;
    commandUnit(u"312#%1#%2"_s.arg(*temperature).arg(HH));
    writeToUnit(u"32*%1*%2"_s.arg(HH).arg(MM));
}

void CentraleT::UpdateAllZone()
{
    if (!hasSeenGateway())
        return;
    for (const auto &[ZAZB, zone] : m_zones)
        command(u"*#4*%1##"_s.arg(ZAZB), 3);
}

void CentraleT::RunProgrammWeek(int Mode, int NumberPrg)
{
    const QString program = Mode == 0 ? u"3100"_s : programCode(Mode, NumberPrg);
    if (!program.isEmpty())
        commandUnit(program);
}

void CentraleT::RunProgrammFestive(int Mode, int NumberPrg, const QDateTime &EvenDate)
{
    const QString program = programCode(Mode, NumberPrg);
    if (program.isEmpty())
        return;
    commandUnit("315#"_L1 + program);
    writeEndOfHoliday(EvenDate);
}

void CentraleT::RunProgrammVacation(int Mode, int NumberPrg, const QDateTime &EndDate)
{
    const QString program = programCode(Mode, NumberPrg);
    const qint64 days = Clock::now().date().daysTo(EndDate.date());
    if (program.isEmpty() || days < 0 || days > LongestHoliday)
        return;
    commandUnit(QString(QString::number(33000 + days) % u'#' % program));
    writeEndOfHoliday(EndDate);
}

void CentraleT::writeEndOfHoliday(const QDateTime &end)
{
    if (!hasSeenGateway() || where().isEmpty())
        return;
    writeToUnit("30*"_L1 + end.toString(u"dd*MM*yyyy"_s));
    writeToUnit("31*"_L1 + end.toString(u"HH*mm"_s));
    m_endOfHoliday = end;
}

void CentraleT::RunScenario(int Mode, int NumberPrg)
{
    if (m_type != For99Zones)
        return;
    if (Mode == 0)
        commandUnit(u"3200");
    else if ((Mode == 1 || Mode == 2) && NumberPrg >= 1 && NumberPrg <= 16)
        commandUnit(u"%1%2"_s.arg(Mode == 1 ? 12 : 22).arg(NumberPrg, 2, 10, '0'_L1));
}

// Requests

void CentraleT::VerStato(bool send, int &step, int object)
{
    if (!qbl()->isNetwork())
        return;
    CleanUPData();
    if (send)
        askState(step, object);
}

void CentraleT::askSoon()
{
    if (!qbl()->isNetwork())
        return;
    CleanUPData();
    m_later.start(100);
}

StatusInquiry CentraleT::inquiry(BusSystem system) const
{
    // A unit for the whole house knows the zones of the others as well, so it has the last word.
    StatusInquiry result = LabelledDevice::inquiry(system);
    result.turn += m_type == For99Zones;
    return result;
}

std::optional<QString> CentraleT::identity() const
{
    return where();
}

QList<AddressPart> CentraleT::addressParts() const
{
    return m_type == 0 ? QList<AddressPart>() : LabelledDevice::addressParts();
}

void CentraleT::askState(int &step, int object)
{
    const auto askUnit = [&](QLatin1StringView dimension) {
        if (hasSeenGateway() && !where().isEmpty())
            request("*#4*"_L1 % where() % dimension % "##"_L1, u"TERMO"_s, step, object);
    };
    askUnit(""_L1);
    for (const auto &[ZAZB, zone] : m_zones) {
        if (ZAZB > 0)
            request(u"*#4*#%1##"_s.arg(ZAZB, 2, 10, '0'_L1), u"TERMO"_s, step, object);
    }
    askUnit("*30"_L1);
    askUnit("*31"_L1);
    if (m_type == For4Zones)
        askUnit("*32"_L1);
}

QString CentraleT::diagnosticTarget() const
{
    if (m_type == For99Zones)
        return u"#1004*#0"_s;
    return m_type == For4Zones ? "#1004*"_L1 + QString::number(number()) : QString();
}

void CentraleT::GetAID()
{
    // Whatever the type: gateways know this address alone.
    ask(u"*#1004*#0*13##"_s);
}

// What the gateway reports

void CentraleT::forgetState(Loss reason)
{
    m_state = {};
    for (auto &[ZAZB, zone] : m_zones)
        zone.Valido = false;
    if (reason == Loss::Connection)
        m_endOfManual = {};
    LabelledDevice::forgetState(reason);
}

void CentraleT::frameReceived(const Delivery &delivery)
{
    const VelkFrame &frame = delivery.frame;
    if (frame.who() == u"4") {
        if (frame.where() == where())
            followUnit(frame);
        else
            followZone(frame);
    } else if (frame.who() == u"#4") {
        if (frame.where() == where())
            followUnitValue(frame);
        else if (ThermoZone *known = zone(frame.where()))
            known->takeValue(frame);
    } else if (frame.who() == u"#1004") {
        if (m_type == For4Zones ? wholeNumber(frame.where()) == number() : frame.where() == where())
            keepDiagnostic(frame);
    }
}

void CentraleT::followUnit(const VelkFrame &frame)
{
    const auto *flag = std::ranges::find_if(
        flags, [&](const auto &each) { return frame.what() == QLatin1StringView(each.what); });
    if (flag == std::end(flags))
        followOperation(frame);
    else
        m_state.*flag->flag = flag->isSet;
}

void CentraleT::followOperation(const VelkFrame &frame)
{
    const Operation *operation = operationNamed(frame.what());
    if (!operation)
        return;
    m_endOfManual = {};
    m_state.CentralStatus = operation->state;
    m_state.Param_Status = parameterOf(*operation, frame);
    for (auto &[ZAZB, zone] : m_zones) {
        if (ZAZB > 0)
            zone.T_Profile = operation->profile;
    }
    if (m_type == For4Zones && operation->profile == 110) {
        if (const auto own = m_zones.find(number()); own != m_zones.end())
            own->second.holdAt(m_state.Param_Status);
    }
}

void CentraleT::followUnitValue(const VelkFrame &frame)
{
    const auto value = [&frame](int index) { return frame.value(index).toInt(); };
    QDate date = m_endOfHoliday.isValid() ? m_endOfHoliday.date() : Clock::now().date();
    QTime time = m_endOfHoliday.isValid() ? m_endOfHoliday.time() : QTime(0, 0);
    switch (frame.dimension().toInt()) {
    case 30:
        date = QDate(value(2), value(1), value(0));
        break;
    case 31:
        time = QTime(value(0), value(1));
        break;
    case 32:
        m_endOfManual.reset();
        if (const qint64 minutes = value(0) * 60LL + value(1); minutes > 0)
            m_endOfManual = Clock::monotonic() + minutes * minute;
        return;
    default:
        return;
    }
    if (date.isValid() && time.isValid())
        m_endOfHoliday = QDateTime(date, time, Qt::UTC); // No hour is missing there.
}

/// Of the zone's own probe ("7"), or of what the unit tells the zone to do ("#7", and "#7#12" with
/// the number of a unit for 4 zones).
void CentraleT::followZone(const VelkFrame &frame)
{
    bool isNumber = false;
    const int what = frame.whatPiece(0).toInt(&isNumber); // A temperature may follow.
    if (!isNumber)
        return;
    const QList<QStringView> where = frame.pieces(3);
    if (where.size() == 1) {
        if (ThermoZone *known = zone(where[0]))
            known->takeMode(what);
        return;
    }
    const bool isOwn =
        m_type == For99Zones ? where.size() == 2 : where.value(2).toInt() == number();
    if (ThermoZone *known = isOwn ? zone(where[1]) : nullptr)
        known->T_Profile = what;
}

// Documents

namespace {

/// The names of a type, each in an element of its own that ends with the name's number.
template<int Type> struct LabelGroup
{
    static constexpr const char *elements[4] = {
        "programmheat_", "programmcold_", "scenarioheat_", "scenariocold_"};

    static void write(const SheetObject &object, DocumentLines &lines)
    {
        QString label;
        for (int number = 1; number <= ProgramLabels::count(Type); ++number) {
            static_cast<const CentraleT &>(object).GetPRGLabels(Type, number, label);
            lines.hex(row.element + QByteArray::number(number), label);
        }
    }
    static void read(SheetObject &object, const DocumentElement &element)
    {
        const int number = element.name.mid(element.name.indexOf(u'_') + 1).toInt();
        static_cast<CentraleT &>(object).SetPRGLabels(Type, number, element.decodedText());
    }

    static constexpr DocumentGroup group = {write, read};
    static constexpr DocumentRow row = {
        elements[Type - 1], "", Form::Group, DocumentRow::None, &group};
};

} // namespace

DocumentRows CentraleT::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "CentraleT", Form::Constant},
        {"index", "Index", Form::Number},
        {"MaskColor", "MaskColor", Form::Number},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"tagstring", "TagString", Form::Hex},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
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
        {"termotype", "TermoType", Form::Number, DocumentRow::Selector},
        {"configuratore_za", "Configuratore_ZA", Form::Number},
        {"configuratore_zb", "Configuratore_ZB", Form::Number},
        LabelGroup<ProgramLabels::HeatingPrograms>::row,
        LabelGroup<ProgramLabels::HeatingScenarios>::row,
        LabelGroup<ProgramLabels::CoolingPrograms>::row,
        LabelGroup<ProgramLabels::CoolingScenarios>::row,
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
        {"pictureunknow", "PictureUnknow", Form::Picture},
        {"pictureguasto", "PictureGuasto", Form::Picture},
    };
    return rows;
}

namespace {
bool isFor99Zones(const QObject &o)
{
    return o.property("TermoType") == CentraleT::For99Zones;
}
} // namespace

const PropertyRows &CentraleT::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes() + Rows::label(22, true)
            + Rows::fault + Rows::states,
        .configuration = Rows::gateway
            + Rows::List{{1292, "Configuratore_ZB", Edit::List{ValueLists::Digit9}, isFor99Zones},
                {1291, "Configuratore_ZA", Edit::List{ValueLists::Digit9}, isFor99Zones},
                {2058, "CUSTOMPRGLABELST", Edit::Window()}},
    };
    return rows;
}
