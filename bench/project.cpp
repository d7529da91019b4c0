/*
 * Builds a project in memory, writes it to a temporary folder and times reading, opening, saving
 * and checking it. All benchmarks but checkProject share the one LargeProject that large() builds
 * at its first call. checkProject builds its own, because it varies the number of sheets.
 */
#include "project/ProjectFile.h"
#include "project/ProjectWriter.h"
#include "project/validation/Validation.h"
#include "toolkit/Members.h"

#include <benchmark/benchmark.h>

#include <QXmlStreamReader>

// Opening and saving a large project beside QXmlStreamReader reading its document: opening may take
// 2.5 times as long, saving and checking no longer than opening. Twice the objects may take twice
// as long to check.

using namespace Qt::StringLiterals;

namespace {

constexpr int sheets = 30;
constexpr int objects = 300;

struct LargeProject
{
    explicit LargeProject(int sheets)
    {
        // The kinds take turns, as many of each as a sheet may hold.
        for (int i = 0; i < sheets; ++i) {
            Sheet *const sheet = project.addSheet(u"Sheet %1"_s.arg(i));
            // Goes round the kinds until the sheet is full. A refused object leaves the size as it
            // was and the next kind gets its turn, so the loop ends only if some kind can still be
            // added.
            while (sheet->objects().size() < objects) {
                for (const ObjectKind &kind : ObjectKind::all()) {
                    if (kind.maker.create && sheet->objects().size() < objects)
                        add(*sheet, kind);
                }
            }
        }
        ProjectFile::save(project, file);
        // The callback returns each path unchanged. The bytes serve readXml, and the same bytes in
        // a file serve openDocument.
        document = ProjectWriter(project, [](const QString &path, auto &) { return path; }).write();
        QFile bare(documentFile);
        if (bare.open(QIODevice::WriteOnly))
            bare.write(document);
    }

    static void add(Sheet &sheet, const ObjectKind &kind)
    {
        std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
        const int number = int(sheet.objects().size());
        object->setBounds({15.0 * number, 0, 1200, 600});
        LetProp(object.get(), u"ServerIp", u"127.0.3.%1"_s.arg(sheet.number() / 2 + 1));
        // Object 25 gets A = 6, PL = 2 and ZB = 8.
        LetProp(object.get(), u"Configuratore_A", number % 10 + 1);
        LetProp(object.get(), u"Configuratore_PL", number / 10 % 16);
        LetProp(object.get(), u"Configuratore_ZB", number % 9 + 1);
        // Once add accepts the object, the pointer gives it up. A refused object is deleted at the
        // end of this method.
        if (sheet.add(object.get()))
            static_cast<void>(object.release());
    }

    // Must stay before the two paths, whose initializers use it. Its destructor removes the folder
    // with the files.
    QTemporaryDir folder;
    QString file = folder.filePath(u"large.qvr"_s);
    QString documentFile = folder.filePath(u"large.xml"_s);
    QByteArray document;
    Project project;
};

LargeProject &large()
{
    static LargeProject project(sheets);
    return project;
}

void readXml(benchmark::State &state)
{
    // Called before the loop, so building the project is not timed here.
    const QByteArray &document = large().document;
    for (auto _ : state) {
        QXmlStreamReader reader(document);
        while (!reader.atEnd())
            benchmark::DoNotOptimize(reader.readNext());
    }
}
BENCHMARK(readXml)->Unit(benchmark::kMillisecond);

void openDocument(benchmark::State &state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(ProjectFile::open(large().documentFile));
}
BENCHMARK(openDocument)->Unit(benchmark::kMillisecond);

void openProject(benchmark::State &state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(ProjectFile::open(large().file));
}
BENCHMARK(openProject)->Unit(benchmark::kMillisecond);

void saveProject(benchmark::State &state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(ProjectFile::save(large().project, large().file));
}
BENCHMARK(saveProject)->Unit(benchmark::kMillisecond);

void checkProject(benchmark::State &state)
{
    const LargeProject checked(int(state.range(0)));
    for (auto _ : state)
        benchmark::DoNotOptimize(ValidateConfiguration(checked.project));
}
// 15 and 30 sheets, that is 4,500 and 9,000 objects, to show how the time grows.
BENCHMARK(checkProject)->Arg(sheets / 2)->Arg(sheets)->Unit(benchmark::kMillisecond);

} // namespace
