#include "editor/ObjectGrid.h"
#include "editor/frmProp.h"
#include "objects/Limits.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"
#include "toolkit/Members.h"

#include <benchmark/benchmark.h>

#include <QApplication>

// The property window. Choosing an object on a full sheet may take twice what it takes on a sheet
// of 20, and changing a property of 500 objects twice what the 500 assignments alone take.

using namespace Qt::StringLiterals;

namespace {

/// A sheet with some objects of each kind, up to as many as it may hold, beside the window.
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
            if (sheet.objects().size() < objects && !sheet.isFull(kind))
                isAdded = sheet.add(kind.maker.create(nullptr)) || isAdded;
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

QList<SheetObject *> firstOnes(const Edited &edited)
{
    return edited.sheet.objects().first(500);
}

void assign(benchmark::State &state)
{
    Edited edited(500);
    const QList<SheetObject *> objects = firstOnes(edited);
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
    Edited edited(500);
    edited.sheets.selection().select(firstOnes(edited));
    auto &grid = *edited.window.findChild<ObjectGrid *>();
    grid.setCurrentIndex(grid.rows().indexOf(u"Left"_s));
    int left = 0;
    for (auto _ : state) {
        left = (left + 5) % 1000;
        grid.setCurrentValue(left);
        QCoreApplication::processEvents();
    }
}
BENCHMARK(edit)->Unit(benchmark::kMicrosecond);

} // namespace
