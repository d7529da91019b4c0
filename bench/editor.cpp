#include "editor/ObjectGrid.h"
#include "editor/frmProp.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"
#include "toolkit/Members.h"
#include "toolkit/Units.h"

#include <benchmark/benchmark.h>

#include <QApplication>

// The property window. Choosing an object on a full sheet may take twice what it takes on a sheet
// of 20, and changing a property of 500 objects twice what the 500 assignments alone take. 2,000
// objects are chosen within 50 ms.

using namespace Qt::StringLiterals;

namespace {

/// A sheet with objects of all kinds side by side, and the window.
struct Edited
{
    explicit Edited(int objects)
    {
        while (sheet.objects().size() < objects && addOneOfEachKind(objects)) { }
        sheets.resize(1280, 720);
        sheets.setProject(&project);
        sheets.show();
        window.setProject(&project);
        window.resize(280, 720);
        window.show();
        QCoreApplication::processEvents();
    }

    bool addOneOfEachKind(int objects)
    {
        bool isAdded = false;
        for (const ObjectKind &kind : ObjectKind::all()) {
            const int place = int(sheet.objects().size());
            if (place == objects || sheet.isFull(kind))
                continue;
            SheetObject *const object = kind.maker.create(nullptr);
            object->moveTo(QPointF(place % 50 * 30, place / 50 * 30) * TwipsPerPixel);
            isAdded = sheet.add(object) || isAdded;
        }
        return isAdded;
    }

    Project project;
    Sheet &sheet = *project.addSheet(u"Hall"_s);
    SheetWindows sheets;
    frmProp window{sheets};
};

void choose(benchmark::State &state)
{
    Edited edited(int(state.range(0)));
    const QList<SheetObject *> &objects = edited.sheet.objects();
    state.SetLabel(std::to_string(objects.size()) + " objects");
    int next = 0;
    for (auto _ : state) {
        // The same kinds in turn on both sheets.
        edited.sheets.selection().select(objects[objects.size() - 1 - ++next % 20]);
        QCoreApplication::processEvents();
    }
}
BENCHMARK(choose)->Arg(20)->Arg(2226)->Unit(benchmark::kMicrosecond);

/// All but lines, which have ends and no place.
QList<SheetObject *> placed(const Edited &edited, int count)
{
    QList<SheetObject *> objects = edited.sheet.objects();
    objects.removeIf([](const auto *object) { return object->Name() == "LineW"_L1; });
    return objects.first(count);
}

void chooseMany(benchmark::State &state)
{
    Edited edited(2226);
    const QList<SheetObject *> objects = placed(edited, 2000);
    for (auto _ : state) {
        edited.sheets.selection().select(objects);
        QCoreApplication::processEvents();
        state.PauseTiming();
        edited.sheets.selection().clear();
        QCoreApplication::processEvents();
        state.ResumeTiming();
    }
}
BENCHMARK(chooseMany)->Unit(benchmark::kMillisecond);

void assign(benchmark::State &state)
{
    Edited edited(530);
    const QList<SheetObject *> objects = placed(edited, 500);
    int left = 0;
    for (auto _ : state) {
        left = (left + 5) % 1000;
        for (SheetObject *object : objects)
            LetProp(object, u"Left", left * 15);
        QCoreApplication::processEvents();
    }
}
BENCHMARK(assign)->Unit(benchmark::kMicrosecond);

void edit(benchmark::State &state)
{
    Edited edited(530);
    edited.sheets.selection().select(placed(edited, 500));
    auto &grid = *edited.window.findChild<ObjectGrid *>();
    grid.setCurrentIndex(grid.rows().indexOf(u"Left"_s));
    if (!grid.currentRow())
        state.SkipWithError("The objects have no place in common.");
    int left = 0;
    for (auto _ : state) {
        left = (left + 5) % 1000;
        grid.setCurrentValue(left);
        QCoreApplication::processEvents();
    }
}
BENCHMARK(edit)->Unit(benchmark::kMicrosecond);

} // namespace
