#include "consoles/sound/RoomsPane.h"

#include "consoles/ConsolePane.h"
#include "toolkit/SkinnedGrid.h"

using namespace Qt::StringLiterals;

namespace {
enum Code {
    TickAll = 208,
    Send = 209,
    TickColumn = 1103,
};

constexpr int grids[] = {423, 424}; ///< Rooms 1 to 4 and 5 to 8.
constexpr int RoomsInGrid = 4;
constexpr int AllRooms = (1 << Sorgente::MaxAmbientiMM) - 1;
constexpr int TicksInView = 6;
} // namespace

RoomsPane::RoomsPane(ConsolePane &pane) : QObject(&pane), m_pane(pane)
{
    connect(&pane, &ConsoleFace::cellClicked, this, &RoomsPane::tickRoom);
}

void RoomsPane::setSource(const SoundSource &source)
{
    if (source == m_source)
        return;
    m_source = source;
    m_hold.end();
}

void RoomsPane::hold()
{
    m_hold.begin(TicksInView);
}

void RoomsPane::skinLoaded()
{
    for (const int code : grids) {
        if (auto *const grid = m_pane.control<SkinnedGrid>(code))
            grid->makeList(grid->columnOf(TickColumn));
    }
}

void RoomsPane::refresh()
{
    if (!m_source)
        return;
    if (!m_hold.isActive())
        m_ticked = m_source.rooms();
    for (int room = 0; room < Sorgente::MaxAmbientiMM; ++room) {
        auto *const grid = m_pane.control<SkinnedGrid>(grids[room / RoomsInGrid]);
        if (!grid)
            continue;
        const bool isTicked = m_ticked & (1 << room);
        grid->setPicture(
            room % RoomsInGrid, 0, m_pane.picture(isTicked ? u"imgchecked"_s : u"imgunchecked"_s));
        grid->setText(room % RoomsInGrid, 1, *m_source.system->GetMMAmbiente(room + 1));
    }
}

void RoomsPane::tickRoom(int code, int row, int column)
{
    const auto *const grid = m_pane.control<SkinnedGrid>(code);
    if (!grid || grid->ColData(column) != TickColumn)
        return;
    const int bit = 1 << (row + (code == grids[1] ? RoomsInGrid : 0));
    if (m_ticked & bit)
        return;
    m_ticked |= bit;
    hold();
    refresh();
}

void RoomsPane::click(int code)
{
    if (!m_source || (code != TickAll && code != Send))
        return;
    hold();
    if (code == TickAll) {
        m_ticked = AllRooms;
        return refresh();
    }
    for (int room = 1; room <= Sorgente::MaxAmbientiMM; ++room) {
        if (m_ticked & (1 << (room - 1)))
            m_source.system->SetMMAmb(m_source.number, room);
    }
    m_source.system->UpdateAmb();
}
