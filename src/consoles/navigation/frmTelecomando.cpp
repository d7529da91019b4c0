#include "consoles/navigation/frmTelecomando.h"

#include "common/Language.h"
#include "common/Program.h"
#include "consoles/RunConsoles.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"
#include "toolkit/MyButton.h"
#include "toolkit/SkinnedGrid.h"

#include <QScreen>

using namespace Qt::StringLiterals;

namespace {

enum Button {
    Run = 34,
    Stop = 35,
    Level = 36, ///< With the indexes 1 to 3.
    SheetList = 39,
    Filters = 40,
    Home = 41,
    UpdateAll = 42,
};

/// Grids of the panes and the codes of their columns.
enum Code { Sheets = 407, Layer = 408, LayerName = 1100, LayerTick, SheetName, SheetTick };

void fillRow(const ConsoleFace &pane, SkinnedGrid &grid, int row, int nameColumn,
    const QString &name, int tickColumn, bool ticked)
{
    grid.setText(row, grid.columnOf(nameColumn), name);
    grid.setPicture(
        row, grid.columnOf(tickColumn), pane.picture(ticked ? u"imgchecked"_s : u"imgunchecked"_s));
}

} // namespace

frmTelecomando::frmTelecomando(RunConsoles &run, const QString &)
    : ConsoleWindow(u"frmTelecomando"_s, u"//synoptic/navigation_console/main"_s, u"GENERALE"_s,
        &run.mainWindow()),
      m_run(run), frmLivelli(*addPane(u"frmLivelli"_s,
                      u"//synoptic/navigation_console/sheet_window"_s, ConsolePane::Right, 0)),
      frmFiltri(*addPane(
          u"frmFiltri"_s, u"//synoptic/navigation_console/filter_window"_s, ConsolePane::Right, 0)),
      m_levels(run.project())
{
    connect(&frmLivelli, &ConsoleFace::cellClicked, this,
        [this](int, int row, int column) { clickSheet(row, column); });
    connect(&frmFiltri, &ConsoleFace::cellClicked, this,
        [this](int, int row, int column) { clickLayer(row, column); });
    connect(&run.sheets(), &SheetWindows::sheetShown, this, [this] {
        if (isVisible())
            refresh();
    });
}

QPoint frmTelecomando::firstCorner() const
{
    const QRect around = parentWidget()->geometry();
    return {around.left(), around.center().y() - face().height() / 2};
}

void frmTelecomando::open()
{
    m_levels = LevelSheets(m_run.project());
    ConsoleWindow::open();
}

void frmTelecomando::skinLoaded()
{
    if (auto *grid = frmLivelli.control<SkinnedGrid>(Sheets))
        grid->makeList(grid->columnOf(SheetTick));
    if (auto *grid = frmFiltri.control<SkinnedGrid>(Layer))
        grid->makeList(grid->columnOf(LayerTick));
}

void frmTelecomando::refresh()
{
    for (int button = 1; button <= LevelSheets::Most; ++button) {
        const Sheet *sheet = m_levels.at(button);
        face().setCaption(Level, button, sheet ? sheet->Caption() : QString());
        face().setUsable(Level, sheet, button);
    }
    face().setShown(Run, !Program::mode().isRun());
    face().setShown(Stop, Program::mode().isRun());
    face().setUsable(UpdateAll, Program::mode().isRun());
    face().setUsable(Filters, m_run.project().settings()->enable_filterfunction);
    showSheets();
    showLayers();
}

void frmTelecomando::showSheets()
{
    auto *grid = frmLivelli.control<SkinnedGrid>(Sheets);
    if (!grid)
        return;
    const QList<Sheet *> &sheets = m_run.project().sheets();
    grid->setRows(int(sheets.size()));
    for (int row = 0; row < grid->Rows(); ++row)
        fillRow(frmLivelli, *grid, row, SheetName, sheets[row]->Caption(), SheetTick,
            m_levels.contains(sheets[row]));
    grid->setCurrentRow(int(sheets.indexOf(m_run.sheets().current())));
}

void frmTelecomando::showLayers()
{
    auto *grid = frmFiltri.control<SkinnedGrid>(Layer);
    if (!grid)
        return;
    grid->setRows(int(Layers::All.size()));
    for (int row = 0; row < grid->Rows(); ++row)
        fillRow(frmFiltri, *grid, row, LayerName, GetLangString(Layers::All[row].name), LayerTick,
            m_run.project().layers()->isVisible(row));
}

void frmTelecomando::command(const char *key)
{
    emit m_run.commandRequested(QString::fromLatin1(key));
}

void frmTelecomando::click(ConsoleFace &clicked, int code, int index)
{
    if (&clicked != &face())
        return;
    switch (code) {
    case Run:
        return command("btRun");
    case Stop:
        return command("btStop");
    case Home:
        command("btHome");
        emit m_run.sheets().NoteRunActivity();
        return;
    case UpdateAll:
        return command("btUpdQBL");
    case Level:
        m_run.sheets().showSheet(m_levels.at(index));
        emit m_run.sheets().NoteRunActivity();
        return refresh();
    case SheetList:
        return toggle(frmLivelli, code);
    case Filters:
        return toggle(frmFiltri, code);
    }
}

void frmTelecomando::toggle(ConsolePane &pane, int button)
{
    const bool opens = !pane.isVisible();
    frmLivelli.hide();
    frmFiltri.hide();
    if (!opens)
        return;
    const auto *beside = face().control<MyButton>(button);
    const bool hasRoom = place().right() + pane.width() <= screen()->geometry().right();
    pane.setOffset({hasRoom ? face().width() : -pane.width(), beside ? beside->y() : 0});
    refresh();
    pane.show();
}

void frmTelecomando::clickSheet(int row, int column)
{
    Sheet *sheet = m_run.project().sheets().value(row);
    const auto *grid = frmLivelli.control<SkinnedGrid>(Sheets);
    if (!sheet || !grid)
        return;
    if (grid->ColData(column) == SheetTick)
        m_levels.toggle(sheet);
    else
        m_run.sheets().showSheet(sheet);
    emit m_run.sheets().NoteRunActivity();
    refresh();
}

void frmTelecomando::clickLayer(int row, int column)
{
    Layers &layers = *m_run.project().layers();
    const auto *grid = frmFiltri.control<SkinnedGrid>(Layer);
    if (grid && grid->ColData(column) == LayerTick)
        layers.setVisible(row, !layers.isVisible(row));
    refresh();
}
