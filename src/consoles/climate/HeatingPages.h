#pragma once

#include <QPixmap>

#include <optional>

class CentraleT;
class ConsoleFace;
class Sonda;
class ThermoPlant;
class ThermoZone;

/// What the heating console shows in its middle: how a unit works, a zone of it, or probes. A unit
/// for 99 zones has a page for each zone; one for 4 zones shows all of them in a table.
class HeatingPages
{
public:
    enum View { Unit, Zone, OutdoorProbes, OtherProbes };

    /// Of controls.
    enum Code {
        AskAgain = 42,
        UnitPage,
        ZonePage,
        Programs,
        Manual,
        Protection,
        Off,
        FirstZoneMode, ///< Four buttons.
        ZoneProtection = 51,
        UnlockZone = 53,
        Warmer,
        Colder,
        Fan = 70,
        Title = 101,
        ZoneTitle = 112,
        SetPointHeading,
        SetPoint,
        UnitHeading,
        ZoneHeading,
        UnitTable = 409,
        ZoneTable,
        List, ///< Of either pane.
        Knob = 415,
        OutdoorTable = 450,
        OtherTable,
    };
    static constexpr int FanColumn = 3; ///< Of the table of zones.

    HeatingPages(ConsoleFace &face, const ThermoPlant &plant);

    void skinLoaded();
    /// With a set point, the operator is changing that of the zone.
    void show(View view, const CentraleT &unit, int zone, std::optional<double> setPoint);

private:
    void showButtons(View view, bool isLocked, bool hasZone);
    void nameProtection(bool isCooling);
    void showUnit(const CentraleT &unit);
    void showZone(const QString &name, const ThermoZone *zone);
    void showSetPoint(const ThermoZone *zone, std::optional<double> changed);
    void showZones(const CentraleT &unit);
    void showProbes(int code, const QList<Sonda *> &probes);

    ConsoleFace &m_face;
    const ThermoPlant &m_plant;
    QPixmap m_fan; ///< In cells.
    QPixmap m_fanPressed;
};
