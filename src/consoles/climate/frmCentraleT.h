#pragma once

#include "consoles/ConsoleWindow.h"
#include "consoles/SteppedValue.h"
#include "consoles/climate/FanPane.h"
#include "consoles/climate/HeatingPages.h"
#include "consoles/climate/ManualPane.h"
#include "consoles/climate/ProgramPanes.h"
#include "objects/climate/ThermoPlant.h"

class RunConsoles;
class ThermoZone;

/// The heating behind one gateway: its units, their zones, and the probes that belong to no zone.
/// The lists at its sides choose what it shows.
///
/// The console of a unit for 99 zones has a page for one zone; that of units for 4 zones shows all
/// zones of a unit together.
class frmCentraleT : public ConsoleWindow
{
    Q_OBJECT

public:
    frmCentraleT(RunConsoles &run, const QString &gateway);

    static void openFor(RunConsoles &run, CentraleT &unit);
    /// Only where a unit stands behind the same gateway.
    static void openForProbe(RunConsoles &run, Sonda &probe);

    void SetCentrale(const CentraleT &unit);
    void SetSingleZone(int zone);
    void SetProbeExternal() { ChangeView(HeatingPages::OutdoorProbes); }
    void SetProbeNotC() { ChangeView(HeatingPages::OtherProbes); }

    void sendWaiting() override { m_setPoint.finish(); }
    void refresh() override;

protected:
    void click(ConsoleFace &face, int code, int index) override;
    void skinLoaded() override;
    QString ServerIp() const override;

private:
    using View = HeatingPages::View;
    /// A row of the list at the left.
    struct Entry
    {
        QString name;
        View view = HeatingPages::Unit;
        CentraleT *unit = nullptr;

        bool operator==(const Entry &) const = default;
    };

    ConsolePane &addProgramWindow(int view, QLatin1StringView name);

    void ChangeView(View view);
    void chooseUnit(const CentraleT &unit);
    void hideProgramWindow();
    Entry currentEntry() const;
    void choose(const Entry &entry);
    /// Null when the unit has none.
    const ThermoZone *zone() const;

    double setPoint() const;
    void changeSetPoint(double from, double step);
    void openFan(int zone);
    void askAgain();

    RunConsoles &m_run;
    const QString m_skin;
    const ThermoPlant m_plant;
    QList<Entry> m_entries;
    QList<int> m_zones;
    ConsolePane &frmListT;
    ConsolePane &frmLeftT;
    ProgramPanes m_programs;
    ManualPane m_manual;
    FanPane m_fan;
    HeatingPages m_pages;

    View m_view = HeatingPages::Unit;
    QPointer<CentraleT> m_unit; ///< All devices of a run go together.
    int m_zone = -1;
    SteppedValue m_setPoint{3000};
};
