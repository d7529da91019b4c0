#include "app/MDIForm1.h"
#include "common/Dialogs.h"
#include "common/Program.h"
#include "objects/ObjectKind.h"
#include "project/Project.h"
#include "toolkit/Members.h"

#include <QApplication>
#include <QPushButton>
#include <QTemporaryDir>
#include <QTimer>

#include <benchmark/benchmark.h>

// From the click on "Run" to a window that the operator can use, with 900 objects on 3 sheets and
// 9,000 on 30: ten times as many may take ten times as long.

using namespace Qt::StringLiterals;

namespace {

constexpr int ObjectsOfAKind = 100;
constexpr int Gateways = 20;

std::unique_ptr<Project> makeProject(int sheets)
{
    auto project = std::make_unique<Project>();
    int number = 0;
    for (int i = 0; i < sheets; ++i) {
        Sheet *sheet = project->addSheet(u"Sheet %1"_s.arg(i));
        for (const QString &array : {u"AttLuciW"_s, u"MovimentaW"_s, u"SendVelkW"_s}) {
            for (int k = 0; k < ObjectsOfAKind; ++k, ++number) {
                SheetObject *object = ObjectKind::named(array)->maker.create(nullptr);
                LetProp(object, u"ServerIp", u"127.0.3.%1"_s.arg(number % Gateways + 1));
                // Lights in the first rooms, shutters in the others: none has the place of another.
                LetProp(object, u"Configuratore_A", k % 5 + (array == u"AttLuciW" ? 1 : 6));
                LetProp(object, u"Configuratore_PL", k / 5 % 16);
                sheet->add(object);
            }
        }
    }
    return project;
}

void pauseRun(MDIForm1 &window)
{
    QTimer::singleShot(0, &window,
        [] { QApplication::activeModalWidget()->findChild<QPushButton *>(u"cmdOK"_s)->click(); });
    window.commands.ab_ToolClick(window.ab.Tools(u"btStop"_s));
}

void EnterRunMode(benchmark::State &state)
{
    // There is no database for the events.
    DialogAnswers::message = [](const QString &, int, const QString &) { return AnswerOk; };
    const QTemporaryDir folder;
    MDIForm1 window(folder.path());
    window.setProject(makeProject(int(state.range(0))));
    window.show();
    for (auto _ : state) {
        Program::SkipRunConfirm = true;
        window.commands.ab_ToolClick(window.ab.Tools(u"btRun"_s));
        state.PauseTiming();
        pauseRun(window);
        state.ResumeTiming();
    }
}

} // namespace

BENCHMARK(EnterRunMode)->Arg(3)->Arg(30)->Unit(benchmark::kMillisecond);
