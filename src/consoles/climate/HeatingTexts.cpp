#include "consoles/climate/HeatingTexts.h"

#include "common/Formats.h"
#include "common/Language.h"
#include "common/Temperature.h"
#include "objects/climate/CentraleT.h"
#include "objects/climate/Sonda.h"

#include <QLocale>
#include <QMap>

using namespace Qt::StringLiterals;

namespace {

/// What belongs to a state of the unit.
enum class Detail { None, NextProgram, End, Program, Scenario, Temperature, ForATime };

struct State
{
    int text;
    Detail detail = Detail::None;
};

/// From state 1 on; heating and cooling take turns.
constexpr State states[] = {
    {1472}, // antifreeze
    {1481}, // thermal protection
    {1478}, // off
    {1477},
    {1474, Detail::NextProgram}, // a day of holiday
    {1473, Detail::NextProgram},
    {1485, Detail::End}, // holidays
    {1484, Detail::End},
    {1480, Detail::Program},
    {1479, Detail::Program},
    {1483, Detail::Scenario},
    {1482, Detail::Scenario},
    {1476, Detail::Temperature}, // manual
    {1475, Detail::Temperature},
    {1476, Detail::ForATime}, // manual for a time
    {1475, Detail::ForATime},
};

QString label(const CentraleT &unit, ProgramLabels::Type heating)
{
    const CentraleT::State &state = unit.GetStatusCentrale();
    QString name;
    unit.GetPRGLabels(heating + state.isCooling(), int(state.Param_Status), name);
    return name;
}

QString detailOf(const CentraleT &unit, Detail detail)
{
    const double parameter = unit.GetStatusCentrale().Param_Status;
    const auto end = [&] { return screenDate(unit.Param_Date(), u"dd/MM/yy HH:mm"_s); };
    const QString temperature = TemperatureNumber(parameter);
    const std::optional<int> left = unit.GetTimer4Man();
    switch (detail) {
    case Detail::None:
        return {};
    case Detail::NextProgram:
        return parameter == 0
            ? QString()
            : GetLangString(1487).arg(label(unit, ProgramLabels::HeatingPrograms), end());
    case Detail::End:
        return GetLangString(1491).arg(end());
    case Detail::Program:
        return label(unit, ProgramLabels::HeatingPrograms);
    case Detail::Scenario:
        return label(unit, ProgramLabels::HeatingScenarios);
    case Detail::ForATime:
        if (left)
            return GetLangString(2067).arg(
                temperature, QString::number(*left / 60), QString::number(*left % 60));
        [[fallthrough]];
    case Detail::Temperature:
        return GetLangString(1488).arg(temperature);
    }
    return {};
}

/// What a zone's probe does instead of keeping a set point.
int wordFor(const ThermoZone &zone)
{
    static const QMap<int, int> words = {{102, 1510}, {202, 1481}, {303, 1511}};
    return words.value(zone.T_Mode);
}

QString inDegrees(const QString &number)
{
    return GetLangString(1505).replace("%1"_L1, number);
}

QString withOneDecimal(double celsius)
{
    return QLocale().toString(celsius, 'f', 1);
}

} // namespace

QString nameOf(const CentraleT &unit)
{
    if (!unit.Etichetta.isEmpty())
        return unit.Etichetta;
    return unit.TermoType() == CentraleT::For99Zones
        ? GetLangString(2047)
        : GetLangString(2048).replace("%1"_L1, QString::number(unit.number()));
}

QString nameOf(const Sonda &probe)
{
    return zoneName(probe.isExternal() ? probe.Configuratore_ZA : probe.zone(), probe.Etichetta);
}

QString zoneName(int number, const QString &name)
{
    return name.isEmpty() ? GetLangString(1493).replace("%1"_L1, QString::number(number)) : name;
}

QString operationOf(const CentraleT &unit)
{
    const int state = unit.GetStatusCentrale().CentralStatus;
    if (state < 1 || state > int(std::size(states)))
        return GetLangString(1486);
    const QString detail = detailOf(unit, states[state - 1].detail);
    const QString text = GetLangString(states[state - 1].text);
    return detail.isEmpty() ? text : text + u'\n' + detail;
}

QString modeOf(const ThermoZone &zone)
{
    static const QMap<int, int> modes = {{102, 1496}, {103, 1502}, {110, 1500}, {111, 1497},
        {202, 1481}, {203, 1501}, {210, 1499}, {211, 1498}};
    return GetLangString(zone.Valido ? modes.value(zone.T_Profile, 1504) : 1504);
}

QString degrees(std::optional<double> celsius)
{
    return inDegrees(celsius ? TemperatureNumber(*celsius) : u"??"_s);
}

QString measured(const ThermoZone &zone)
{
    return degrees(zone.Valido ? std::optional(zone.T_Measure) : std::nullopt);
}

QString measured(const Sonda &probe)
{
    return degrees(probe.Status() == Sonda::On ? std::optional(probe.T_Measure()) : std::nullopt);
}

QString setDegrees(double celsius)
{
    return inDegrees(withOneDecimal(celsius));
}

QString fullDegrees(double celsius)
{
    return inDegrees(withOneDecimal(celsius).rightJustified(4, u'0'));
}

SetPointLook setPointOf(const ThermoZone &zone)
{
    if (!zone.Valido)
        return {degrees({}), true};
    if (const int word = wordFor(zone))
        return {GetLangString(word)};
    if (zone.T_Profile == 110 || zone.T_Profile == 210)
        return {setDegrees(zone.T_SetPoint()), true, true};
    if (zone.T_Profile == 111 || zone.T_Profile == 211)
        return {fullDegrees(zone.T_SetPoint()), true};
    return {};
}

int knobPosition(const ThermoZone &zone)
{
    constexpr int offsets[] = {13, 12, 11, 0, 1, 2, 3};
    const auto *found = std::ranges::find(offsets, zone.T_Offset());
    return found == std::end(offsets) ? -1 : int(found - offsets);
}

QString knobText(int position)
{
    const int degrees = position - KnobPositions / 2;
    return (degrees > 0 ? "+"_L1 : ""_L1) + QString::number(degrees);
}

QStringList rowOf(int number, const ThermoZone &zone)
{
    if (number < 1)
        return {};
    const QString name = zoneName(number, zone.ZoneName);
    if (!zone.Valido)
        return {name, measured(zone), u"-"_s};
    if (const int word = wordFor(zone))
        return {name, measured(zone), GetLangString(word)};
    const int knob = knobPosition(zone);
    const bool isTurned = knob >= 0 && zone.T_Offset() != 0;
    return {name, measured(zone),
        GetLangString(2055).arg(
            TemperatureNumber(zone.T_SetPoint()), isTurned ? knobText(knob) : u"-"_s)};
}
