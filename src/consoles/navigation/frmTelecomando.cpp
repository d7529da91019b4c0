/*
 * Turns clicks on the navigation console into sheet changes, layer filters and run commands. The
 * face holds the buttons, and two side panes list the sheets and the layers; their choices and
 * ticks arrive as signals connected in the constructor, while clicks on the face go through
 * click(). Changes to sheets or layers end in refresh(), which rebuilds captions, usable states
 * and lists from the project and m_levels. Run commands leave as a signal of RunConsoles with a
 * text key.
 */
#include "consoles/navigation/frmTelecomando.h"

#include "common/Language.h"
#include "common/Program.h"
#include "consoles/RunConsoles.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"
#include "toolkit/MyButton.h"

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
enum Code { Sheets = 407, Layer = 408, LayerTick = 1101, SheetTick = 1103 };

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
    connect(&frmLivelli, &ConsoleFace::chosen, this, [this](int, const QVariant &sheet) {
        m_run.sheets().showSheet(sheet.value<Sheet *>());
        sheetsUsed();
    });
    connect(&frmLivelli, &ConsoleFace::ticked, this, [this](int, const QVariant &sheet) {
        m_levels.toggle(sheet.value<Sheet *>());
        sheetsUsed();
    });
    connect(&frmFiltri, &ConsoleFace::ticked, this, [this](int, const QVariant &layer) {
        Layers &layers = *m_run.project().layers();
        // The new state is the opposite of what the project holds, not of what the tick shows, so
        // refresh() has to bring the tick in line afterwards.
        layers.setVisibleToOperator(layer.toInt(), !layers.isVisible(layer.toInt()));
        refresh();
    });
    connect(&run.sheets(), &SheetWindows::sheetShown, this, [this] {
        // A hidden console can skip this, because open() refreshes it anyway.
        if (isVisible())
            refresh();
    });
}

QPoint frmTelecomando::firstCorner() const
{
    const QRect around = parentWidget()->geometry();
    // At the left edge of the main window and centred on its height: with the centre at y 500 and
    // a face 200 high, the top is at 400.
    return {around.left(), around.center().y() - face().height() / 2};
}

void frmTelecomando::open()
{
    ConsoleWindow::open();
    // The list made in the constructor assumed LevelSheets::Most buttons. Here it is read again
    // from the ini file for the buttons that the face really has, which limits how many sheets can
    // be kept.
    m_levels = LevelSheets(m_run.project(), levelButtons().size());
    refresh();
}

void frmTelecomando::skinLoaded()
{
    frmLivelli.makeList(Sheets, SkinnedGrid::OnlyMark, SheetTick);
    frmFiltri.makeList(Layer, SkinnedGrid::OnlyMark, LayerTick);
}

QList<int> frmTelecomando::levelButtons() const
{
    QList<int> indexes;
    for (int index = 1; index <= LevelSheets::Most; ++index) {
        // Indexes may have gaps: a skin with only the buttons 1 and 3 gives {1, 3}.
        if (face().control<MyButton>(Level, index))
            indexes.append(index);
    }
    return indexes;
}

void frmTelecomando::refresh()
{
    int place = 0;
    for (const int button : levelButtons()) {
        // Sheets go by the position among the buttons found, not by the index: with {1, 3}, button
        // 3 shows sheet 2. The Level case in click() must count in the same way.
        const Sheet *sheet = m_levels.at(++place);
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
    const QList<Sheet *> &sheets = m_run.project().sheets();
    frmLivelli.showList(Sheets, sheets, m_run.sheets().current(), &Sheet::Caption);
    frmLivelli.showTicks(Sheets, sheets, [this](auto *sheet) { return m_levels.contains(sheet); });
}

void frmTelecomando::showLayers()
{
    QList<int> layers(Layers::All.size());
    // The rows carry indexes into Layers::All, which the ticked signal hands back as the layer
    // number. The -1 below equals none of them, so no layer is the current one.
    std::iota(layers.begin(), layers.end(), 0);
    frmFiltri.showList(
        Layer, layers, -1, [](int layer) { return GetLangString(Layers::All[layer].name); });
    frmFiltri.showTicks(
        Layer, layers, [this](int layer) { return m_run.project().layers()->isVisible(layer); });
}

void frmTelecomando::sheetsUsed()
{
    emit m_run.sheets().NoteRunActivity();
    refresh();
}

void frmTelecomando::command(const char *key)
{
    emit m_run.commandRequested(QString::fromLatin1(key));
}

void frmTelecomando::click(ConsoleFace &clicked, int code, int index)
{
    // The panes report through chosen and ticked, and their codes are not those of the Button
    // enum.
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
        // Position instead of index, as in refresh(): with {1, 3}, index 3 is found at 1 and leads
        // to sheet 2.
        m_run.sheets().showSheet(m_levels.at(int(levelButtons().indexOf(index)) + 1));
        return sheetsUsed();
    case SheetList:
        return toggle(frmLivelli, code);
    case Filters:
        return toggle(frmFiltri, code);
    }
}

void frmTelecomando::toggle(ConsolePane &pane, int button)
{
    // Has to be read before both panes are hidden, or a second click on the same button would open
    // the pane again instead of closing it.
    const bool opens = !pane.isVisible();
    frmLivelli.hide();
    frmFiltri.hide();
    if (!opens)
        return;
    const auto *beside = face().control<MyButton>(button);
    // With the console ending at x 1700 and the screen at 1919, a pane 200 wide fits on the right
    // (1900), but one 300 wide (2000) goes to the left by its own width.
    const bool hasRoom = place().right() + pane.width() <= screen()->geometry().right();
    pane.setOffset({hasRoom ? face().width() : -pane.width(), beside ? beside->y() : 0});
    // Fills the lists before the pane appears.
    refresh();
    pane.show();
}
