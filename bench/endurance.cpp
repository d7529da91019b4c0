#include "Processor.h"

#include "app/MDIForm1.h"
#include "common/Program.h"
#include "connection/ClassQBL.h"
#include "connection/Connector.h"
#include "connection/WebServer.h"
#include "objects/actuators/Actuator.h"
#include "project/Project.h"
#include "project/ProjectFile.h"

#include <QApplication>
#include <QProcess>
#include <QTemporaryDir>

// Runs the example house for some minutes while its simulated gateway changes 50 devices a second,
// and tells each minute what that takes. In the end no device may show another state than it has.
//
//     bench_endurance [minutes]

using namespace Qt::StringLiterals;

namespace {

constexpr int Changes = 50;
const QString examples = QStringLiteral(QUORVANE_EXAMPLES);

/// Waits until the request cycle has learned every state.
void waitForStates()
{
    const Connector connection;
    for (int second = 0; second < 60; ++second) {
        const auto gateways = connection->WebServers();
        const bool isKnown = std::ranges::all_of(
            gateways, [](const auto &gateway) { return gateway->IsOnLine && !gateway->FORCE_UPD; });
        if (isKnown)
            return;
        wait(1000);
    }
    qFatal("The gateway doesn't answer");
}

QList<int> statesOf(const Project &project)
{
    QList<int> states;
    for (const Sheet *sheet : project.sheets()) {
        for (const SheetObject *object : sheet->objects()) {
            if (const auto *actuator = qobject_cast<const Actuator *>(object))
                states.append(actuator->Status());
        }
    }
    return states;
}

} // namespace

int main(int argc, char **argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    const int minutes = argc > 1 ? std::max(1, atoi(argv[1])) : 10;

    QProcess gateway;
    gateway.setStandardOutputFile(QProcess::nullDevice());
    gateway.start(QApplication::applicationDirPath() + u"/gateway"_s,
        {u"--search"_s, u"0"_s, examples + u"/house.txt"_s});
    const auto order = [&gateway](const QString &text) { gateway.write(text.toUtf8() + '\n'); };

    const QTemporaryDir folder;
    MDIForm1 window(folder.path());
    ProjectFile::Opened house = ProjectFile::open(examples + u"/house.qvr"_s);
    if (!house.project)
        qFatal("%s", qPrintable(house.error));
    window.setProject(std::move(house.project));
    window.show();
    Program::SkipRunConfirm = true;
    window.commands.ab_ToolClick(window.ab.Tools(u"btRun"_s));
    waitForStates();

    order(u"activity %1"_s.arg(Changes));
    watch("changes", minutes);
    order(u"activity 0"_s);
    wait(60'000); // Shutters come to their end.

    const QList<int> followed = statesOf(*window.project());
    window.commands.ab_ToolClick(window.ab.Tools(u"btUpdQBL"_s));
    waitForStates();
    const QList<int> asked = statesOf(*window.project());
    int missed = 0;
    for (qsizetype i = 0; i < asked.size(); ++i)
        missed += followed[i] != asked[i];
    qInfo("%d of %d states were missed", missed, int(asked.size()));
    order(u"quit"_s);
    gateway.waitForFinished();
    return missed == 0 ? 0 : 1;
}
