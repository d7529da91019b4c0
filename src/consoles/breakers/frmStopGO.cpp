/*
 * Shows one breaker of a gateway on two pages, with the list of its breakers beside them. A choice
 * in the list and openFor() both end in SetStopGo(), which changes m_current and asks the breaker
 * for its state. Tables tie the codes of the skin to pages, types, status bits and commands.
 * isSeen() judges by controls for refresh() and click() alike, so a button of commands that isn't
 * shown sends nothing. The adjustable times go through BreakerSettings, which keeps its own
 * pointer to the breaker and must be switched along with m_current.
 */
#include "consoles/breakers/frmStopGO.h"

#include "common/Language.h"
#include "consoles/RunConsoles.h"
#include "consoles/breakers/BreakerTexts.h"
#include "objects/energy/StopGo.h"

using namespace Qt::StringLiterals;

namespace {

enum Code {
    AskAgain = 42,
    // This code, 43, and the next, 44, are also the values of m_page, so click() can take the code
    // over as the page.
    StatePage,
    InfoPage,
    Title = 101,
    AskForInformation = 145,
    InformationDate = 162,
    Breakers = 411,
    BasicState = 418,
    Counters,
    Resistances = 422,
    State = 425,
};

enum Types {
    // One bit for each type, so that an entry of controls can hold for several.
    Basic = 1 << StopGo::Basic,
    SelfTesting = 1 << StopGo::SelfTesting,
    Adjustable = 1 << StopGo::Adjustable,
    Others = SelfTesting | Adjustable,
    All = Basic | Others,
};

/// A state that has been told, as a further bit beside those of the breaker.
constexpr int Known = 1 << 30;

/// What is seen on a page, for which types of breaker, and how bits of its state must be.
constexpr struct
{
    int code;
    int page;
    int types;
    int bits = 0;
    // What the bits must equal after masking. Entry 110 masks Known and Open and wants Known
    // alone: told, and not open. With both left at 0 the state doesn't matter.
    int wanted = 0;
} controls[] = {
    {BasicState, StatePage, Basic},
    {State, StatePage, Others},
    {97, StatePage, Basic, Known, Known},
    {98, StatePage, Others, Known, Known},
    {99, StatePage, SelfTesting},
    {100, StatePage, SelfTesting, Known, Known},
    {107, StatePage, Adjustable, StopGo::Open, StopGo::Open},
    {110, StatePage, Adjustable, Known | StopGo::Open, Known},
    {111, StatePage, Adjustable, StopGo::Open, StopGo::Open},
    {137, StatePage, All, StopGo::WaitsToClose, StopGo::WaitsToClose},
    {161, StatePage, All, StopGo::WaitsToClose, StopGo::WaitsToClose},
    {138, StatePage, All, StopGo::OpenForHours, StopGo::OpenForHours},
    {160, StatePage, All, StopGo::OpenForHours, StopGo::OpenForHours},
    // The days between two tests of itself
    {163, StatePage, SelfTesting},
    {164, StatePage, SelfTesting},
    {26, StatePage, SelfTesting},
    {27, StatePage, SelfTesting},
    // The times after which it closes again
    {165, StatePage, Adjustable},
    {166, StatePage, Adjustable},
    {167, StatePage, Adjustable},
    {28, StatePage, Adjustable},
    {29, StatePage, Adjustable},
    {168, StatePage, Adjustable},
    {169, StatePage, Adjustable},
    {24, StatePage, Adjustable},
    {25, StatePage, Adjustable},

    {Counters, InfoPage, All},
    {Resistances, InfoPage, All},
    {InformationDate, InfoPage, All},
    {AskForInformation, InfoPage, All},
};

/// What a button does. One with a bit turns a function off, or on while that bit says it is off.
constexpr struct
{
    int code;
    bool (StopGo::*command)();
    int offBit = 0;
    // May be null only where offBit is 0, as click() then never picks it.
    bool (StopGo::*turnOn)() = nullptr;
} commands[] = {
    {97, &StopGo::DisabledAutoClose, StopGo::ReclosingOff, &StopGo::EnabledAutoClose},
    {98, &StopGo::DisabledAutoClose, StopGo::ReclosingOff, &StopGo::EnabledAutoClose},
    {99, &StopGo::ExecuteAutoTest},
    {100, &StopGo::DisabledAutoTest, StopGo::SelfTestOff, &StopGo::EnabledAutoTest},
    {107, &StopGo::DisabledCheck, StopGo::CheckOff, &StopGo::EnabledCheck},
    {110, &StopGo::OpenDevice},
    {111, &StopGo::CloseDevice},
};

constexpr struct
{
    int code;
    int text;
} captions[] = {{160, 2131}, {161, 2132}, {163, 2126}, {165, 2122}, {166, 2123}, {168, 2124}};

void fill(const ConsoleFace &face, int code, const QList<QStringList> &rows)
{
    auto *const grid = face.control<SkinnedGrid>(code);
    if (!grid)
        return;
    grid->setRows(int(rows.size()));
    for (int row = 0; row < grid->Rows(); ++row) {
        for (int column = 0; column < int(rows[row].size()); ++column)
            grid->setText(row, column, rows[row][column]);
    }
}

} // namespace

frmStopGO::frmStopGO(RunConsoles &run, const QString &gateway)
    : ConsoleWindow(u"frmStopGO"_s, u"//synoptic/stopgo_console/main"_s,
        run.section<StopGo>(u"frmStopGO"_s, gateway), &run.mainWindow()),
      m_breakers(run.devices<StopGo>(gateway)),
      frmListSG(*addPane(
          u"frmListSG"_s, u"//synoptic/stopgo_console/right_window"_s, ConsolePane::Right)),
      m_settings(face()), m_page(StatePage)
{
    connect(&frmListSG, &ConsoleFace::chosen, this,
        [this](int, const QVariant &breaker) { SetStopGo(breaker.value<StopGo *>()); });
}

void frmStopGO::openFor(RunConsoles &run, StopGo &breaker)
{
    auto *const console = run.consoleOf<frmStopGO>(breaker);
    if (!console)
        return;
    console->open();
    console->SetStopGo(run.device<StopGo>(RunConsoles::identityOf(breaker)));
}

void frmStopGO::SetStopGo(StopGo *breaker)
{
    if (!breaker)
        return;
    // Choosing the same breaker again keeps the page and any waiting setting, but still asks for
    // the state below.
    if (breaker != m_current) {
        m_settings.setBreaker(breaker);
        m_current = breaker;
        m_page = StatePage;
        refresh();
    }
    // What another panel has set, a breaker tells only when it is asked.
    int untagged = -1;
    breaker->VerStato(true, untagged, -1);
}

void frmStopGO::skinLoaded()
{
    for (const auto &[code, text] : captions)
        face().setCaption(code, GetLangString(text));
    frmListSG.makeList(Breakers, SkinnedGrid::Choose);
}

void frmStopGO::click(ConsoleFace &clicked, int code, int)
{
    if (&clicked != &face() || !m_current)
        return;
    if (code == StatePage || code == InfoPage)
        m_page = code;
    else if (code == AskForInformation)
        m_current->UpdateInfo();
    else if (code == AskAgain)
        std::ranges::for_each(m_breakers, &StopGo::askAgain);
    // Called for every code, as BreakerSettings passes over those that aren't its own.
    m_settings.click(code);
    const auto *const button =
        std::ranges::find_if(commands, [code](const auto &each) { return each.code == code; });
    if (button != std::end(commands) && isSeen(code)) {
        // With offBit 0 this is false and command is run. Entries with a bit are seen only once
        // the state is told, so a negative status, with its bits set, can't be taken for a
        // function turned off. Button 97 with ReclosingOff set runs EnabledAutoClose().
        const bool isOff = m_current->reported().StatusDevice & button->offBit;
        (m_current->*(isOff ? button->turnOn : button->command))();
    }
    refresh();
}

// What is shown

QString frmStopGO::ServerIp() const
{
    return m_current ? m_current->ServerIp() : QString();
}

// Needs m_current. A code without an entry in controls is never seen.
bool frmStopGO::isSeen(int code) const
{
    const int status = m_current->reported().StatusDevice;
    // An unknown status becomes 0, which fits only entries that ask for no bits. A closed
    // Adjustable breaker has Known set and Open clear, so 110 is seen and 107 and 111 are not.
    const int bits = status < 0 ? 0 : status | Known;
    return std::ranges::any_of(controls, [&](const auto &each) {
        return each.code == code && each.page == m_page && (each.types & (1 << m_current->type()))
            && (bits & each.bits) == each.wanted;
    });
}

void frmStopGO::refresh()
{
    if (!m_current)
        return;
    face().setCaption(Title, nameOf(*m_current) + u'-' + m_current->shownAddress());
    face().setUsable(AskAgain, m_page == StatePage);
    for (const int page : {int(StatePage), int(InfoPage)})
        face().setPressed(page, page == m_page);
    for (const auto &control : controls)
        face().setShown(control.code, isSeen(control.code));
    for (const auto &button : commands) {
        // Pressed means that the function is on, so the bit that says it is off is turned round.
        if (button.offBit != 0)
            face().setPressed(button.code, !(m_current->reported().StatusDevice & button.offBit));
    }
    const bool isBasic = m_current->type() == StopGo::Basic;
    // Only the grid that controls shows for this type is filled.
    fill(face(), isBasic ? BasicState : State, stateTexts(*m_current));
    fill(face(), Counters, counterTexts(*m_current));
    fill(face(), Resistances, resistanceTexts(*m_current));
    face().setCaption(InformationDate, informationDate(*m_current));
    m_settings.refresh();
    showList();
}

void frmStopGO::showList()
{
    frmListSG.showList(Breakers, m_breakers, m_current, [](auto *each) { return nameOf(*each); });
    auto *const list = frmListSG.control<SkinnedGrid>(Breakers);
    // Row and breaker go by the same index, so the list must keep the order of m_breakers. An
    // empty picture clears the mark of a fault that is over.
    for (int row = 0; list && row < list->Rows(); ++row)
        list->setPicture(
            row, 1, m_breakers[row]->hasFault() ? frmListSG.picture(u"imgunchecked"_s) : QPixmap());
}
