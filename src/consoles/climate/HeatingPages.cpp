#include "consoles/climate/HeatingPages.h"

#include "common/Language.h"
#include "consoles/ConsoleFace.h"
#include "consoles/climate/HeatingTexts.h"
#include "objects/climate/CentraleT.h"
#include "objects/climate/Sonda.h"
#include "objects/climate/ThermoPlant.h"
#include "toolkit/MyButton.h"
#include "toolkit/SkinnedGrid.h"

using namespace Qt::StringLiterals;

namespace {

using Pages = HeatingPages;

/// The controls of each page, without those that depend on the zone as well.
constexpr struct
{
    Pages::View view;
    int code;
} controls[] = {
    {Pages::Unit, Pages::Programs},
    {Pages::Unit, Pages::Manual},
    {Pages::Unit, Pages::Protection},
    {Pages::Unit, Pages::Off},
    {Pages::Unit, Pages::UnitHeading},
    {Pages::Unit, Pages::UnitTable},
    {Pages::Zone, Pages::FirstZoneMode},
    {Pages::Zone, Pages::FirstZoneMode + 1},
    {Pages::Zone, Pages::FirstZoneMode + 2},
    {Pages::Zone, Pages::FirstZoneMode + 3},
    {Pages::Zone, Pages::UnlockZone},
    {Pages::Zone, Pages::ZoneTitle},
    {Pages::Zone, Pages::SetPointHeading},
    {Pages::Zone, Pages::SetPoint},
    {Pages::Zone, Pages::ZoneHeading},
    {Pages::Zone, Pages::ZoneTable},
    {Pages::OutdoorProbes, Pages::OutdoorTable},
    {Pages::OtherProbes, Pages::OtherTable},
};

constexpr struct
{
    int code;
    int text;
} captions[] = {
    {Pages::UnitPage, 1586},
    {Pages::ZonePage, 1587},
    {Pages::SetPointHeading, 1507},
    {Pages::UnitHeading, 1492},
    {Pages::ZoneHeading, 1508},
};

/// Rows of tables, by which the skin places them.
enum Row { UnitTop = 1012, UnitMode, Temperature, ZoneMode, Lock = 1025, Top = 1027 };

constexpr int knobLook = 1011; ///< Group of the skin: 1 where the knob stands, 2 elsewhere.

void writeRow(SkinnedGrid &grid, int row, const QStringList &texts)
{
    for (int column = 0; column < grid.Cols(); ++column)
        grid.setText(row, column, texts.value(column));
}

/// Fills a table below its heading, if the skin gives it one, and tells where that is.
int writeRows(SkinnedGrid &grid, const QStringList &heading, const QList<QStringList> &rows)
{
    const int first = grid.RowData(0) == Top;
    grid.setRows(first + int(rows.size()));
    if (first)
        writeRow(grid, 0, heading);
    for (int row = 0; row < int(rows.size()); ++row)
        writeRow(grid, first + row, rows[row]);
    return first;
}

} // namespace

HeatingPages::HeatingPages(ConsoleFace &face, const ThermoPlant &plant)
    : m_face(face), m_plant(plant)
{
}

void HeatingPages::skinLoaded()
{
    for (const auto &[code, text] : captions)
        m_face.setCaption(code, GetLangString(text));
    if (auto *const knob = m_face.control<SkinnedGrid>(Knob)) {
        for (int position = 0; position < KnobPositions; ++position)
            knob->setText(0, position, knobText(position));
    }
    m_fan = m_face.picture(u"imgFanUP"_s);
    m_fanPressed = m_face.picture(u"imgFanP"_s);
}

void HeatingPages::show(
    View view, const CentraleT &unit, int number, std::optional<double> setPoint)
{
    const ThermoZone *zone = unit.GetValZona(number);
    for (const auto &[page, code] : controls)
        m_face.setShown(code, page == view);
    showUnit(unit);
    if (m_plant.TermoType() == CentraleT::For4Zones) {
        showZones(unit);
    } else {
        showZone(zone ? zoneName(number, zone->ZoneName) : QString(), zone);
        showSetPoint(view == Zone ? zone : nullptr, setPoint);
    }
    showProbes(OutdoorTable, m_plant.outdoorProbes());
    showProbes(OtherTable, m_plant.otherProbes());
    showButtons(view, unit.GetStatusCentrale().Status_Blocco_Remoto, zone);
    nameProtection(unit.GetStatusCentrale().isCooling());
}

void HeatingPages::showButtons(View view, bool isLocked, bool hasZone)
{
    for (auto *button : m_face.findChildren<MyButton *>()) {
        const int code = button->code();
        const bool isForZone = (code >= FirstZoneMode && code <= Colder) || code == Fan;
        if (code == UnitPage || code == ZonePage) {
            button->setToggleValue(view == (code == UnitPage ? Unit : Zone));
            button->setEnabled(view == Unit || view == Zone);
        } else if (code != ConsoleFace::CloseButton && code != AskAgain) {
            button->setEnabled(!isLocked && (hasZone || !isForZone));
        }
    }
}

/// From frost or from heat, as the season has it.
void HeatingPages::nameProtection(bool isCooling)
{
    for (const int code : {Protection, ZoneProtection}) {
        if (auto *const button = m_face.has(code) ? m_face.control<MyButton>(code) : nullptr)
            button->setToolTip(GetLangString(isCooling ? 1559 : 1558));
    }
}

void HeatingPages::showUnit(const CentraleT &unit)
{
    auto *const table = m_face.control<SkinnedGrid>(UnitTable);
    if (!table)
        return;
    const int lock = unit.GetStatusCentrale().Status_Blocco_Remoto ? 1470 : 1471;
    writeRow(*table, table->rowOf(UnitTop), {GetLangString(1467), GetLangString(1468)});
    writeRow(*table, table->rowOf(UnitMode), {GetLangString(1466), operationOf(unit)});
    writeRow(*table, table->rowOf(Lock), {GetLangString(1469), GetLangString(lock)});
}

void HeatingPages::showZone(const QString &name, const ThermoZone *zone)
{
    m_face.setCaption(ZoneTitle, GetLangString(1506) + u' ' + name);
    auto *const table = m_face.control<SkinnedGrid>(ZoneTable);
    if (!table)
        return;
    writeRow(*table, table->rowOf(Top), {GetLangString(1467), GetLangString(1468)});
    writeRow(*table, table->rowOf(Temperature),
        {GetLangString(1494), zone ? measured(*zone) : degrees({})});
    writeRow(
        *table, table->rowOf(ZoneMode), {GetLangString(1495), zone ? modeOf(*zone) : QString()});
}

void HeatingPages::showSetPoint(const ThermoZone *zone, std::optional<double> changed)
{
    const SetPointLook look = zone ? setPointOf(*zone) : SetPointLook();
    m_face.setCaption(SetPoint, look.isAdjustable && changed ? setDegrees(*changed) : look.text);
    m_face.setShown(Warmer, look.isAdjustable);
    m_face.setShown(Colder, look.isAdjustable);
    m_face.setShown(Fan, zone && zone->ProbeType == Sonda::FanCoil);
    m_face.setShown(Knob, look.hasKnob);
    if (auto *const knob = look.hasKnob ? m_face.control<SkinnedGrid>(Knob) : nullptr) {
        for (int column = 0; column < KnobPositions; ++column)
            m_face.applyLook(
                *knob, knobLook, column == knobPosition(*zone) ? 1 : 2, 0, column, 0, column);
    }
}

void HeatingPages::showZones(const CentraleT &unit)
{
    auto *const table = m_face.control<SkinnedGrid>(ZoneTable);
    if (!table)
        return;
    QList<QStringList> rows;
    for (const auto &[number, zone] : unit.GetALLZone())
        rows.append(rowOf(number, zone));
    int row = writeRows(*table,
        {GetLangString(2050), GetLangString(2051), GetLangString(2052), GetLangString(2053)}, rows);
    for (const auto &[number, zone] : unit.GetALLZone()) {
        const bool hasFan =
            zone.ProbeType == Sonda::FanCoil && !unit.GetStatusCentrale().Status_Blocco_Remoto;
        table->setRowData(row, number);
        table->setButton(row++, FanColumn, hasFan ? m_fan : QPixmap(),
            hasFan ? m_fanPressed : QPixmap(), GetLangString(2045));
    }
}

void HeatingPages::showProbes(int code, const QList<Sonda *> &probes)
{
    auto *const table = m_face.control<SkinnedGrid>(code);
    if (!table)
        return;
    QList<QStringList> rows;
    for (const Sonda *probe : probes)
        rows.append({nameOf(*probe), measured(*probe)});
    writeRows(*table, {GetLangString(2050), GetLangString(2051)}, rows);
}
