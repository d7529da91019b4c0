#include "project/validation/ValidationRules.h"

#include "common/Addresses.h"
#include "common/Language.h"
#include "objects/BusAddress.h"
#include "objects/airconditioning/IrSplit.h"
#include "objects/buttons/GatewayScript.h"
#include "objects/buttons/SendVelk.h"
#include "objects/climate/CentraleT.h"
#include "objects/climate/Sonda.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/household/ElettroDLNK.h"
#include "objects/household/PPTSTAT.h"
#include "objects/sound/Sorgente.h"
#include "project/Project.h"
#include "project/validation/GatewayRecord.h"
#include "project/validation/SoundSystemCheck.h"
#include "toolkit/Members.h"

using namespace Qt::StringLiterals;

QString IssueDetail::of(const DeviceObject &device) const
{
    QString result = text == 0 ? QString() : GetLangString(text);
    result += QLatin1StringView(label);
    int place = 0;
    for (const QString &name : QString(properties).split(u' ', Qt::SkipEmptyParts)) {
        const QVariant value = GetProp(&device, name).value_or(QVariant());
        const QString shown = values ? ValueLists::text(*values, value.toInt()) : value.toString();
        if (shown.isEmpty() && emptyText != 0)
            return GetLangString(emptyText);
        const QString gap = u'%' + QString::number(++place);
        if (result.contains(gap))
            result.replace(gap, shown);
        else
            result += shown;
    }
    return result;
}

namespace {

const ValueList groups{{714, 0}}; // "None"
const ValueList lightMedium{{478, 0, 2}};
const ValueList shutterMedium{{497, 0, 2}};

constexpr IssueDetail value(const char *label, const char *property, const ValueList &values)
{
    return {.label = label, .properties = property, .values = &values};
}
constexpr IssueDetail value(int text, const char *property)
{
    return {text, "=", property};
}
constexpr IssueDetail zones{2076, "", "Configuratore_ZA Configuratore_ZB"};
constexpr IssueDetail notes{505, "", "TagString", nullptr, 504};

// Conditions

template<typename Kind> Kind &as(const CheckedObject &object)
{
    return static_cast<Kind &>(object.device);
}

int number(const CheckedObject &object, QStringView property)
{
    return GetProp(&object.device, property)->toInt();
}

bool lacksPoint(const CheckedObject &object)
{
    return number(object, u"Configuratore_A") == 0 && number(object, u"Configuratore_PL") == 0;
}

bool lacksZone(const CheckedObject &object)
{
    return number(object, u"Configuratore_ZA") == 0 && number(object, u"Configuratore_ZB") == 0;
}

bool lacksInterface(const CheckedObject &object)
{
    return number(object, u"LivelloQBL") == BusAddress::BehindInterface
        && number(object, u"AddInterFaceQBL") == 0;
}

bool sharesInterface(const CheckedObject &object)
{
    return object.gateway && number(object, u"LivelloQBL") == BusAddress::BehindInterface
        && object.gateway->isPointTaken(number(object, u"AddInterFaceQBL"));
}

bool lacksBreakerNumber(const CheckedObject &object)
{
    const int joined = JoinDigits({number(object, u"Configuratore_A1"),
        number(object, u"Configuratore_A2"), number(object, u"Configuratore_A3")});
    return joined < 1 || joined > 127;
}

/// Money can be shown only with a price for electricity.
bool lacksLoadTariff(const CheckedObject &object)
{
    const auto &load = as<const ElettroDLNK>(object);
    if (load.ActuatorType() != ElettroDLNK::Managed || load.ActuatorVerBType != 1
        || !load.ActuatorVerBValorization)
        return false;
    const Tariff *tariff = object.project.tariffs().Item(load.ActuatorVerBTariff);
    return !tariff || tariff->ID < 1 || tariff->TariffFamilies != Contaimpulsi::Energy;
}

bool lacksMeterTariff(const CheckedObject &object)
{
    const auto &meters = as<const Contaimpulsi>(object);
    for (int i = 1; i <= meters.GetInterfaceNumber(); ++i) {
        if (meters.GetInterface(i)->TariffID == 0)
            return true;
    }
    return false;
}

bool meetsOtherUnits(const CheckedObject &object)
{
    return object.gateway && !object.gateway->takeUnit(as<const CentraleT>(object));
}

bool meetsOtherZones(const CheckedObject &object)
{
    const auto &unit = as<const CentraleT>(object);
    return object.gateway && unit.TermoType() == CentraleT::For4Zones
        && !object.gateway->takeZones(unit);
}

bool lacksSource(const CheckedObject &object)
{
    const auto &source = as<const Sorgente>(object);
    return source.isMatrix() && !HasEnabledSource(source);
}

/// The script of a button has this fault.
template<int result> bool hasWrongScript(const CheckedObject &object)
{
    auto &button = as<SendVelk>(object);
    return button.CmdMultiIP() != 0
        && button.ValidateCMDMultiIP(button.VELKCMDdwn(), true) == result;
}

bool areBothManaged(const DeviceObject &clone, const DeviceObject &master)
{
    return static_cast<const ElettroDLNK &>(clone).ActuatorType() == ElettroDLNK::Managed
        && static_cast<const ElettroDLNK &>(master).ActuatorType() == ElettroDLNK::Managed;
}

bool areOtherModels(const DeviceObject &clone, const DeviceObject &master)
{
    return static_cast<const IrSplit &>(clone).GUID_Config.compare(
               static_cast<const IrSplit &>(master).GUID_Config, Qt::CaseInsensitive)
        != 0;
}

// Tables

constexpr auto Warning = ValidationIssue::Warning;
constexpr auto Error = ValidationIssue::Error;

const CloneRule cloneRules[] = {
    {"AttLuciW PPTSTATW", "AllarmOFF", 467, Error, {468}},
    {"AttLuciW PPTSTATW", "AllarmON", 469, Error, {470}},
    {"AttLuciW", "AllarmGUASTO", 471, Error, {472}},
    {"AttLuciW LuxmetroW", "Configuratore_G1", 473, Warning,
        value("G1=", "Configuratore_G1", groups)},
    {"AttLuciW LuxmetroW", "Configuratore_G2", 474, Warning,
        value("G2=", "Configuratore_G2", groups)},
    {"AttLuciW LuxmetroW", "Configuratore_G3", 475, Warning,
        value("G3=", "Configuratore_G3", groups)},
    {"AttLuciW", "Configuratore_M", 476, Warning, value("M=", "Configuratore_M", ValueLists::Pul)},
    {"AttLuciW", "MonoDirezionale", 477, Warning, value("", "MonoDirezionale", lightMedium)},
    {"StopeGOW", "StopGoType", 2082, Error, {2092}},
    {"MovimentaW", "AllarmSU", 484, Error, {485}},
    {"MovimentaW", "AllarmGIU", 486, Error, {487}},
    {"MovimentaW", "AllarmSTOP", 488, Error, {489}},
    {"MovimentaW", "AllarmGUASTO", 490, Error, {491}},
    {"MovimentaW", "Configuratore_G1", 492, Warning, value("G1=", "Configuratore_G1", groups)},
    {"MovimentaW", "Configuratore_G2", 493, Warning, value("G2=", "Configuratore_G2", groups)},
    {"MovimentaW", "Configuratore_G3", 494, Warning, value("G3=", "Configuratore_G3", groups)},
    {"MovimentaW", "Configuratore_M", 495, Warning,
        value("M=", "Configuratore_M", ValueLists::Pul)},
    {"MovimentaW", "MonoDirezionale", 496, Warning, value("", "MonoDirezionale", shutterMedium)},
    {"CentraleAILNK", "Etichetta", 500, Warning, value(502, "Etichetta")},
    {"CentraleAILNK", "TagString", 503, Warning, notes},
    {"pctCameraW", "Etichetta", 507, Warning, value(502, "Etichetta")},
    {"pctCameraW", "TagString", 509, Warning, notes},
    {"pctWsW", "Etichetta", 511, Warning, value(502, "Etichetta")},
    {"pctWsW", "TagString", 513, Warning, notes},
    {"pctWsW", "TimeRefresh", 514, Error, {515, "=", "TimeRefresh", &ValueLists::Refresh}},
    {"ElettroDLNK", "Etichetta", 517, Warning, value(502, "Etichetta")},
    {"ElettroDLNK", "TagString", 519, Warning, notes},
    {"ElettroDLNK", "ActuatorType", 2313, Error, {2314}},
    {"ElettroDLNK", "ActuatorVerBPresCentralUnit", 2419, Warning, {2420}, areBothManaged},
    {"SondaW", "ProbeType", 2074, Warning, value(2073, "ProbeType")},
    {"IrSplitW", "GUID_Config", 2385, Warning, {2381}, areOtherModels},
};

using Object = const CheckedObject &;
using enum ObjectRule::Turn;

const ObjectRule objectRules[] = {
    {"PPTSTATW", BeforeGateway,
        [](Object o) { return as<PPTSTAT>(o).AllarmON && as<PPTSTAT>(o).AllarmOFF; }, 1927},
    {"CentraleTW", AtGateway, meetsOtherUnits, 2068},
    {"CentraleTW", AtGateway, meetsOtherZones, 2075, zones},
    {"ElettroDLNK", AtGateway, lacksLoadTariff, 2315, {2316}},
    {"ContaImpulsiW", AtGateway,
        [](Object o) { return o.gateway && !o.gateway->takeMeters(as<Contaimpulsi>(o)); }, 2246},
    {"IrSplitW", AtGateway, lacksZone, 1739, {1740}, Error, true},
    {"IrSplitW", AtGateway, [](Object o) { return as<IrSplit>(o).Configuratore_N == 0; }, 2382,
        {2383}, Error, true},
    {"IrSplitW", AtGateway,
        [](Object o) { return !as<IrSplit>(o).ReloadConfig(as<IrSplit>(o).GUID_Config); }, 2380,
        {2381}},

    {"AttLuciW LuxmetroW MovimentaW ModScenariW", WithClones, lacksPoint, 481,
        value("PL=", "Configuratore_PL", ValueLists::Addr15)},
    {"AttLuciW LuxmetroW MovimentaW ComandoW", WithClones, lacksInterface, 1582,
        value(1245, "AddInterFaceQBL")},
    {"AttLuciW LuxmetroW MovimentaW ComandoW", WithClones, sharesInterface, 1581,
        value(1245, "AddInterFaceQBL")},
    {"PPTSTATW", WithClones, [](Object o) { return as<PPTSTAT>(o).NumContact() == 0; }, 1926,
        value(1925, "NumContact")},
    {"StopeGOW", WithClones, lacksBreakerNumber, 2146,
        {2081, "", "Configuratore_A1 Configuratore_A2 Configuratore_A3"}},
    {"ContaImpulsiW", WithClones,
        [](Object o) { return as<Contaimpulsi>(o).GetInterfaceNumber() == 0; }, 2248},
    {"ContaImpulsiW", WithClones, lacksMeterTariff, 2315, {2316}},
    {"CentraleTW", WithClones,
        [](Object o) {
            return as<CentraleT>(o).TermoType() == CentraleT::For4Zones && lacksZone(o);
        },
        1739, {1740}},
    {"SondaW", WithClones,
        [](Object o) { return o.gateway && !as<Sonda>(o).isExternal() && o.gateway->lacksUnit(); },
        2077, {}, Warning},
    {"SondaW", WithClones,
        [](Object o) {
            return o.gateway && !as<Sonda>(o).isExternal() && !o.gateway->regulates(as<Sonda>(o));
        },
        2078, zones, Warning},
    {"SondaW", WithClones,
        [](Object o) { return as<Sonda>(o).isExternal() && as<Sonda>(o).Configuratore_ZA == 0; },
        2079, {2080}, Error, true},
    {"SondaW", WithClones, [](Object o) { return !as<Sonda>(o).isExternal() && lacksZone(o); },
        1739, {1740}, Error, true},
    {"SondaW", WithClones, [](Object o) { return as<Sonda>(o).isSlave() && as<Sonda>(o).hasFan(); },
        2069, {2070}, Error, true},
    {"SondaW", WithClones,
        [](Object o) {
            const auto &probe = as<Sonda>(o);
            return !probe.isExternal() && probe.isSlave() && probe.Configuratore_SLA == 0;
        },
        2071, {2072}, Error, true},
    {"SorgenteW", WithClones, lacksSource, 2510, {2509}},
    {"SendVelkW", WithClones,
        [](Object o) {
            const auto &button = as<SendVelk>(o);
            return !button.SingleIP
                && (!button.IsCompatibleMultiIP() || button.ServerDataGetAll().isEmpty());
        },
        2561, {2562}},
    {"SendVelkW", WithClones,
        [](Object o) {
            return as<SendVelk>(o).SingleIP && !as<SendVelk>(o).IsCompatibleSingleIP();
        },
        2564, {2562}},
    {"SendVelkW", WithClones, hasWrongScript<GatewayScript::WrongFrame>, 2565, {2566}},
    {"SendVelkW", WithClones, hasWrongScript<GatewayScript::PasswordConflict>, 2585, {2566}},
};

constexpr ClashRule clashRules[] = {
    {"AttLuciW ModScenariW", "MovimentaW", 459},
    {"ModScenariW", "AttLuciW", 1831},
    {"ModScenariW", "LuxmetroW", 1989},
};

constexpr CheckedKind onAllSheets[] = {
    {"MovimentaW", 456},
    {"AttLuciW", 460},
    {"LuxmetroW", 1825},
    {"ModScenariW", 1981},
};

constexpr CheckedKind bySheet[] = {
    {"PPTSTATW", 1921},
    {"SondaW", 1595},
    {"CentraleTW", 1597},
    {"SorgenteW", 1599},
    {"AmpliW", 1601},
    {"VelkClockW", 1628},
    {"SendVelkW", 1603},
    {"CentraleAILNK", 461},
    {"pctCameraW", 462},
    {"pctWsW", 463},
    {"ElettroDLNK", 464},
    {"StopeGOW", 2102},
    {"ContaImpulsiW", 2247},
    {"IrSplitW", 2320},
    {"LMZoneW", 2502},
    {"ComandoW", 465},
};

constexpr CheckedKind withClones[] = {
    {"AttLuciW", 460, 466},
    {"LuxmetroW", 1825},
    {"PPTSTATW", 1921},
    {"StopeGOW", 2102},
    {"MovimentaW", 483, 482},
    {"ModScenariW", 1981},
    {"ContaImpulsiW", 2247},
    {"CentraleAILNK", 501, 499},
    {"pctCameraW", 508, 506},
    {"pctWsW", 512, 510},
    {"ElettroDLNK", 518, 516},
    {"ComandoW", 465, 1583},
    {"CentraleTW", 1597, 1596},
    {"SondaW", 1595, 1594},
    {"IrSplitW", 2320, 2384},
    {"SorgenteW", 1599, 1598},
    {"SendVelkW", 1603, 1602},
};

} // namespace

std::span<const CloneRule> ValidationRules::forClones()
{
    return cloneRules;
}

std::span<const ObjectRule> ValidationRules::forObjects()
{
    return objectRules;
}

std::span<const ClashRule> ValidationRules::forPlaces()
{
    return clashRules;
}

std::span<const CheckedKind> ValidationRules::kindsOnAllSheets()
{
    return onAllSheets;
}

std::span<const CheckedKind> ValidationRules::kindsBySheet()
{
    return bySheet;
}

std::span<const CheckedKind> ValidationRules::kindsWithClones()
{
    return withClones;
}
