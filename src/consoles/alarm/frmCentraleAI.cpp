/*
 * Lists the units in the pane on the right and shows the chosen one, m_current, in the grid of the
 * main face. Each grid row carries a code as its data, and showRow() goes by that code: the cells
 * come from AlarmRows, except for the alarm row, which is drawn here. tick() only flips m_blinks,
 * and the alarm row takes it up at the next refresh.
 */
#include "consoles/alarm/frmCentraleAI.h"

#include "common/Language.h"
#include "consoles/RunConsoles.h"
#include "consoles/alarm/AlarmRows.h"

#include <QTableWidget>

using namespace Qt::StringLiterals;

namespace {
enum Code { ReadAgain = 42, Title = 101, Units = 403, Status = 404, UnitTick = 1103 };

/// Writes over several columns as over one.
void write(SkinnedGrid &grid, int row, int column, int width, const QString &text)
{
    // Set only when it differs, so that a refresh doesn't lay the same span again.
    if (width > 1 && grid.table().columnSpan(row, column) != width)
        grid.table().setSpan(row, column, 1, width);
    grid.setText(row, column, text);
}
} // namespace

frmCentraleAI::frmCentraleAI(RunConsoles &run, const QString &)
    : ConsoleWindow(u"frmCentraleAI"_s, u"//synoptic/antitheft_console/main"_s, u"frmCentraleAI"_s,
        &run.mainWindow()),
      m_run(run), frmLstAI(*addPane(u"frmLstAI"_s, u"//synoptic/antitheft_console/right_window"_s,
                      ConsolePane::Right)),
      m_units(run.devices<CentraleAILNK>())
{
    connect(&frmLstAI, &ConsoleFace::chosen, this, [this](int, const QVariant &unit) {
        m_current = unit.value<CentraleAILNK *>();
        refresh();
    });
    connect(&frmLstAI, &ConsoleFace::ticked, this, [this](int, const QVariant &unit) {
        auto *const ticked = unit.value<CentraleAILNK *>();
        // refresh() shows the tick as the reverse of this flag.
        ticked->Disabled = !ticked->Disabled;
        refresh();
    });
    connect(&face(), &ConsoleFace::cellClicked, this, [this](int code, int row) {
        const auto *const grid = face().control<SkinnedGrid>(code);
        // The row's data tells the alarm row, wherever the skin puts it.
        if (grid && grid->RowData(row) == AlarmRows::Alarm)
            emit m_run.commandRequested(u"btAllarme"_s);
    });
}

void frmCentraleAI::openFor(RunConsoles &run, CentraleAILNK &unit)
{
    auto *const console = run.console<frmCentraleAI>();
    // Of several objects for a unit one hears its events and stands for all.
    console->m_current = run.devices<CentraleAILNK>(RunConsoles::gatewayOf(unit)).value(0);
    // An empty list has left m_current null, and refresh() then fills only the list of units.
    console->open();
}

void frmCentraleAI::skinLoaded()
{
    frmLstAI.makeList(Units, SkinnedGrid::Choose, UnitTick);
}

QString frmCentraleAI::ServerIp() const
{
    return m_current ? m_current->ServerIp() : QString();
}

void frmCentraleAI::tick()
{
    m_blinks = !m_blinks;
}

void frmCentraleAI::refresh()
{
    const auto nameOf = [this](const CentraleAILNK *unit) {
        return m_run.titleOf(*unit, unit->Etichetta);
    };
    // Comes before the test of m_current, so that a unit can be chosen while none is.
    frmLstAI.showList(Units, m_units, m_current, nameOf);
    frmLstAI.showTicks(Units, m_units, [](const CentraleAILNK *unit) { return !unit->Disabled; });
    if (!m_current)
        return;
    face().setCaption(Title, nameOf(m_current));
    if (auto *const grid = face().control<SkinnedGrid>(Status)) {
        for (int row = 0; row < grid->Rows(); ++row)
            showRow(*grid, row);
    }
}

// Needs m_current, which refresh() has tested.
void frmCentraleAI::showRow(SkinnedGrid &grid, int row)
{
    const int code = grid.RowData(row);
    if (code == AlarmRows::Alarm) {
        // Between two flashes the row is empty and not hidden: a click always leads to the alarms.
        write(grid, row, 0, grid.Cols(), m_blinks ? QString() : GetLangString(909));
        if (m_blinks)
            grid.setCell(SkinnedGrid::CellBackColor, row, 0, row, 0, grid.BackColor());
        else
            face().applyLook(grid, code, 1, row, 0, row, 0);
        grid.table().setRowHidden(row, !AlarmRows::isAlarmed(*m_current));
        return;
    }
    grid.setText(row, 0, AlarmRows::heading(code));
    // Column 0 has the heading. The widths 3, 2 and 4 of OtherZones put its cells at columns 1, 4
    // and 6.
    int column = 1;
    for (const AlarmRows::Cell &cell : AlarmRows::cells(code, *m_current)) {
        write(grid, row, column, cell.width, cell.text);
        // In the order of the list, as a later look lies upon an earlier one.
        for (const int look : cell.looks)
            face().applyLook(grid, code, look, row, column, row, column);
        column += cell.width;
    }
}

void frmCentraleAI::click(ConsoleFace &clicked, int code, int)
{
    // The code counts only on the main face.
    if (&clicked != &face() || code != ReadAgain || !m_current)
        return;
    // Nothing is forgotten: the unit doesn't repeat an alarm that goes on.
    int step = -1;
    m_current->VerStato(true, step, -1);
}
