/*
 * Handles the buttons of the radio pane: arrows that search or step, memory buttons and their
 * pages. An arrow acts when pressed and, in steps, repeats through tmrScan until it is released;
 * the other buttons act on the click. While tmrMEM runs, a memory button stores instead of
 * recalling, and stopping the timer is what ends that state.
 */
#include "consoles/sound/TunerPane.h"

#include "consoles/ConsolePane.h"

namespace {
enum Code {
    TuneUp = 75,
    TuneDown = 76,
    Search = 77,
    Steps = 78,
    FirstMemory = 79,
    LastMemory = 83,
    Store = 84,
    Frequency = 120,
    NextPage = 192,
};

constexpr int StoringEnds = 10'000;
constexpr int MemoriesOnPage = LastMemory - FirstMemory + 1;
} // namespace

TunerPane::TunerPane(ConsolePane &pane) : QObject(&pane), m_pane(pane), tmrScan(2000, 100)
{
    tmrMEM.setSingleShot(true);
    // At the timeout the timer is no longer active, so a refresh is enough to release the Store
    // button on the pane.
    connect(&tmrMEM, &Timer::timeout, this, &TunerPane::refresh);
    connect(&pane, &ConsoleFace::pressed, this, &TunerPane::press);
    connect(&pane, &ConsoleFace::released, this, &TunerPane::release);
    connect(&tmrScan, &HeldButton::repeated, this, [this] {
        // Steps go to the source whose arrow was pressed, even if the pane has moved on to another
        // one since.
        if (m_stepped)
            m_stepped.system->ScanFreq(m_direction, Sorgente::Step, m_stepped.number);
        refresh();
    });
}

void TunerPane::setSource(const SoundSource &source)
{
    if (source == m_source)
        return;
    m_source = source;
    m_page = 0;
    endStoring();
}

bool TunerPane::isExposed() const
{
    return m_pane.isExposed();
}

void TunerPane::setExposed(bool exposed)
{
    // Only opening goes back to the first page; a call for a pane that is already exposed keeps
    // the page.
    if (exposed && !isExposed())
        m_page = 0;
    m_pane.setExposed(exposed);
    endStoring();
}

void TunerPane::endStoring()
{
    tmrMEM.stop();
    refresh();
}

void TunerPane::refresh()
{
    if (!m_source)
        return;
    m_pane.setCaption(Frequency, m_source.frequency());
    for (int i = 0; i < MemoriesOnPage; ++i)
        m_pane.setCaption(FirstMemory + i, QString::number(m_page * MemoriesOnPage + i + 1));
    m_pane.setShown(NextPage, m_source.memoryPages() > 1);
    const std::pair<int, bool> toggles[] = {
        {Search, !m_goesInSteps}, {Steps, m_goesInSteps}, {Store, tmrMEM.isActive()}};
    for (const auto &[code, isPressed] : toggles)
        m_pane.setPressed(code, isPressed);
}

void TunerPane::click(int code)
{
    if (!m_source)
        return;
    if (code >= FirstMemory && code <= LastMemory) {
        clickMemory(m_page * MemoriesOnPage + code - FirstMemory + 1);
    } else if (code == Store && !tmrMEM.isActive()) {
        // Only the first click on Store starts the timer; a second one falls to the next branch
        // and stops it.
        tmrMEM.start(StoringEnds);
    } else if (code == Search || code == Steps || code == Store) {
        // Store leaves the mode of the arrows alone, while Search and Steps set it and end storing
        // as well.
        m_goesInSteps = code == Store ? m_goesInSteps : code == Steps;
        tmrMEM.stop();
    } else if (code == NextPage) {
        // After the last page comes the first again.
        m_page = (m_page + 1) % m_source.memoryPages();
    }
    refresh();
}

void TunerPane::clickMemory(int number)
{
    if (tmrMEM.isActive()) {
        m_source.system->SaveFreq(number, m_source.number);
        tmrMEM.stop();
    } else {
        m_source.system->SetStation(number, m_source.number);
        emit stationRecalled();
    }
}

void TunerPane::press(int code)
{
    if (!m_source || (code != TuneUp && code != TuneDown))
        return;
    m_direction = code == TuneUp ? Sorgente::Up : Sorgente::Down;
    m_source.system->ScanFreq(
        m_direction, m_goesInSteps ? Sorgente::Step : Sorgente::Search, m_source.number);
    // A search needs a single call. Only steps are repeated, and only they are followed by
    // UpdateFreq() on release.
    if (m_goesInSteps) {
        m_stepped = m_source;
        tmrScan.press();
    }
    endStoring();
}

/// After steps the tuner tells where it really is.
void TunerPane::release()
{
    tmrScan.release();
    // Empties m_stepped while taking its value, so the release of a button that made no steps asks
    // for nothing.
    if (const SoundSource stepped = std::exchange(m_stepped, {}))
        stepped.system->UpdateFreq(stepped.number);
}
