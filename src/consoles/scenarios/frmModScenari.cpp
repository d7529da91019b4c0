/*
 * Lets the operator choose a module in the side pane and one of its scenarios in the grid, then
 * run, teach or erase it. conditionOf() reduces a module's state to one bit, and refresh() matches
 * that bit against a table to decide which buttons can be used. A second table links buttons to
 * the methods of the module that take a scenario number. The list holds one object for each place,
 * so a module from outside has to be mapped with sameAs() before it becomes the current one.
 */
#include "consoles/scenarios/frmModScenari.h"

#include "common/Language.h"
#include "consoles/RunConsoles.h"
#include "consoles/ScrollButtons.h"

using namespace Qt::StringLiterals;

namespace {
enum Code {
    Down = 15,
    Up = 16,
    Slide = 23, ///< On the pane.
    ReadAgain = 42,
    Title = 101,
    Learn = 200,
    EndLearning = 201,
    Erase = 202,
    EraseAll = 203,
    Lock = 204,
    Run = 205,
    Learns = 206,
    Scenarios = 420,
    Modules = 421,
};
// Scenarios count from 1 and grid rows from 0, so row 0 is scenario 1 and row 15 is scenario 16.
constexpr int ScenarioCount = 16;

/// What can be done with a module.
enum Condition { Locked = 1, Learning = 2, Ready = 4, Unreported = 8 };

Condition conditionOf(const ModScenari &module)
{
    // The lock is tested first: a locked module counts as Locked even if its status is
    // Programming, so it neither hides the pane nor keeps the console open.
    if (module.MSLock)
        return Locked;
    if (module.Status() == ModScenari::Programming)
        return Learning;
    return module.Status() == ModScenari::Ready ? Ready : Unreported;
}

constexpr struct
{
    Code code;
    // A mask of Condition bits. Run has Locked | Ready, 1 | 4 = 5; a learning module has 2, and 5
    // & 2 = 0 makes the button unusable.
    int usable; ///< In these conditions.
} buttons[] = {
    {Learn, Ready},
    {EndLearning, Learning},
    {Erase, Ready},
    {EraseAll, Ready},
    {Run, Locked | Ready},
    {Scenarios, Locked | Ready | Unreported},
    {Up, Locked | Ready | Unreported},
    {Down, Locked | Ready | Unreported},
    {ReadAgain, Locked | Ready | Unreported},
    {Code(ConsoleFace::CloseButton), Locked | Ready | Unreported},
};
/// What buttons do with the chosen scenario.
constexpr struct
{
    Code button;
    bool (ModScenari::*command)(int ID_Scenario);
} commands[] = {
    {Learn, &ModScenari::StartScenarioProgramm},
    {EndLearning, &ModScenari::StopScenarioProgramm},
    {Erase, &ModScenari::DeleteSingleScenario},
    {Run, &ModScenari::RunScenarioProgramm},
};

/// The one of them that stands for the module.
ModScenari *sameAs(const ModScenari &module, const QList<ModScenari *> &modules)
{
    // Compares places instead of pointers, because several objects can stand for the same module.
    const auto same = std::ranges::find(modules, module.place(), &ModScenari::place);
    return same == modules.end() ? nullptr : *same;
}

/// Each module once, however many objects it has.
QList<ModScenari *> modulesOf(const RunConsoles &run, const QString &gateway)
{
    QList<ModScenari *> modules;
    for (ModScenari *module : run.devices<ModScenari>(gateway)) {
        // The first object found for a place stays; later ones with the same place are left out.
        if (!sameAs(*module, modules))
            modules.append(module);
    }
    return modules;
}
QString nameOf(int scenario)
{
    return GetLangString(1986).replace("%1"_L1, QString::number(scenario));
}

} // namespace

frmModScenari::frmModScenari(RunConsoles &run, const QString &gateway)
    : ConsoleWindow(u"frmModScenari"_s, u"//synoptic/scenario_console/main"_s,
        run.section<ModScenari>(u"frmModScenari"_s, gateway), &run.mainWindow()),
      frmListMS(*addPane(
          u"frmListMS"_s, u"//synoptic/scenario_console/right_window"_s, ConsolePane::Right)),
      m_run(run), m_modules(modulesOf(run, gateway))
{
    face().scrollButtons().setRowButtons(Up, Down);
    connect(&frmListMS, &ConsoleFace::chosen, this, [this](int, const QVariant &module) {
        m_current = module.value<ModScenari *>();
        refresh();
    });
}

void frmModScenari::openFor(RunConsoles &run, ModScenari &module)
{
    auto *const console = run.consoleOf<frmModScenari>(module);
    if (!console)
        return;
    // The given object may be one that modulesOf() left out, so its counterpart in the list is
    // taken. This comes before open(), so that the console opens with that module as the current
    // one.
    console->m_current = sameAs(module, console->m_modules);
    console->open();
}

void frmModScenari::skinLoaded()
{
    if (auto *const grid = face().control<SkinnedGrid>(Scenarios)) {
        grid->makeList(SkinnedGrid::OnlyMark);
        grid->setRows(ScenarioCount);
        for (int row = 0; row < grid->Rows(); ++row)
            grid->setText(row, 0, nameOf(row + 1));
        // One is always chosen: who finds a module that learns can't choose, but has to end it.
        grid->setCurrentRow(0);
    }
    frmListMS.makeList(Modules, SkinnedGrid::Choose);
}

QString frmModScenari::ServerIp() const
{
    return m_current ? m_current->ServerIp() : QString();
}

void frmModScenari::refresh()
{
    // The list is shown even without a current module, for that is where one gets chosen.
    // m_current is a QPointer and turns null when its module is destroyed.
    showModules();
    if (!m_current)
        return;
    const Condition condition = conditionOf(*m_current);
    face().setCaption(
        Title, m_run.titleOf(*m_current, m_current->property("Etichetta").toString()));
    for (const auto &[code, usable] : buttons)
        face().setUsable(code, usable & condition);
    face().setShown(Learns, condition == Learning);
    face().setPressed(Lock, m_current->MSLock);
    frmListMS.setUsable(Slide, condition != Learning);
    // The pane is closed and its slide button unusable while the module learns, so the operator
    // stays with the module that has to be ended.
    if (condition == Learning) {
        frmListMS.setExposed(false);
        // Another one may have been chosen before a slow module began, and the marked one is ended.
        auto *const grid = face().control<SkinnedGrid>(Scenarios);
        // taught() counts from 1: 5 marks row 4, and 0 would give row -1, which leaves the choice
        // as it is.
        if (const int row = m_current->taught() - 1; grid && row >= 0 && row < grid->Rows())
            grid->setCurrentRow(row);
    }
}

void frmModScenari::showModules()
{
    frmListMS.showList(Modules, m_modules, m_current,
        [](const ModScenari *module) { return module->property("Etichetta").toString(); });
}

void frmModScenari::CloseMe()
{
    // While the module learns, the request is dropped. Without a current module there is nothing
    // to end and the console closes.
    if (!m_current || conditionOf(*m_current) != Learning)
        ConsoleWindow::CloseMe();
}

void frmModScenari::click(ConsoleFace &clicked, int code, int)
{
    const auto *const grid = face().control<SkinnedGrid>(Scenarios);
    // Without a grid or a current row this is 0, which keeps the commands of the table from being
    // sent.
    const int scenario = grid ? grid->currentRow() + 1 : 0;
    // The tests run from left to right, so the operator is asked only for a click on the face with
    // a module present. A refusal returns before anything is sent.
    if (&clicked != &face() || !m_current
        || (code == Erase && !face().confirm(code, nameOf(scenario)))
        || (code == EraseAll && !face().confirm(code)))
        return;
    // These three need no scenario number and so stand outside the table of commands.
    if (code == ReadAgain)
        m_current->askAgain();
    else if (code == EraseAll)
        m_current->DeleteAllScenario();
    else if (code == Lock)
        m_current->MSLock ? m_current->UnlockModule() : m_current->LockModule();
    for (const auto &[button, command] : commands) {
        if (button == code && scenario > 0)
            (m_current->*command)(scenario);
    }
    refresh();
}
