// The event window over 100,000 events, beside one over a hundred.
#include "events/EventDatabase.h"
#include "events/EventWindow.h"

#include <benchmark/benchmark.h>

#include <QAction>
#include <QApplication>
#include <QFile>
#include <QKeyEvent>
#include <QTemporaryDir>
#include <QTest>
#include <QTreeView>

using namespace Qt::StringLiterals;

namespace {

/// A database with so many events: alarms of which most are over and closed.
class Events
{
public:
    // Fills a copy of the database template by SQL alone, as inserting 100,000 events one by one
    // would take far longer.
    explicit Events(int count)
    {
        const QString path = m_folder.filePath(u"events.mdb"_s);
        QFile::copy(
            QApplication::applicationDirPath() + "/../share/quorvane/system/LogQuorvane.bck"_L1,
            path);
        // A copy takes over the permissions of its source, which may be read-only where the
        // program is installed.
        QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner);
        database.emplace(
            path, u"{0F0E0D0C-0B0A-0908-0706-050403020100}"_s, EventDatabase::ModeResidential);
        // One transaction for both inserts, so they are written to disk together at COMMIT.
        database->run(u"BEGIN"_s);
        // Rows n = 2 and n = 3 share E1 and T1 and have types 1 and 2, so they are the two halves
        // of one alarm. Row 1 is a type 2 without its partner, and an even count leaves the last
        // type 1 alone. The events are a second apart and come from 50 devices.
        database->run(
            u"WITH RECURSIVE N(n) AS (SELECT 1 UNION ALL SELECT n+1 FROM N WHERE n<?1) INSERT INTO "
            "LISTA_EVENTI (ID_LISTA_EVENTI, ID_EVENTO, ID_PROGETTO, DATA_EVENTO, DATA_EVENTO_TICK, "
            "DESCRI_PROVENIENZA, DESCRI_EVENTO, PARAM_EVENTO, ID_CATEGORIA, TIPO_EVENTO, "
            "ID_TRATT_EVENTO, STATO_ULTIMO_TRATT_VAR) SELECT printf('L%d', n), printf('E%d', n/2), "
            "'{0F0E0D0C-0B0A-0908-0706-050403020100}', datetime('2026-01-01', n || ' seconds'), n, "
            "printf('Device %d', n%50), 'ON', n%50, 1, 1+n%2, printf('T%d', n/2), 3 FROM N"_s,
            {count});
        // Reads the rows just inserted, so it must come second. Each event of type 1 gets a
        // treatment, half as many as there are events. With rowids counted from 1, states 1 and 3
        // are split so that 10 of every 500 treatments have state 1: 1,000 of the 50,000 for
        // 100,000 events.
        database->run(
            u"INSERT INTO TRATTAMENTO_EVENTI (ID_TRATT_EVENTO, ID_LISTA_EVENTI, "
            "ID_STATO_TRATTAMENTO, DATA_INIZIO_EVENTO, DATA_INIZIO_EVENTO_TICK, "
            "STATO_ULTIMO_ALL_CAMPO_VAR) SELECT ID_TRATT_EVENTO, ID_LISTA_EVENTI, CASE WHEN "
            "rowid%1000<20 THEN 1 ELSE 3 END, DATA_EVENTO, DATA_EVENTO_TICK, CASE WHEN "
            "rowid%1000<20 THEN 1 ELSE 2 END FROM LISTA_EVENTI WHERE TIPO_EVENTO=1"_s);
        database->run(u"COMMIT"_s);
    }

    QString folder() const { return m_folder.path(); }
    // Empty until the constructor has put the file in place that it opens.
    std::optional<EventDatabase> database;

private:
    QTemporaryDir m_folder;
};

void openWindow(benchmark::State &state)
{
    Events events(int(state.range(0)));
    for (auto _ : state) {
        EventWindow window(*events.database, events.folder(), nullptr);
        // The 3 among the arguments is not a View. It stands for the list that is reached through
        // the action below.
        if (state.range(1) <= EventWindow::Treatments) {
            window.ShowDisplay(EventWindow::View(state.range(1)));
        } else {
            window.findChild<QAction *>(u"eventigrp"_s)->trigger();
            window.show();
        }
        // Layout and painting are queued by showing the window, so they count only if they run
        // here.
        QApplication::processEvents();
        state.PauseTiming();
        window.HideDisplay(); // The next one finds the layouts of this one.
        state.ResumeTiming();
    }
}
BENCHMARK(openWindow)
    ->Unit(benchmark::kMillisecond)
    ->ArgNames({"events", "list"})
    ->ArgsProduct(
        {{100, 100'000}, {EventWindow::Events, EventWindow::Alarms, EventWindow::Treatments, 3}});

/// From the first event to the last by the End key, in a list that has just been opened.
void lastEvent(benchmark::State &state)
{
    Events events(int(state.range(0)));
    QKeyEvent end(QEvent::KeyPress, Qt::Key_End, {});
    for (auto _ : state) {
        state.PauseTiming();
        EventWindow window(*events.database, events.folder(), nullptr);
        window.ShowDisplay(EventWindow::Events);
        QApplication::processEvents();
        auto *const list = window.findChild<QTreeView *>(u"grdEventi"_s);
        state.ResumeTiming();
        // Delivered straight to the list, so it needs no keyboard focus and is handled before the
        // call returns.
        QApplication::sendEvent(list, &end);
        list->viewport()->repaint();
        state.PauseTiming();
        // A jump that stops short would look fast, so it is reported as an error instead of a
        // time.
        if (list->currentIndex().row() != list->model()->rowCount() - 1)
            state.SkipWithError("The list isn't at its end.");
        window.HideDisplay();
        state.ResumeTiming();
    }
}
BENCHMARK(lastEvent)->Unit(benchmark::kMillisecond)->ArgName("events")->Arg(100)->Arg(100'000);

/// A click at the end of all treatments there have been, a quarter of them with a note. The first
/// one is marked.
void lastTreatment(benchmark::State &state)
{
    Events events(int(state.range(0)));
    events.database->run(u"UPDATE TRATTAMENTO_EVENTI SET NOTA='Called the plumber, who comes on "
                         "Tuesday with another valve.' WHERE rowid%4=0"_s);
    for (auto _ : state) {
        state.PauseTiming();
        EventWindow window(*events.database, events.folder(), nullptr);
        window.ShowDisplay(EventWindow::Treatments);
        window.findChild<QAction *>(u"trattamentotot"_s)->trigger();
        auto *const list = window.findChild<QTreeView *>(u"grdTrattTot"_s);
        list->scrollToBottom();
        // Finishes the switch of lists and the scrolling before the clock runs, which leaves only
        // the click and its repaint to measure.
        QApplication::processEvents();
        state.ResumeTiming();
        QTest::mouseClick(list->viewport(), Qt::LeftButton, {}, {50, 50});
        list->viewport()->repaint();
        state.PauseTiming();
        // Row 0 is the one marked beforehand. If it is still current, the click missed the rows,
        // and the time would mean nothing.
        if (list->currentIndex().row() == 0)
            state.SkipWithError("Nothing was clicked.");
        window.HideDisplay();
        state.ResumeTiming();
    }
}
BENCHMARK(lastTreatment)->Unit(benchmark::kMillisecond)->ArgName("events")->Arg(100'000);

/// How long an alarm keeps the user interface: until it is written, counted and in the list.
void newAlarm(benchmark::State &state)
{
    Events events(int(state.range(0)));
    // One window serves all rounds here, since it is the refresh of an open list that counts.
    EventWindow window(*events.database, events.folder(), nullptr);
    window.ShowDisplay(EventWindow::Alarms);
    QApplication::processEvents();
    int number = 0;
    for (auto _ : state) {
        Evento alarm;
        // Padded to 12 digits, so the id keeps the form of a GUID: number 7 ends in 000000000007.
        // The number goes up two lines below, which gives each round an id of its own.
        alarm.ID_EVENTO = u"{00000000-0000-0000-0000-%1}"_s.arg(number, 12, 10, QChar(u'0'));
        alarm.DATA_EVENTO = QDateTime::currentDateTime();
        alarm.DESCRI_PROVENIENZA = QString::number(++number);
        alarm.ID_CATEGORIA = AlarmEvents;
        alarm.TIPO_EVENTO = AlarmStarts;
        events.database->insert(alarm);
        // Keeps the compiler from dropping a query whose result nobody uses.
        benchmark::DoNotOptimize(events.database->hasOpenTreatment());
        window.refresh();
        state.PauseTiming();
        // The same event, now as its end, goes in outside the measured time. No round leaves a
        // start without its end, so later rounds don't face a growing number of them.
        alarm.TIPO_EVENTO = AlarmEnds;
        events.database->insert(alarm);
        QApplication::processEvents();
        state.ResumeTiming();
    }
}
BENCHMARK(newAlarm)->Unit(benchmark::kMillisecond)->ArgName("events")->Arg(100)->Arg(100'000);

} // namespace
