#include "OwnHome.h"
#include "Processor.h"

#include "app/MDIForm1.h"
#include "app/start/StartUp.h"
#include "common/Dialogs.h"
#include "consoles/ConsoleWindow.h"
#include "objects/ObjectView.h"
#include "objects/PictureSource.h"
#include "objects/actuators/Actuator.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmWork.h"
#include "simulator/SimulatedInstallation.h"

#include <QApplication>

// Runs the example house for a day, while its simulated gateway changes ten devices a second. The
// clock is turned, so that it takes minutes. Four times a day every console is opened and closed
// again. Each hour tells what the program takes, with the gateway in it. In the end no device may
// show another state than it has.
//
//     bench_endurance [hours]

using namespace Qt::StringLiterals;

namespace {

constexpr int Changes = 10;
constexpr int ConsoleHours = 6;
constexpr qint64 Hour = 3'600'000;

void passUntil(ManualClock &clock, qint64 end)
{
    while (Clock::monotonic() < end) {
        clock.advance(100);
        QCoreApplication::processEvents();
        QCoreApplication::processEvents();
        // Without an event loop of its own, what ends in a timer would stay.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
}

void pass(ManualClock &clock, int seconds)
{
    passUntil(clock, Clock::monotonic() + seconds * 1000);
}

/// Uses every object of the house and lets each console that opens live for a minute.
int openConsoles(MDIForm1 &window, ManualClock &clock)
{
    int opened = 0;
    const auto lookAndClose = [&] {
        for (ConsoleWindow *console : window.findChildren<ConsoleWindow *>()) {
            if (!console->isVisible())
                continue;
            pass(clock, 60);
            console->CloseMe();
            ++opened;
        }
    };
    SheetWindows &sheets = window.sheetWindows();
    window.commands.run(u"ShowTelecomando"_s);
    lookAndClose();
    for (Sheet *sheet : window.project()->sheets()) {
        sheets.showSheet(sheet);
        for (SheetObject *object : sheet->objects()) {
            if (!qobject_cast<const DeviceObject *>(object))
                continue; // It would lead to another sheet.
            emit sheets.objectClicked(object);
            lookAndClose();
            if (const auto *source = dynamic_cast<const PictureSource *>(object)) {
                emit sheets.objectPressed(
                    sheets.currentWindow()->view(object), source->pictureArea().center());
                pass(clock, 3);
                emit sheets.objectReleased();
                lookAndClose();
            }
        }
    }
    return opened;
}

QList<int> statesOf(const Project &project)
{
    QList<int> states;
    for (const SheetObject *object : project.objects()) {
        if (const auto *actuator = qobject_cast<const Actuator *>(object))
            states.append(actuator->Status());
    }
    return states;
}

int run(MDIForm1 &window, SimulatedGateway &gateway, ManualClock &clock, int hours)
{
    Unattended::isOn = true;
    window.commands.run(u"btRun"_s);
    pass(clock, 10);
    gateway.setActivity(Changes);
    const qint64 start = Clock::monotonic();
    for (int hour = 1; hour <= hours; ++hour) {
        const std::clock_t before = std::clock();
        if (hour % ConsoleHours == 1)
            qInfo("%d consoles were opened", openConsoles(window, clock));
        passUntil(clock, start + hour * Hour);
        qInfo("hour %d: %.1f MB, %.1f MB in use, %.2f %% of a processor", hour, megabytes(),
            megabytesInUse(), double(std::clock() - before) / CLOCKS_PER_SEC / 36);
    }

    gateway.setActivity(0);
    pass(clock, 60); // Shutters come to their end.
    const QList<int> followed = statesOf(*window.project());
    window.commands.run(u"btUpdQBL"_s);
    pass(clock, 60);
    const QList<int> asked = statesOf(*window.project());
    int missed = 0;
    for (qsizetype i = 0; i < asked.size(); ++i)
        missed += followed[i] != asked[i];
    qInfo("%d of %d states were missed", missed, int(asked.size()));
    return missed == 0 ? EXIT_SUCCESS : EXIT_FAILURE;
}

} // namespace

int main(int argc, char **argv)
{
    const OwnHome home;
    QApplication application(argc, argv);
    const int hours = argc > 1 ? std::max(1, atoi(argv[1])) : 24;
    // Nobody is there to answer.
    DialogAnswers::message = [](const QString &text, int, const QString &) {
        qInfo("%s", qPrintable(text));
        return AnswerNo;
    };

    ManualClock clock;
    SimulatedInstallation house;
    QFile description(QStringLiteral(QUORVANE_EXAMPLES "/house.txt"));
    if (!description.open(QFile::ReadOnly))
        qFatal("%s", qPrintable(description.errorString()));
    if (const QString error = house.read(QString::fromUtf8(description.readAll()));
        !error.isEmpty())
        qFatal("%s", qPrintable(error));
    for (const auto &gateway : house.gateways()) {
        if (!gateway->listen())
            qFatal("The address of the gateway is taken");
    }

    StartUp start(QApplication::applicationDirPath());
    if (!start.begin({QString(), QStringLiteral(QUORVANE_EXAMPLES "/house.qvr")}))
        return EXIT_FAILURE;
    pass(clock, 3);
    return run(*start.window(), *house.gateways().front(), clock, hours);
}
