#include "project/ProjectFile.h"
#include "project/ProjectWriter.h"

#include <benchmark/benchmark.h>

#include <QXmlStreamReader>

// Opening and saving a large project beside QXmlStreamReader reading its document: opening may take
// 2.5 times as long, saving no longer than opening.

using namespace Qt::StringLiterals;

namespace {

constexpr int sheets = 30;
constexpr int objects = 300;

struct LargeProject
{
    LargeProject()
    {
        // The kinds take turns, as many of each as a sheet may hold.
        for (int i = 0; i < sheets; ++i) {
            Sheet *const sheet = project.addSheet(u"Sheet %1"_s.arg(i));
            while (sheet->objects().size() < objects) {
                for (const ObjectKind &kind : ObjectKind::all()) {
                    if (kind.maker.create && sheet->objects().size() < objects)
                        add(*sheet, kind);
                }
            }
        }
        ProjectFile::save(project, file);
        document = ProjectWriter(project, [](const QString &path) { return path; }).write();
        QFile bare(documentFile);
        if (bare.open(QIODevice::WriteOnly))
            bare.write(document);
    }

    static void add(Sheet &sheet, const ObjectKind &kind)
    {
        std::unique_ptr<SheetObject> object(kind.maker.create(nullptr));
        object->setBounds({15.0 * sheet.objects().size(), 0, 1200, 600});
        if (sheet.add(object.get()))
            static_cast<void>(object.release());
    }

    QTemporaryDir folder;
    QString file = folder.filePath(u"large.qvr"_s);
    QString documentFile = folder.filePath(u"large.xml"_s);
    QByteArray document;
    Project project;
};

LargeProject &large()
{
    static LargeProject project;
    return project;
}

void readXml(benchmark::State &state)
{
    for (auto _ : state) {
        QXmlStreamReader reader(large().document);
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

} // namespace
