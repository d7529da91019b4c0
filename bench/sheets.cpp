/*
 * Times the showing of sheets full of objects, with a window of plain buttons for comparison, and
 * the memory taken by sheets with photographs. Shown holds a project of two full sheets and the
 * window for them. The benchmarks set the project or step through its sheets, and processEvents
 * then carries out the pending work, such as painting, within the measured time.
 */
#include "Processor.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"
#include "toolkit/Units.h"

#include <benchmark/benchmark.h>

#include <QApplication>
#include <QPushButton>
#include <QTemporaryDir>

// Showing a sheet of 300 objects, for the first time and again, beside a window of as many plain
// buttons: it may take four times as long.

using namespace Qt::StringLiterals;

namespace {

constexpr int objects = 300;

QRect placeOf(int i)
{
    // Twenty to a row, in pixels: i = 47 is column 7 of row 2, at 420, 90. Steps of 60 and 45
    // leave a gap of 5 between neighbours.
    return {i % 20 * 60, i / 20 * 45, 55, 40};
}

void fill(Sheet &sheet)
{
    while (sheet.objects().size() < objects) {
        for (const ObjectKind &kind : ObjectKind::all()) {
            if (!kind.maker.create || sheet.objects().size() == objects)
                continue;
            SheetObject *object = kind.maker.create(&sheet);
            // The size before adding is the index of the new object, so the first gets place 0.
            const QRect place = placeOf(int(sheet.objects().size()));
            object->setBounds(toTwips(place));
            sheet.add(object);
        }
    }
}

struct Shown
{
    Shown()
    {
        fill(*project.addSheet(u"One"_s));
        fill(*project.addSheet(u"Two"_s));
        windows.resize(1280, 720);
        windows.show();
    }

    // Declared before windows and therefore destroyed after it, so the window never outlives the
    // project it was given.
    Project project;
    SheetWindows windows;
};

void showPlainButtons(benchmark::State &state)
{
    for (auto _ : state) {
        QWidget window;
        window.resize(1280, 720);
        for (int i = 0; i < objects; ++i)
            (new QPushButton(QString::number(i), &window))->setGeometry(placeOf(i));
        window.show();
        QCoreApplication::processEvents();
    }
}
BENCHMARK(showPlainButtons)->Unit(benchmark::kMillisecond);

void showSheetFirst(benchmark::State &state)
{
    Shown shown;
    for (auto _ : state) {
        // Set anew in each round, while showSheetAgain sets it once before its loop and only
        // steps.
        shown.windows.setProject(&shown.project);
        QCoreApplication::processEvents();
    }
}
BENCHMARK(showSheetFirst)->Unit(benchmark::kMillisecond);

void showSheetAgain(benchmark::State &state)
{
    Shown shown;
    shown.windows.setProject(&shown.project);
    for (auto _ : state) {
        shown.windows.step(1);
        QCoreApplication::processEvents();
    }
}
BENCHMARK(showSheetAgain)->Unit(benchmark::kMillisecond);

/// Twenty sheets, each on a photograph of 12 megapixels, every other one stretched.
void showPhotographs(benchmark::State &state)
{
    const QTemporaryDir folder;
    const QString photograph = folder.filePath(u"photograph.jpg"_s);
    QImage(4000, 3000, QImage::Format_RGB32).save(photograph);
    Shown shown;
    for (int i = 0; i < 20; ++i) {
        Sheet &sheet = *shown.project.addSheet(QString::number(i));
        sheet.Picture = photograph;
        sheet.Stretch = i % 2 == 0;
    }
    // Taken after the sheets are made but before any is shown, so the counter tells what showing
    // adds over all rounds.
    const double before = megabytes();
    for (auto _ : state) {
        shown.windows.setProject(&shown.project);
        // 22 steps: the twenty sheets with a photograph and the two that Shown makes.
        for (qsizetype i = 0; i < shown.project.sheets().size(); ++i) {
            shown.windows.step(1);
            QCoreApplication::processEvents();
        }
    }
    state.counters["MB"] = megabytes() - before;
}
BENCHMARK(showPhotographs)->Unit(benchmark::kMillisecond);

} // namespace
