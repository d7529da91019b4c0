#include "consoles/climate/frmCentraleT.h"

#include "common/Language.h"
#include "consoles/RunConsoles.h"
#include "consoles/climate/HeatingTexts.h"
#include "objects/climate/CentraleT.h"
#include "objects/climate/Sonda.h"
#include "toolkit/MyButton.h"
#include "toolkit/SkinnedGrid.h"

using namespace Qt::StringLiterals;

namespace {

enum Code {
    AskAgain = 42,
    UnitPage,
    ZonePage,
    Programs,
    Manual,
    Protection,
    Off,
    FirstZoneMode, ///< Four buttons.
    UnlockZone = 53,
    Warmer,
    Colder,
    Fan = 70,
    Title = 101,
    ZoneTitle = 112,
    SetPoint = 114,
    UnitTable = 409,
    ZoneTable,
    List, ///< Of either pane.
    Knob = 415,
    OutdoorTable = 450,
    OtherTable,
};

/// Rows of tables, by which the skin places them.
enum Row { UnitHeading = 1012, UnitMode, Temperature, ZoneMode, Lock = 1025, Heading = 1027 };
constexpr int FanColumn = 3;

/// What the buttons from FirstZoneMode on tell the zone to do.
constexpr CentraleT::ZoneMode zoneModes[] = {
    CentraleT::Automatic, CentraleT::Manual, CentraleT::GeneralProtection, CentraleT::Off};

constexpr double coldest = 5;
constexpr double warmest = 40;
constexpr double usualSetPoint = 18; ///< For a zone that has none.

/// The controls of a page. Some have to do with the state of the zone as well, see showZone().
constexpr struct
{
    int code;
    int view;
} pages[] = {{Programs, 0}, {Manual, 0}, {Protection, 0}, {Off, 0}, {115, 0}, {UnitTable, 0},
    {49, 1}, {50, 1}, {51, 1}, {52, 1}, {UnlockZone, 1}, {ZoneTitle, 1}, {113, 1}, {SetPoint, 1},
    {116, 1}, {ZoneTable, 1}, {OutdoorTable, 2}, {OtherTable, 3}};

constexpr struct
{
    int code;
    int text;
} captions[] = {{UnitPage, 1586}, {ZonePage, 1587}, {113, 1507}, {115, 1492}, {116, 1508}};

/// The windows of the skin for the units behind a gateway.
QString skinOf(const RunConsoles &run, const QString &gateway)
{
    const CentraleT *unit = run.devices<CentraleT>(gateway).value(0);
    return unit && unit->TermoType() == CentraleT::For4Zones ? u"//synoptic/thermo_4zone_console/"_s
                                                             : u"//synoptic/thermo_console/"_s;
}

void writeRow(SkinnedGrid &grid, int row, const QStringList &texts)
{
    for (int column = 0; column < grid.Cols(); ++column)
        grid.setText(row, column, texts.value(column));
}

/// Fills a table below its heading, if the skin gives it one, and tells where that is.
int writeRows(SkinnedGrid &grid, const QStringList &heading, const QList<QStringList> &rows)
{
    const int first = grid.RowData(0) == Heading;
    grid.setRows(first + int(rows.size()));
    if (first)
        writeRow(grid, 0, heading);
    for (int row = 0; row < int(rows.size()); ++row)
        writeRow(grid, first + row, rows[row]);
    return first;
}

} // namespace

frmCentraleT::frmCentraleT(RunConsoles &run, const QString &gateway)
    : ConsoleWindow(u"frmCentraleT"_s, skinOf(run, gateway) + "main"_L1,
        run.section<CentraleT>(u"frmCentraleT"_s, gateway), &run.mainWindow()),
      m_skin(skinOf(run, gateway)), m_plant(run.runDevices().all(), gateway),
      frmListT(*addPane(u"frmListT"_s, m_skin + "right_window"_L1, ConsolePane::Right)),
      frmLeftT(*addPane(u"frmLeftT"_s, m_skin + "left_window"_L1, ConsolePane::Left)),
      m_programs(addProgramWindow(1, "choose_program_window"_L1),
          addProgramWindow(2, "config_holy_day_program_window"_L1),
          addProgramWindow(3, "config_weekly_program_window"_L1)),
      m_manual(addProgramWindow(4, "config_manual_program_window"_L1)),
      m_fan(addProgramWindow(5, "fan_coil"_L1)), m_unit(m_plant.units().value(0))
{
    for (CentraleT *unit : m_plant.units())
        m_entries.append({nameOf(*unit), Unit, unit});
    if (!m_plant.outdoorProbes().isEmpty())
        m_entries.append({GetLangString(2046), OutdoorProbes});
    if (!m_plant.otherProbes().isEmpty())
        m_entries.append({GetLangString(2049), OtherProbes});
    connect(&frmLeftT, &ConsoleFace::cellClicked, this, [this](int, int row) { clickEntry(row); });
    connect(&frmListT, &ConsoleFace::cellClicked, this, [this](int code, int row) {
        SetSingleZone(frmListT.control<SkinnedGrid>(code)->RowData(row));
    });
    connect(&face(), &ConsoleFace::cellClicked, this, [this](int code, int row, int column) {
        if (code == ZoneTable && column == FanColumn)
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
    ChangeView(Unit);
}

void frmCentraleT::SetSingleZone(int zone)
{
    if (const auto found = m_plant.zones().find(zone); found != m_plant.zones().end()) {
        m_zone = zone;
        m_unit = found->second;
    }
    ChangeView(Zone);
}

void frmCentraleT::ChangeView(View view)
{
    m_setPoint.finish();
    hideProgramWindow();
    m_view = view;
    if (view != Zone)
        frmListT.setExposed(false);
    if (auto *const entries = frmLeftT.control<SkinnedGrid>(List))
        entries->setCurrentRow(currentEntry());
    if (auto *const zones = frmListT.control<SkinnedGrid>(List))
        zones->setCurrentRow(view == Zone ? zones->rowOf(m_zone) : -1);
    refresh();
}

void frmCentraleT::hideProgramWindow()
{
    for (ConsolePane *pane : panes()) {
        if (pane->comesAndGoes())
            pane->hide();
    }
}

int frmCentraleT::currentEntry() const
{
    const auto found = std::ranges::find_if(m_entries, [this](const Entry &entry) {
        return entry.unit ? m_view <= Zone && entry.unit == m_unit : entry.view == m_view;
    });
    return found == m_entries.end() ? -1 : int(found - m_entries.begin());
}

void frmCentraleT::clickEntry(int row)
{
    const Entry entry = m_entries.value(row);
    if (entry.unit)
        SetCentrale(*entry.unit);
    else
        ChangeView(entry.view);
}

const ThermoZone *frmCentraleT::zone() const
{
    return m_unit ? m_unit->GetValZona(m_zone) : nullptr;
}

void frmCentraleT::CloseMe()
{
    m_setPoint.finish();
    ConsoleWindow::CloseMe();
}

void frmCentraleT::skinLoaded()
{
    for (const auto &[code, text] : captions)
        face().setCaption(code, GetLangString(text));
    if (auto *const knob = face().control<SkinnedGrid>(Knob)) {
        for (int position = 0; position < KnobPositions; ++position)
            knob->setText(0, position, knobText(position));
    }
    m_fanUp = face().picture(u"imgFanUP"_s);
    m_fanPressed = face().picture(u"imgFanP"_s);
    m_programs.skinLoaded();

    if (auto *const entries = frmLeftT.control<SkinnedGrid>(List)) {
        entries->makeList();
        entries->setRows(int(m_entries.size()));
        for (int row = 0; row < entries->Rows(); ++row)
            entries->setText(row, 0, m_entries[row].name);
    }
    if (auto *const zones = frmListT.control<SkinnedGrid>(List)) {
        zones->makeList();
        zones->setRows(int(m_plant.zones().size()));
        int row = 0;
        for (const auto &[number, unit] : m_plant.zones()) {
            zones->setText(row, 0, zoneName(number, unit->GetValZona(number)->ZoneName));
            zones->setRowData(row++, number);
        }
    }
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
        if (m_view != Unit)
            ChangeView(Unit);
        break;
    case ZonePage:
        ChangeView(Zone);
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
    m_setPoint.set(
        *m_unit, m_zone, from == 0 ? usualSetPoint : std::clamp(from + step, coldest, warmest));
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
    for (Sonda *probe : m_plant.outdoorProbes() + m_plant.otherProbes()) {
        int untagged = -1;
        probe->CleanUPData();
        probe->VerStato(true, untagged, -1);
    }
}

// What is shown

QString frmCentraleT::ServerIp() const
{
    return m_unit ? m_unit->ServerIp() : QString();
}

void frmCentraleT::tick()
{
    m_setPoint.tick();
    m_fan.tick();
}

void frmCentraleT::refresh()
{
    if (!m_unit)
        return;
    face().setCaption(Title, m_entries.value(currentEntry()).name);
    for (const auto &[code, view] : pages)
        face().setShown(code, view == m_view);
    showUnit();
    showZone();
    showProbes(OutdoorTable, m_plant.outdoorProbes());
    showProbes(OtherTable, m_plant.otherProbes());
    showButtons();
    m_fan.refresh();
}

void frmCentraleT::showButtons()
{
    for (const auto &[code, view] : {std::pair(UnitPage, Unit), {ZonePage, Zone}}) {
        if (auto *const button = face().control<MyButton>(code))
            button->setToggleValue(m_view == view);
    }
    const bool isLocked = m_unit->GetStatusCentrale().Status_Blocco_Remoto;
    for (auto *button : face().findChildren<MyButton *>()) {
        const int code = button->code();
        const bool isForZone = (code >= FirstZoneMode && code <= Colder) || code == Fan;
        if (code == UnitPage || code == ZonePage)
            button->setEnabled(m_view <= Zone);
        else if (code != ConsoleFace::CloseButton && code != AskAgain)
            button->setEnabled(!isLocked && (zone() || !isForZone));
    }
}

void frmCentraleT::showUnit()
{
    auto *const table = face().control<SkinnedGrid>(UnitTable);
    if (!table)
        return;
    const bool isLocked = m_unit->GetStatusCentrale().Status_Blocco_Remoto;
    writeRow(*table, table->rowOf(UnitHeading), {GetLangString(1467), GetLangString(1468)});
    writeRow(*table, table->rowOf(UnitMode), {GetLangString(1466), operationOf(*m_unit)});
    writeRow(
        *table, table->rowOf(Lock), {GetLangString(1469), GetLangString(isLocked ? 1470 : 1471)});
}

void frmCentraleT::showZone()
{
    auto *const table = face().control<SkinnedGrid>(ZoneTable);
    if (table && m_plant.TermoType() == CentraleT::For4Zones)
        return showZoneTable(*table);
    const ThermoZone *zone = this->zone();
    const QString name = zone ? zoneName(m_zone, zone->ZoneName) : QString();
    face().setCaption(ZoneTitle, GetLangString(1506) + u' ' + name);
    if (table) {
        const bool isMeasured = zone && zone->Valido;
        writeRow(*table, table->rowOf(Heading), {GetLangString(1467), GetLangString(1468)});
        writeRow(*table, table->rowOf(Temperature),
            {GetLangString(1494),
                degrees(isMeasured ? std::optional(zone->T_Measure) : std::nullopt)});
        writeRow(*table, table->rowOf(ZoneMode),
            {GetLangString(1495), zone ? modeOf(*zone) : QString()});
    }
    const SetPointLook look = zone ? setPointOf(*zone) : SetPointLook();
    const std::optional<double> pending = m_setPoint.inView();
    face().setCaption(SetPoint, pending ? setDegrees(*pending) : look.text);
    for (const int code : {Warmer, Colder})
        face().setShown(code, m_view == Zone && look.isAdjustable);
    face().setShown(Fan, m_view == Zone && zone && zone->ProbeType == Sonda::FanCoil);
    face().setShown(Knob, m_view == Zone && look.hasKnob);
    if (look.hasKnob)
        showKnob(knobPosition(*zone));
}

void frmCentraleT::showKnob(int position)
{
    constexpr int look = 1011;
    if (auto *const knob = face().control<SkinnedGrid>(Knob)) {
        for (int column = 0; column < KnobPositions; ++column)
            face().applyLook(*knob, look, column == position ? 1 : 2, 0, column, 0, column);
    }
}

void frmCentraleT::showZoneTable(SkinnedGrid &table)
{
    QList<QStringList> rows;
    for (const auto &[number, zone] : m_unit->GetALLZone())
        rows.append(rowOf(number, zone));
    const QStringList heading{
        GetLangString(2050), GetLangString(2051), GetLangString(2052), GetLangString(2053)};
    int row = writeRows(table, heading, rows);
    for (const auto &[number, zone] : m_unit->GetALLZone()) {
        const bool hasFan =
            zone.ProbeType == Sonda::FanCoil && !m_unit->GetStatusCentrale().Status_Blocco_Remoto;
        table.setRowData(row, number);
        table.setButton(
            row++, FanColumn, hasFan ? m_fanUp : QPixmap(), hasFan ? m_fanPressed : QPixmap());
    }
}

void frmCentraleT::showProbes(int code, const QList<Sonda *> &probes)
{
    auto *const table = face().control<SkinnedGrid>(code);
    if (!table)
        return;
    QList<QStringList> rows;
    for (const Sonda *probe : probes) {
        const bool isMeasured = probe->Status() == Sonda::On;
        rows.append({nameOf(*probe),
            degrees(isMeasured ? std::optional(probe->T_Measure()) : std::nullopt)});
    }
    writeRows(*table, {GetLangString(2050), GetLangString(2051)}, rows);
}
