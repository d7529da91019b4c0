/*
 * Turns what a burglar alarm reports into cells of text, width and looks, one row at a time.
 * isAlarmed() builds the same cells and searches them for the looks in alarmLooks, so the alarm
 * and the picture agree; a look that changes in a cell must change in that table too.
 */
#include "consoles/alarm/AlarmRows.h"

#include "common/Language.h"
#include "objects/household/CentraleAILNK.h"

using namespace Qt::StringLiterals;

namespace {
using AlarmRows::Cell;

constexpr int Columns = 9; ///< Behind the heading.

/// The looks that tell of an alarm.
constexpr struct
{
    AlarmRows::Row row;
    // Looks count within their row: 1 is an alarm in Technical, but a good battery in Battery.
    int look;
} alarmLooks[] = {{AlarmRows::Battery, 2}, {AlarmRows::Zones, 3}, {AlarmRows::OtherZones, 1},
    {AlarmRows::Technical, 1}};

Cell state(const CentraleAILNK &unit)
{
    // isActive() has three answers: false gives text 112, while an empty one falls through to the
    // question marks.
    if (unit.isActive() == false)
        return {Columns, GetLangString(112), {3}};
    if (!unit.isActive() || !unit.isArmed())
        return {Columns, u"??"_s, {3}};
    return {Columns, GetLangString(113) + u' ' + GetLangString(*unit.isArmed() ? 114 : 115),
        {*unit.isArmed() ? 1 : 2}};
}

Cell battery(const CentraleAILNK &unit)
{
    if (unit.isActive() == false)
        return {Columns, GetLangString(112), {3}};
    if (!unit.isActive() || !unit.isBatteryBad())
        return {Columns, u"??"_s, {3}};
    return {
        Columns, GetLangString(*unit.isBatteryBad() ? 110 : 109), {*unit.isBatteryBad() ? 2 : 1}};
}

QList<Cell> zones(const CentraleAILNK &unit, bool isActive)
{
    const auto watched = unit.GetParz();
    const auto alarms = unit.GetZoneAll();
    QList<Cell> cells;
    // Entry 0 is passed over, as zones count from 1. alarms is read at the indexes of watched, so
    // it must be at least as long.
    for (int zone = 1; zone < int(watched.size()); ++zone) {
        const QList<int> looks{watched[zone] ? 2 : 1, alarms[zone] ? 3 : 4};
        // An inactive unit gets look 5 alone, so alarm flags it still holds can't raise an alarm.
        cells.append({1, QString::number(zone), isActive ? looks : QList<int>{5}});
    }
    return cells;
}

/// Cells that are in alarm (1), quiet (2), or say nothing (3).
Cell alarmCell(int width, const QString &text, bool isActive, bool isAlarmed)
{
    return {width, text, {!isActive ? 3 : isAlarmed ? 1 : 2}};
}
} // namespace

QString AlarmRows::heading(int row)
{
    static const QHash<int, int> texts{{State, 901}, {Battery, 902}, {Zones, 903},
        {OtherZones, 904}, {Technical, 905}, {Gateway, 111}};
    return texts.contains(row) ? GetLangString(texts[row]) : QString();
}

QList<Cell> AlarmRows::cells(int row, const CentraleAILNK &unit)
{
    const bool isActive = unit.isWatching();
    switch (row) {
    case State:
        return {state(unit)};
    case Battery:
        return {battery(unit)};
    case Zones:
        return zones(unit, isActive);
    case OtherZones:
        // The widths 3, 2 and 4 fill the nine columns.
        return {alarmCell(3, GetLangString(906), isActive, unit.lcZonaIns()),
            alarmCell(2, GetLangString(907), isActive, unit.lcAntipanico()),
            alarmCell(4, GetLangString(908), isActive, unit.lcZonaCentrale())};
    case Technical: {
        QList<Cell> cells;
        const auto channels = unit.GetAux();
        for (int channel = 1; channel < int(channels.size()); ++channel)
            cells.append(alarmCell(1, QString::number(channel), isActive, channels[channel]));
        return cells;
    }
    case Gateway:
        return {{Columns, unit.shownAddress(), {unit.isActive().value_or(false) ? 1 : 2}}};
    }
    // Alarm and unknown codes have no cells.
    return {};
}

bool AlarmRows::isAlarmed(const CentraleAILNK &unit)
{
    return std::ranges::any_of(alarmLooks, [&unit](const auto &alarm) {
        return std::ranges::any_of(cells(alarm.row, unit),
            [&alarm](const Cell &cell) { return cell.looks.contains(alarm.look); });
    });
}
