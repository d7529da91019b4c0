/*
 * Benchmarks of painting, dragging, opening and pasting on sheets in real windows. Shown builds a
 * project with a filled first sheet and an empty second one and shows it before any timing starts.
 * INT_MAX objects of each kind fill the sheet to the limits, while a share of 500 makes a sheet of
 * moderate size. Each case then calls the windows or sends them events, and processEvents() lets
 * queued work such as painting run within the measured time.
 */
#include "objects/Limits.h"
#include "project/ObjectClipboard.h"
#include "project/ProjectFile.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmWork.h"
#include "toolkit/Units.h"

#include <benchmark/benchmark.h>

#include <QApplication>
#include <QMouseEvent>
#include <QTemporaryDir>

// The installer's work on large sheets. One step of a drag of 500 objects on a sheet that holds
// every kind to its limit may take a fifth of painting that sheet. Copying 500 objects onto another
// sheet may take three times as long as opening a project with as many and showing them.

using namespace Qt::StringLiterals;

namespace {

constexpr int moved = 500;

void fill(Sheet &sheet, int ofEachKind)
{
    for (const ObjectKind &kind : ObjectKind::all()) {
        for (int i = 0; i < std::min(ofEachKind, Limits::objects(kind)); ++i) {
            SheetObject *object = kind.maker.create(&sheet);
            // Numbers run on across the kinds, 50 to a row. Number 123 is in column 23 of row 2,
            // at pixel (575, 30). At 40 pixels wide and high, neighbours overlap.
            const int place = int(sheet.objects().size());
            object->setBounds(toTwips(QRect(place % 50 * 25, place / 50 * 15, 40, 40)));
            sheet.add(object);
        }
    }
}

struct Shown
{
    explicit Shown(int ofEachKind)
    {
        fill(*project.addSheet(u"One"_s), ofEachKind);
        project.addSheet(u"Two"_s);
        windows.resize(1280, 720);
        windows.setProject(&project);
        windows.show();
        QCoreApplication::processEvents();
    }
    QWidget &surface() const
    {
        return *windows.currentWindow()->findChild<QWidget *>(u"DesignSurface"_s);
    }

    Project project;
    // Declared after the project, so it is destroyed first and never points to a project that is
    // gone.
    SheetWindows windows;
};

void paintFullSheet(benchmark::State &state)
{
    const Shown shown(INT_MAX);
    state.counters["objects"] = double(shown.project.sheets().first()->objects().size());
    // repaint() paints before it returns, whereas update() would only queue the painting.
    for (auto _ : state)
        shown.windows.currentWindow()->pctWork().repaint();
}
BENCHMARK(paintFullSheet)->Unit(benchmark::kMillisecond);

void dragOnFullSheet(benchmark::State &state)
{
    Shown shown(INT_MAX);
    const QList<SheetObject *> &objects = shown.project.sheets().first()->objects();
    shown.windows.selection().select(objects.last(moved));
    QWidget &surface = shown.surface();
    const auto send = [&](QEvent::Type type, const QPoint &at) {
        // A move has no button of its own, but the left one stays in the set of held buttons,
        // which makes it a drag.
        QMouseEvent event(type, at, surface.mapToGlobal(at),
            type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton, Qt::LeftButton, {});
        QCoreApplication::sendEvent(&surface, &event);
    };
    // The last object is among the selected ones, so the press lands on the selection.
    const QPoint press = toPixels(objects.last()->bounds()).center();
    send(QEvent::MouseButtonPress, press);
    send(QEvent::MouseMove, press + QPoint(5, 5)); // The sheet is painted once more.
    QCoreApplication::processEvents();
    int step = 0;
    for (auto _ : state) {
        // Each step differs from the one before, so there is always a distance to move: the offset
        // goes 5, 10 up to 195, then 0 and on again.
        send(QEvent::MouseMove, press + QPoint(++step % 40 * 5, 20));
        QCoreApplication::processEvents();
    }
}
BENCHMARK(dragOnFullSheet)->Unit(benchmark::kMillisecond);

void openAndShow(benchmark::State &state)
{
    QTemporaryDir folder;
    const QString file = folder.filePath(u"a.qvr"_s);
    // The division drops the remainder: with 40 kinds it would be 12 of each, 480 in all, and
    // fewer where a limit is lower.
    Shown shown(moved / int(ObjectKind::all().size()));
    ProjectFile::save(shown.project, file);
    for (auto _ : state) {
        const ProjectFile::Opened opened = ProjectFile::open(file);
        shown.windows.setProject(opened.project.get());
        QCoreApplication::processEvents();
        state.PauseTiming();
        // The opened project is gone at the end of the round, so the windows must return to the
        // lasting one first.
        shown.windows.setProject(&shown.project);
        state.ResumeTiming();
    }
}
BENCHMARK(openAndShow)->Unit(benchmark::kMillisecond);

void copyAndPaste(benchmark::State &state)
{
    Shown shown(moved / int(ObjectKind::all().size()));
    Sheet &from = *shown.project.sheets().first();
    Sheet &to = *shown.project.sheets().last();
    shown.windows.showSheet(&to);
    ObjectClipboard clipboard;
    for (auto _ : state) {
        clipboard.copy(shown.project, from, from.objects());
        clipboard.paste(shown.project, to, QPointF(0, 0));
        QCoreApplication::processEvents();
        state.PauseTiming();
        // Emptied outside the measured time. Otherwise pasted objects would pile up from round to
        // round and run into the limits of their kinds.
        while (!to.objects().isEmpty())
            to.remove(to.objects().first());
        state.ResumeTiming();
    }
    state.counters["objects"] = double(from.objects().size());
}
BENCHMARK(copyAndPaste)->Unit(benchmark::kMillisecond);

} // namespace
