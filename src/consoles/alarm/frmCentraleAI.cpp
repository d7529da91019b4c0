#include "consoles/alarm/frmCentraleAI.h"

#include "common/Language.h"
#include "consoles/RunConsoles.h"
#include "consoles/alarm/AlarmRows.h"
#include "toolkit/SkinnedGrid.h"

#include <QTableWidget>

using namespace Qt::StringLiterals;

namespace {
enum Code { ReadAgain = 42, Title = 101, Units = 403, Status = 404, UnitName = 1102, UnitTick };

/// Writes over several columns as over one.
void write(SkinnedGrid &grid, int row, int column, int width, const QString &text)
{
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
    connect(&frmLstAI, &ConsoleFace::cellClicked, this,
        [this](int, int row, int column) { clickUnit(row, column); });
    connect(&face(), &ConsoleFace::cellClicked, this, [this](int code, int row) {
        const auto *const grid = face().control<SkinnedGrid>(code);
        if (grid && grid->RowData(row) == AlarmRows::Alarm)
            emit m_run.commandRequested(u"btAllarme"_s);
    });
}

void frmCentraleAI::openFor(RunConsoles &run, CentraleAILNK &unit)
{
    auto *const console = run.console<frmCentraleAI>();
    // Of several objects for a unit one hears its events and stands for all.
    console->m_current = run.devices<CentraleAILNK>(RunConsoles::gatewayOf(unit)).value(0);
    console->open();
}

void frmCentraleAI::skinLoaded()
{
    if (auto *const list = frmLstAI.control<SkinnedGrid>(Units))
        list->makeList(list->columnOf(UnitTick));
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
    showUnits();
    if (!m_current)
        return;
    face().setCaption(Title, m_current->Etichetta);
    if (auto *const grid = face().control<SkinnedGrid>(Status)) {
        for (int row = 0; row < grid->Rows(); ++row)
            showRow(*grid, row);
    }
}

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
    int column = 1;
    for (const AlarmRows::Cell &cell : AlarmRows::cells(code, *m_current)) {
        write(grid, row, column, cell.width, cell.text);
        for (const int look : cell.looks)
            face().applyLook(grid, code, look, row, column, row, column);
        column += cell.width;
    }
}

void frmCentraleAI::showUnits()
{
    auto *const list = frmLstAI.control<SkinnedGrid>(Units);
    if (!list)
        return;
    list->setRows(int(m_units.size()));
    for (int row = 0; row < list->Rows(); ++row) {
        list->setText(row, list->columnOf(UnitName), m_units[row]->Etichetta);
        list->setPicture(row, list->columnOf(UnitTick),
            frmLstAI.picture(m_units[row]->Disabled ? u"imgunchecked"_s : u"imgchecked"_s));
    }
    list->setCurrentRow(int(m_units.indexOf(m_current)));
}

void frmCentraleAI::clickUnit(int row, int column)
{
    const auto *const list = frmLstAI.control<SkinnedGrid>(Units);
    m_current = m_units.value(row);
    if (list && m_current && list->ColData(column) == UnitTick)
        m_current->Disabled = !m_current->Disabled;
    refresh();
}

void frmCentraleAI::click(ConsoleFace &clicked, int code, int)
{
    if (&clicked != &face() || code != ReadAgain || !m_current)
        return;
    // Nothing is forgotten: the unit doesn't repeat an alarm that goes on.
    int step = -1;
    m_current->VerStato(true, step, -1);
}
