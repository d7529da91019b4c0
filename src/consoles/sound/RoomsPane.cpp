/*
 * Shows the rooms of a sound matrix with ticks and sends the ticked ones to the chosen source.
 * Ticks are first gathered in m_ticked and reach the matrix only with the Send button. Each change
 * begins a hold, during which refresh() keeps the operator's ticks instead of taking the reported
 * rooms.
 */
#include "consoles/sound/RoomsPane.h"

#include "consoles/ConsolePane.h"

using namespace Qt::StringLiterals;

namespace {
enum Code {
    TickAll = 208,
    Send = 209,
    TickColumn = 1103,
};

const struct
{
    int code;
    QList<int> rooms;
} grids[] = {{423, {1, 2, 3, 4}}, {424, {5, 6, 7, 8}}};
// One bit for each room: for 8 rooms, (1 << 8) - 1 = 255.
constexpr int AllRooms = (1 << Sorgente::MaxAmbientiMM) - 1;
constexpr int TimeInView = 6000;

constexpr int bitOf(int room)
{
    // Room 1 is bit 0, so room 3 gives 1 << 2 = 4.
    return 1 << (room - 1);
}
} // namespace

RoomsPane::RoomsPane(ConsolePane &pane) : QObject(&pane), m_pane(pane)
{
    connect(&pane, &ConsoleFace::ticked, this,
        [this](int, const QVariant &room) { tickRoom(room.toInt()); });
}

void RoomsPane::setSource(const SoundSource &source)
{
    if (source == m_source)
        return;
    m_source = source;
    // Ticks meant for the former source must not outlive it; with the hold ended, the next
    // refresh() takes the rooms of the new one.
    m_hold.end();
}

void RoomsPane::hold()
{
    m_hold.begin(TimeInView);
}

void RoomsPane::skinLoaded()
{
    for (const auto &grid : grids)
        m_pane.makeList(grid.code, SkinnedGrid::OnlyMark, TickColumn);
}

void RoomsPane::refresh()
{
    if (!m_source)
        return;
    if (!m_hold.isActive())
        m_ticked = m_source.rooms();
    for (const auto &[code, rooms] : grids) {
        m_pane.showList(
            code, rooms, 0, [this](int room) { return *m_source.system->GetMMAmbiente(room); });
        m_pane.showTicks(code, rooms, [this](int room) { return m_ticked & bitOf(room); });
    }
}

void RoomsPane::tickRoom(int room)
{
    // A ticked room stays ticked; a second tick doesn't take it away.
    if (m_ticked & bitOf(room))
        return;
    m_ticked |= bitOf(room);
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
        if (m_ticked & bitOf(room))
            m_source.system->SetMMAmb(m_source.number, room);
    }
    // Called once, after the whole loop has assigned its rooms.
    m_source.system->UpdateAmb();
}
