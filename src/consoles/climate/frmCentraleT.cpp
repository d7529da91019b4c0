#include "consoles/climate/frmCentraleT.h"

#include "common/Language.h"
#include "consoles/RunConsoles.h"
#include "consoles/climate/HeatingTexts.h"
#include "objects/climate/CentraleT.h"
#include "objects/climate/Sonda.h"

using namespace Qt::StringLiterals;

namespace {

using enum HeatingPages::Code;

/// What the buttons from FirstZoneMode on tell the zone to do.
constexpr CentraleT::ZoneMode zoneModes[] = {
    CentraleT::Automatic, CentraleT::Manual, CentraleT::GeneralProtection, CentraleT::Off};

constexpr double coldest = 5;
constexpr double warmest = 40;
constexpr double usualSetPoint = 18; ///< For a zone that has none.

/// The windows of the skin for the units behind a gateway.
QString skinOf(const RunConsoles &run, const QString &gateway)
{
    const CentraleT *unit = run.devices<CentraleT>(gateway).value(0);
    return unit && unit->TermoType() == CentraleT::For4Zones ? u"//synoptic/thermo_4zone_console/"_s
                                                             : u"//synoptic/thermo_console/"_s;
}

} // namespace

frmCentraleT::frmCentraleT(RunConsoles &run, const QString &gateway)
    : ConsoleWindow(u"frmCentraleT"_s, skinOf(run, gateway) + "main"_L1,
        run.section<CentraleT>(u"frmCentraleT"_s, gateway), &run.mainWindow()),
      m_run(run), m_skin(skinOf(run, gateway)), m_plant(run.runDevices().all(), gateway),
      frmListT(*addPane(u"frmListT"_s, m_skin + "right_window"_L1, ConsolePane::Right)),
      frmLeftT(*addPane(u"frmLeftT"_s, m_skin + "left_window"_L1, ConsolePane::Left)),
      m_programs{addProgramWindow(1, "choose_program_window"_L1),
          addProgramWindow(2, "config_holy_day_program_window"_L1),
          addProgramWindow(3, "config_weekly_program_window"_L1)},
      m_manual(addProgramWindow(4, "config_manual_program_window"_L1)),
      m_fan(addProgramWindow(5, "fan_coil"_L1)), m_pages(face(), m_plant),
      m_unit(m_plant.units().value(0))
{
    for (CentraleT *unit : m_plant.units())
        m_entries.append({nameOf(*unit), HeatingPages::Unit, unit});
    if (!m_plant.outdoorProbes().isEmpty())
        m_entries.append({GetLangString(2046), HeatingPages::OutdoorProbes});
    if (!m_plant.otherProbes().isEmpty())
        m_entries.append({GetLangString(2049), HeatingPages::OtherProbes});
    for (const auto &zone : m_plant.zones())
        m_zones.append(zone.first);
    connect(&frmLeftT, &ConsoleFace::chosen, this,
        [this](int, const QVariant &entry) { choose(entry.value<Entry>()); });
    connect(&frmListT, &ConsoleFace::chosen, this,
        [this](int, const QVariant &zone) { SetSingleZone(zone.toInt()); });
    connect(&face(), &ConsoleFace::cellClicked, this, [this](int code, int row, int column) {
        if (code == ZoneTable && column == HeatingPages::FanColumn)
            openFan(face().control<SkinnedGrid>(code)->RowData(row));
    });
    if (m_unit)
        chooseUnit(*m_unit);
}

ConsolePane &frmCentraleT::addProgramWindow(int view, QLatin1StringView name)
{
    return *addPane(u"frmRegT%1"_s.arg(view), m_skin + name, ConsolePane::Right, 0);
}

void frmCentraleT::openFor(RunConsoles &run, CentraleT &unit)
{
    if (auto *const console = run.consoleOf<frmCentraleT>(unit)) {
        console->open();
        console->SetCentrale(unit);
    }
}

void frmCentraleT::openForProbe(RunConsoles &run, Sonda &probe)
{
    CentraleT *const unit = run.devices<CentraleT>(RunConsoles::gatewayOf(probe)).value(0);
    auto *const console = unit ? run.consoleOf<frmCentraleT>(*unit) : nullptr;
    if (!console)
        return;
    console->open();
    const auto isSame = [&](const Sonda *other) { return other->identity() == probe.identity(); };
    if (probe.isExternal())
        console->SetProbeExternal();
    else if (std::ranges::any_of(console->m_plant.otherProbes(), isSame))
        console->SetProbeNotC();
    else
        console->SetSingleZone(probe.zone());
}

// What is chosen

void frmCentraleT::chooseUnit(const CentraleT &unit)
{
    // A second object for the same unit stands for it.
    const auto same = std::ranges::find_if(m_plant.units(),
        [&](const CentraleT *other) { return other->identity() == unit.identity(); });
    if (same != m_plant.units().end())
        m_unit = *same;
    if (!zone())
        m_zone = m_unit->GetALLZone().empty() ? -1 : m_unit->GetALLZone().begin()->first;
}

void frmCentraleT::SetCentrale(const CentraleT &unit)
{
    chooseUnit(unit);
    ChangeView(HeatingPages::Unit);
}

void frmCentraleT::SetSingleZone(int zone)
{
    if (const auto found = m_plant.zones().find(zone); found != m_plant.zones().end()) {
        m_zone = zone;
        m_unit = found->second;
    }
    ChangeView(HeatingPages::Zone);
}

void frmCentraleT::ChangeView(View view)
{
    m_setPoint.finish();
    hideProgramWindow();
    m_view = view;
    if (view != HeatingPages::Zone)
        frmListT.setExposed(false);
    refresh();
}

void frmCentraleT::hideProgramWindow()
{
    for (ConsolePane *pane : panes()) {
        if (pane->comesAndGoes())
            pane->hide();
    }
}

frmCentraleT::Entry frmCentraleT::currentEntry() const
{
    const auto found = std::ranges::find_if(m_entries, [this](const Entry &entry) {
        return entry.unit ? m_view <= HeatingPages::Zone && entry.unit == m_unit
                          : entry.view == m_view;
    });
    return found == m_entries.end() ? Entry() : *found;
}

void frmCentraleT::choose(const Entry &entry)
{
    if (entry.unit)
        SetCentrale(*entry.unit);
    else
        ChangeView(entry.view);
}

const ThermoZone *frmCentraleT::zone() const
{
    return m_unit ? m_unit->GetValZona(m_zone) : nullptr;
}

void frmCentraleT::skinLoaded()
{
    m_pages.skinLoaded();
    m_programs.skinLoaded();
    frmLeftT.makeList(List, SkinnedGrid::Choose);
    frmListT.makeList(List, SkinnedGrid::Choose);
}

// What is done

void frmCentraleT::click(ConsoleFace &clicked, int code, int)
{
    if (&clicked != &face() || !m_unit)
        return;
    const double setPoint = this->setPoint();
    if (code != Warmer && code != Colder)
        m_setPoint.finish();
    switch (code) {
    case AskAgain:
        askAgain();
        break;
    case UnitPage:
        if (m_view != HeatingPages::Unit)
            ChangeView(HeatingPages::Unit);
        break;
    case ZonePage:
        ChangeView(HeatingPages::Zone);
        break;
    case Programs:
        hideProgramWindow();
        m_programs.open(*m_unit);
        break;
    case Manual:
        hideProgramWindow();
        m_manual.open(*m_unit);
        break;
    case Protection:
        m_unit->SetCentralGeneralProtection();
        break;
    case Off:
        m_unit->SetCentralOFF();
        break;
    case UnlockZone:
        m_unit->UnLockZone(m_zone);
        break;
    case Fan:
        openFan(m_zone);
        break;
    case Warmer:
    case Colder:
        changeSetPoint(setPoint, code == Warmer ? 0.5 : -0.5);
        break;
    default:
        if (const int mode = code - FirstZoneMode; mode >= 0 && mode < int(std::size(zoneModes))) {
            m_unit->UnLockZone(m_zone);
            m_unit->SetZoneMode(m_zone, zoneModes[mode], setPoint == 0 ? usualSetPoint : setPoint);
        }
    }
    refresh();
}

/// As it is shown; 0 when the zone has none.
double frmCentraleT::setPoint() const
{
    return m_setPoint.inView().value_or(zone() ? zone()->T_SetPoint() : 0);
}

void frmCentraleT::changeSetPoint(double from, double step)
{
    const double celsius = from == 0 ? usualSetPoint : std::clamp(from + step, coldest, warmest);
    m_setPoint.set(celsius, [unit = m_unit, zone = m_zone](double wanted) {
        if (unit)
            unit->SetZoneMode(zone, CentraleT::Manual, wanted);
    });
}

void frmCentraleT::openFan(int number)
{
    const ThermoZone *zone = m_unit->GetValZona(number);
    if (!zone || zone->ProbeType != Sonda::FanCoil
        || m_unit->GetStatusCentrale().Status_Blocco_Remoto)
        return;
    hideProgramWindow();
    m_fan.open(*m_unit, number);
}

void frmCentraleT::askAgain()
{
    m_unit->askSoon();
    m_unit->UpdateAllZone();
    for (Sonda *probe : m_plant.outdoorProbes() + m_plant.otherProbes())
        probe->askAgain();
}

// What is shown

QString frmCentraleT::ServerIp() const
{
    return m_unit ? m_unit->ServerIp() : QString();
}

void frmCentraleT::refresh()
{
    if (!m_unit)
        return;
    if (m_unit->GetStatusCentrale().Status_Blocco_Remoto) { // It takes nothing more.
        m_setPoint.drop();
        hideProgramWindow();
    }
    const Entry entry = currentEntry();
    face().setCaption(Title, m_run.titleOf(*m_unit, entry.name));
    frmLeftT.showList(List, m_entries, entry, &Entry::name);
    frmListT.showList(List, m_zones, m_view == HeatingPages::Zone ? m_zone : -1, [this](int zone) {
        return zoneName(zone, m_plant.zones().at(zone)->GetValZona(zone)->ZoneName);
    });
    m_pages.show(m_view, *m_unit, m_zone, m_setPoint.inView());
    m_fan.refresh();
}
