#pragma once

#include <QString>

#include <optional>

class CentraleT;
class Sonda;
class ThermoZone;

// What the heating console says of units, zones and probes.

QString nameOf(const CentraleT &unit);
QString nameOf(const Sonda &probe);
/// A zone without a name of its own is called by its number.
QString zoneName(int number, const QString &name);

/// How the unit works and, in a second line, with which program, until when or at what temperature.
QString operationOf(const CentraleT &unit);
/// What the unit tells the zone to do.
QString modeOf(const ThermoZone &zone);

/// "21.5C", or "??C" while it isn't known.
QString degrees(std::optional<double> celsius);
QString measured(const ThermoZone &zone);
QString measured(const Sonda &probe);
/// "21.0C": as it is set, in steps of half a degree.
QString setDegrees(double celsius);
/// The same with two digits before the point: "05.0C".
QString fullDegrees(double celsius);

/// The set point of a zone, and what else belongs beside it.
struct SetPointLook
{
    QString text;
    bool hasKnob = false; ///< What people have turned in the zone counts.
    bool isAdjustable = false;
};
SetPointLook setPointOf(const ThermoZone &zone);

/// Where the knob in the zone stands: 0 for 3 degrees colder to 6 for 3 degrees warmer, -1 in a
/// position of its own.
int knobPosition(const ThermoZone &zone);
constexpr int KnobPositions = 7;
/// "-3" to "+3".
QString knobText(int position);

/// The row of a zone in the table of a unit for 4 zones: its name, its temperature, its set point.
QStringList rowOf(int number, const ThermoZone &zone);
