/*
 * Runs each case several times in one main window and compares the figures with the limits of the
 * case. measure has makeHouse build the project and the matching gateway description together, so
 * both name the same devices. It then starts the run, waits until no lamp is unknown and times
 * single clicks on the lamps. The figures are collected in the Case objects, and main turns them
 * into the exit code at the end.
 */
#include "Gateways.h"
#include "OwnHome.h"
#include "Processor.h"

#include "app/MDIForm1.h"
#include "common/Dialogs.h"
#include "common/Program.h"
#include "objects/ObjectView.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/energy/StopGo.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmWork.h"
#include "toolkit/Members.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QMouseEvent>
#include <QTemporaryFile>

// How long an operator waits for a lamp in a house where devices are missing, in real time: from
// the click until the lamp's new state is painted, and from "Run" until all lamps are known. Fails
// when the best round is beyond the limits.
//
//     bench_waiting [rounds]

using namespace Qt::StringLiterals;

namespace {

constexpr int GatewayCount = 4;
constexpr int Lamps = 20;
constexpr int Clicks = 60;

/// A house with such breakers at each gateway. They are asked again every few clicks.
struct Case
{
    const char *what;
    // The word that begins the line of each such device in the gateway description.
    const char *breaker;
    int breakers;
    // The breakers are asked before click 0 and then before every click divisible by this number,
    // which must not be 0.
    int clicksEach;
    // Milliseconds.
    double knownLimit;
    // Holds for the median click of a round, worstLimit for its slowest.
    double clickLimit;
    double worstLimit;
    // These three start far above the limits, so the first round replaces them. Each keeps its own
    // minimum, so they may stem from different rounds.
    double known = 1e9;
    double click = 1e9;
    double worst = 1e9;
};

struct House
{
    std::unique_ptr<Project> project = std::make_unique<Project>();
    // These lists only point at objects on the sheets and remain usable after the project has
    // moved into the window.
    QList<AttLuciQBL30 *> lamps;
    QList<StopGo *> breakers;
};

/// The breakers lie on the first sheet, so they are asked before the lamps.
House makeHouse(QIODevice &description, const char *breaker, int breakers)
{
    House house;
    Sheet *const cellar = house.project->addSheet(u"Cellar"_s);
    Sheet *const rooms = house.project->addSheet(u"Rooms"_s);
    for (int gateway = 1; gateway <= GatewayCount; ++gateway) {
        const QString address = u"127.0.5.%1"_s.arg(gateway);
        description.write("gateway " + address.toLatin1() + ":20000\n");
        for (int i = 1; i <= breakers; ++i) {
            auto *const device = new StopGo;
            device->setServerIp(address);
            // The two digits of i: breaker 15 has A2 = 1 and A3 = 5, and its line holds the
            // address 115.
            LetProp(device, u"Configuratore_A2", i / 10);
            LetProp(device, u"Configuratore_A3", i % 10);
            cellar->add(device);
            house.breakers.append(device);
            description.write(breaker + " 1"_ba + QByteArray::number(i) + " system=18\n");
        }
        for (int i = 0; i < Lamps; ++i) {
            auto *const lamp = new AttLuciQBL30;
            lamp->setServerIp(address);
            // Nine lamps to a room keep PL between 1 and 9, so two digits make the address: i = 13
            // gives A = 2, PL = 5 and "light 25".
            LetProp(lamp, u"Configuratore_A", 1 + i / 9);
            LetProp(lamp, u"Configuratore_PL", 1 + i % 9);
            rooms->add(lamp);
            house.lamps.append(lamp);
            description.write("light " + QByteArray::number(10 * (1 + i / 9) + 1 + i % 9) + '\n');
        }
    }
    return house;
}

/// Notices when a lamp is painted in another state than it had.
class Painted : public QObject
{
public:
    explicit Painted(ObjectView &view, const Actuator &lamp) : m_lamp(lamp), m_before(lamp.Status())
    {
        view.installEventFilter(this);
    }
    bool isSo = false;

private:
    bool eventFilter(QObject *, QEvent *event) override
    {
        // A paint event in the old state, for instance for the pressed look, does not count.
        isSo |= event->type() == QEvent::Paint && m_lamp.Status() != m_before;
        return false;
    }
    const Actuator &m_lamp;
    const int m_before;
};

/// Gives the milliseconds until it was so.
double timeUntil(const std::function<bool()> &isSo)
{
    QElapsedTimer time;
    time.start();
    while (!isSo()) {
        // Looked at only between events, since the call below sleeps until one arrives.
        if (time.hasExpired(60'000))
            qFatal("Nothing happens any more");
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    return double(time.nsecsElapsed()) / 1e6;
}

double click(SheetWindows &sheets, const Actuator &lamp)
{
    ObjectView &view = *sheets.currentWindow()->view(&lamp);
    // Must exist before the events are sent, because it remembers the state the lamp has now.
    const Painted painted(view, lamp);
    const QPointF centre = QRectF(view.rect()).center();
    for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
        // The last but one argument tells the buttons held after the event: the left one after the
        // press, none after the release.
        QMouseEvent event(type, centre, view.mapToGlobal(centre), Qt::LeftButton,
            type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
        QCoreApplication::sendEvent(&view, &event);
    }
    return timeUntil([&] { return painted.isSo; });
}

void measure(Case &test, MDIForm1 &window)
{
    QTemporaryFile description;
    if (!description.open())
        qFatal("%s", qPrintable(description.errorString()));
    House house = makeHouse(description, test.breaker, test.breakers);
    // Writes out what is still buffered, so that the file can be read by name. The file itself
    // stays until description is destroyed.
    description.close();
    const Gateways gateways(description.fileName());
    wait(500);
    // The measurement before this one ends without leaving the run, so design mode is set before
    // the project changes.
    Program::mode().set(ProgramMode::Design);
    // house.project is empty from here on, so the project is reached through the window.
    window.setProject(std::move(house.project));

    Unattended::isOn = true;
    window.commands.run(u"btRun"_s);
    const double known = timeUntil([&] {
        return std::ranges::none_of(
            house.lamps, [](const auto *lamp) { return lamp->Status() == Actuator::Unknown; });
    });

    SheetWindows &sheets = window.sheetWindows();
    // The lamps are on the last sheet, and click() needs the window of their sheet to be the
    // current one.
    sheets.showSheet(window.project()->sheets().last());
    QList<double> clicks;
    for (int i = 0; i < Clicks; ++i) {
        int step = 0;
        for (StopGo *each : std::as_const(house.breakers)) {
            if (i % test.clicksEach == 0)
                each->VerStato(true, step, 0);
        }
        // Pauses of 0, 10, up to 90 ms and round again, so that the clicks keep no fixed rhythm.
        wait(i % 10 * 10);
        // 7 and 80 have no common factor, so the 60 clicks reach 60 different lamps: click 12
        // takes lamp 84 % 80 = 4.
        clicks.append(click(sheets, *house.lamps[i * 7 % house.lamps.size()]));
    }
    std::ranges::sort(clicks);
    const double typical = clicks[clicks.size() / 2];
    qInfo("%s: all lamps known after %.0f ms; a click takes %.1f ms, at worst %.0f ms", test.what,
        known, typical, clicks.last());
    test.known = std::min(test.known, known);
    test.click = std::min(test.click, typical);
    test.worst = std::min(test.worst, clicks.last());
}

} // namespace

int main(int argc, char **argv)
{
    const OwnHome home;
    QApplication application(argc, argv);
    // There is no database for the events.
    DialogAnswers::message = [](const QString &, int, const QString &) { return AnswerOk; };
    MDIForm1 window(home.path());
    window.show();

    Case cases[] = {
        {"nothing missing", "breaker", 0, 1, 1000, 20, 100},
        {"15 missing devices at each gateway", "missing", 15, 10, 1000, 20, 100},
        {"a device at each gateway that never answers", "mute", 1, 1, 5500, 600, 600},
    };
    // Every round goes through all cases, so a passing disturbance does not hit all measurements
    // of one case.
    for (int round = argc > 1 ? std::max(1, atoi(argv[1])) : 3; round > 0; --round) {
        for (Case &test : cases)
            measure(test, window);
    }
    const bool isFast = std::ranges::all_of(cases, [](const Case &test) {
        return test.known <= test.knownLimit && test.click <= test.clickLimit
            && test.worst <= test.worstLimit;
    });
    return isFast ? EXIT_SUCCESS : EXIT_FAILURE;
}
