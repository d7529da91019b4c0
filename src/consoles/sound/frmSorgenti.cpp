#include "consoles/sound/frmSorgenti.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "consoles/RunConsoles.h"
#include "consoles/sound/RoomsPane.h"
#include "consoles/sound/TunerPane.h"

using namespace Qt::StringLiterals;

namespace {
constexpr int NoSource = 2510; // A text for the user.

enum Code {
    SlideRooms = 2,
    AskAgain = 42,
    ShowTuner = 71,
    StationOn = 72,
    StationBack = 73,
    NextSource = 74,
    Title = 101,
    Name = 128,
    Hint = 129,
    Text = 130,
    Rooms = 207,
    Sources = 413,
    Tuning = 416,
};

/// Columns of the grid that shows what a radio is tuned to.
enum Column { FrequencyCaption = 1020, Frequency, StationCaption, Station };

/// In milliseconds, before the console follows the house again.
constexpr int TimeAfterOpening = 4000;
constexpr int TimeAfterChoice = 2000;
constexpr int TimeForAnswers = 1000;

QString skinKey(const QList<SoundSource> &sources, const char *window)
{
    const bool isMatrix = !sources.isEmpty() && sources.first().number > 0;
    return u"//synoptic/%1/%2"_s.arg(
        isMatrix ? "multi_audio_console"_L1 : "audio_console"_L1, QLatin1StringView(window));
}
} // namespace

frmSorgenti::frmSorgenti(RunConsoles &run, const QString &gateway)
    : frmSorgenti(run, gateway, SoundSource::of(run.devices<Sorgente>(gateway)))
{
}

frmSorgenti::frmSorgenti(
    RunConsoles &run, const QString &gateway, const QList<SoundSource> &sources)
    : ConsoleWindow(u"frmSorgenti"_s, skinKey(sources, "main"),
        run.section<Sorgente>(u"frmSorgenti"_s, gateway), &run.mainWindow()),
      m_sources(sources),
      frmListS(*addPane(u"frmListS"_s, skinKey(sources, "right_window"), ConsolePane::Right)),
      frmRegS(*addPane(
          u"frmRegS"_s, skinKey(sources, "config_radio_freq"), ConsolePane::Right, ShowTuner)),
      m_tuner(new TunerPane(frmRegS))
{
    connect(&frmListS, &ConsoleFace::chosen, this, [this](int, const QVariant &source) {
        switchTo(source.value<SoundSource>(), TimeAfterChoice);
    });
    if (sources.isEmpty() || sources.first().number == 0)
        return;
    frmMatrix = addPane(
        u"frmMatrix"_s, skinKey(sources, "enviroment_window"), ConsolePane::Right, SlideRooms);
    m_rooms = new RoomsPane(*frmMatrix);
    connect(m_tuner, &TunerPane::stationRecalled, m_rooms, &RoomsPane::hold);
}

void frmSorgenti::openFor(RunConsoles &run, Sorgente &source)
{
    if (SoundSource::of(run.devices<Sorgente>(RunConsoles::gatewayOf(source))).isEmpty())
        return tell(GetLangString(NoSource), MsgInformation);
    auto *const console = run.consoleOf<frmSorgenti>(source);
    if (!console)
        return;
    console->open();
    // Of several objects for a source one stands for all.
    const auto same = std::ranges::find_if(console->m_sources, [&](const SoundSource &each) {
        return each.system && each.system->identity() == source.identity();
    });
    if (same == console->m_sources.end())
        return;
    if (!console->isMatrix())
        return console->switchTo(*same, TimeAfterOpening);
    console->setCurrent(*same);
    console->refresh();
}

QString frmSorgenti::ServerIp() const
{
    const SoundSource first = m_sources.value(0);
    return first ? first.system->ServerIp() : QString();
}

void frmSorgenti::skinLoaded()
{
    face().setCaption(Hint, GetLangString(1465));
    frmListS.makeList(Sources, SkinnedGrid::OnlyMark);
    if (m_rooms)
        m_rooms->skinLoaded();
}

void frmSorgenti::switchTo(const SoundSource &source, int timeInView)
{
    if (!source)
        return;
    if (source.number > 1) { // The first source of a matrix is chosen without a command.
        source.system->ONSourceMM(source.number);
    } else if (source.number == 0 && source.system->NumSourceActive() != source.system->Canale) {
        source.system->SetSource();
        m_hold.begin(timeInView);
    }
    setCurrent(source);
    m_tuner->setExposed(false);
    if (frmMatrix)
        frmMatrix->setExposed(false);
    refresh();
}

void frmSorgenti::setCurrent(const SoundSource &source)
{
    m_current = source;
    m_tuner->setSource(source);
    if (m_rooms)
        m_rooms->setSource(source);
}

void frmSorgenti::click(ConsoleFace &clicked, int code, int)
{
    if (&clicked == &frmRegS)
        return m_tuner->click(code);
    if (frmMatrix && &clicked == frmMatrix) {
        if (code == SlideRooms) // They would slide out behind the tuner.
            m_tuner->setExposed(false);
        return m_rooms->click(code);
    }
    m_tuner->endStoring();
    if (&clicked != &face())
        return;
    if (code == AskAgain) {
        askAgain();
    } else if (code == ShowTuner) {
        m_tuner->setExposed(!m_tuner->isExposed());
        if (frmMatrix)
            frmMatrix->setExposed(false);
    } else if (code == NextSource && !m_sources.isEmpty() && m_sources.first()) {
        m_sources.first().system->ChangeSourse();
    } else if (m_current && (code == StationOn || code == StationBack)) {
        m_current.system->ChangeStation(
            code == StationOn ? Sorgente::Up : Sorgente::Down, m_current.number);
    }
    refresh();
}

void frmSorgenti::askAgain()
{
    Sorgente *last = nullptr;
    for (const SoundSource &source : m_sources) {
        if (source && source.system != last)
            source.system->askAgain();
        last = source.system;
    }
    if (last && !isMatrix())
        last->askActiveSource();
    m_hold.begin(TimeForAnswers);
}

void frmSorgenti::refresh()
{
    if (!isMatrix() && !m_hold.isActive())
        followActiveSource();
    showList();
    showSource();
    m_tuner->refresh();
    if (m_rooms) {
        m_rooms->refresh();
        showRooms();
    }
}

void frmSorgenti::followActiveSource()
{
    // Until a slow house tells, what was chosen stays in view, but not while its gateway is away.
    constexpr int unknown = 2;
    if (m_current && m_current.system->NumSourceActive() == 0
        && m_current.system->Status() != unknown)
        return;
    const auto active = std::ranges::find_if(m_sources, [](const SoundSource &each) {
        return each && each.system->NumSourceActive() == each.system->Canale;
    });
    setCurrent(active == m_sources.end() ? SoundSource() : *active);
}

void frmSorgenti::showList()
{
    if (const SoundSource first = m_sources.value(0))
        face().setCaption(Title, GetLangString(1463) + u'-' + first.system->shownAddress());
    frmListS.showList(Sources, m_sources, m_current,
        [](const SoundSource &source) { return source ? source.name() : QString(); });
}

void frmSorgenti::showSource()
{
    const bool isRadio = m_current && m_current.isRadio();
    if (!isRadio && m_tuner->isExposed())
        m_tuner->setExposed(false);
    face().setPressed(ShowTuner, m_tuner->isExposed());
    for (const int code : {int(ShowTuner), int(StationBack), int(Tuning)})
        face().setShown(code, isRadio);
    face().setShown(StationOn, !!m_current);
    face().setCaption(Name, m_current ? m_current.name() : QString());
    const SoundSource first = m_sources.value(0);
    const bool isOther = first && first.system->NumSourceActive() != 0;
    const QString none = isOther ? GetLangString(1590) : u"??"_s;
    face().setCaption(Text, m_current ? m_current.tuner().text : none);
    if (isRadio)
        showTuning();
}

void frmSorgenti::showTuning()
{
    auto *const grid = face().control<SkinnedGrid>(Tuning);
    if (!grid)
        return;
    const QString frequency = m_current.frequency();
    const int station = m_current.tuner().station;
    const QHash<int, QString> texts = {
        {FrequencyCaption, GetLangString(1575)},
        {Frequency, frequency.isEmpty() ? QString() : frequency + u' ' + m_current.band()},
        {StationCaption, GetLangString(1577)},
        {Station, station > 0 ? QString::number(station) : QString()},
    };
    for (int row = 0; row < grid->Rows(); ++row) {
        for (int column = 0; column < grid->Cols(); ++column) {
            if (texts.contains(grid->ColData(column)))
                grid->setText(row, column, texts.value(grid->ColData(column)));
        }
    }
}

void frmSorgenti::showRooms()
{
    auto *const grid = face().control<SkinnedGrid>(Rooms);
    if (!grid || !m_current)
        return;
    grid->setText(0, 0, GetLangString(1393));
    const int last = std::min(grid->Cols() - 1, Sorgente::MaxAmbientiMM);
    for (int room = 1; room <= last; ++room) {
        const bool plays = m_current.rooms() & (1 << (room - 1));
        grid->setText(0, room, QString::number(room));
        grid->setCellToolTip(0, room, *m_current.system->GetMMAmbiente(room));
        face().applyLook(*grid, grid->RowData(0), plays ? 2 : 1, 0, room, 0, room);
    }
}
