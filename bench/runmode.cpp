/*
 * Writes a large project and a description of its gateways, starts the application with that
 * project and times the start and several runs. main prepares the files and the Gateways before it
 * creates StartUp, whose ready signal then leads to the measurements. measureRuns goes from design
 * to run and back in each round. isWithin prints and judges each series of times, and the verdicts
 * together become the exit code.
 */
#include "Gateways.h"
#include "OwnHome.h"

#include "app/MDIForm1.h"
#include "app/start/StartUp.h"
#include "common/Dialogs.h"
#include "objects/ObjectKind.h"
#include "objects/actuators/Actuator.h"
#include "project/ProjectFile.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmWork.h"
#include "toolkit/Clock.h"
#include "toolkit/Members.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QPushButton>

// How long the user of a large building waits, with 9,000 objects on 30 sheets at 20 gateways: from
// the start of the program to its painted window, which the splash window alone makes a second, and
// from "Run" in design mode to the painted window of the run and until every state is known. Fails
// beyond the limits.
//
//     bench_runmode [runs]

using namespace Qt::StringLiterals;

namespace {

// Milliseconds.
constexpr int StartLimit = 1500;
constexpr int RunLimit = 250;
constexpr int KnownLimit = 1000;

constexpr int Sheets = 30;
constexpr int ObjectsOfAKind = 100;
constexpr int GatewayCount = 20;

QString addressOf(int number)
{
    return u"127.0.3.%1"_s.arg(number % GatewayCount + 1);
}

void makeProject(const QString &path)
{
    Project project;
    project.settings()->ProjectFileTarget = u"BUILDING"_s;
    // Runs on across kinds and sheets, unlike k, up to 30 * 3 * 100 = 9,000.
    int number = 0;
    for (int i = 0; i < Sheets; ++i) {
        Sheet *sheet = project.addSheet(u"Sheet %1"_s.arg(i));
        for (const QString &array : {u"AttLuciW"_s, u"MovimentaW"_s, u"SendVelkW"_s}) {
            for (int k = 0; k < ObjectsOfAKind; ++k, ++number) {
                SheetObject *object = ObjectKind::named(array)->maker.create(nullptr);
                // Ten to a row: k = 37 lies at left 10500, top 3600. The whole-number division k /
                // 10 gives the row.
                object->setBounds({k % 10 * 1500.0, k / 10 * 1200.0, 1200, 900});
                LetProp(object, u"ServerIp", addressOf(number));
                // Lights in the first rooms, shutters in the others: none has the place of another.
                LetProp(object, u"Configuratore_A", k % 5 + (array == u"AttLuciW" ? 1 : 6));
                // k / 5 runs from 0 to 19 and wraps at 16, so PL stays within the 16 places that
                // describeGateways writes for each room. A light with k = 37 gets A = 3 and PL =
                // 7.
                LetProp(object, u"Configuratore_PL", k / 5 % 16);
                sheet->add(object);
            }
        }
    }
    if (const QString error = ProjectFile::save(project, path); !error.isEmpty())
        qFatal("%s", qPrintable(error));
}

/// Every light and every shutter of the building.
void describeGateways(const QString &path)
{
    // Closed when the function returns, so the description is complete before main passes its path
    // to Gateways.
    QFile file(path);
    if (!file.open(QFile::WriteOnly))
        qFatal("%s", qPrintable(file.errorString()));
    for (int gateway = 0; gateway < GatewayCount; ++gateway) {
        file.write("gateway " + addressOf(gateway).toLatin1() + ":20000\n");
        for (int room = 1; room <= 10; ++room) {
            for (int place = 0; place < 16; ++place) {
                // One digit each is enough while both numbers are below ten, otherwise both take
                // two: room 3 with place 7 is "37", with place 12 it is "0312".
                const QByteArray address = room < 10 && place < 10
                    ? QByteArray::number(room * 10 + place)
                    : QByteArray::number(room).rightJustified(2, '0')
                        + QByteArray::number(place).rightJustified(2, '0');
                // The same split as in makeProject: rooms 1 to 5 hold lights, 6 to 10 shutters.
                // Change both together.
                file.write((room <= 5 ? "light " : "shutter ") + address + '\n');
            }
        }
    }
}

/// Lets events pass until the sheet that is shown is painted.
class Painted : public QObject
{
public:
    void wait(const MDIForm1 &window)
    {
        QApplication::instance()->installEventFilter(this);
        for (m_isSo = false; !m_isSo;) {
            // Asked anew in each pass, since handling events may change which sheet window is
            // current.
            m_sheet = window.sheetWindows().currentWindow();
            QApplication::processEvents();
        }
        QApplication::instance()->removeEventFilter(this);
    }

private:
    bool eventFilter(QObject *object, QEvent *event) override
    {
        // The filter sees the event before the window handles it, but wait() looks at the flag
        // only after processEvents returns, so the painting itself is within the measured time.
        m_isSo |= object == m_sheet && event->type() == QEvent::Paint;
        return false;
    }
    const QObject *m_sheet = nullptr;
    bool m_isSo = false;
};

/// Tells the median.
bool isWithin(const char *what, QList<qint64> times, int limit)
{
    std::ranges::sort(times);
    // Of five times this is the third, of an even number the upper of the middle two. The list
    // must not be empty.
    const qint64 median = times[times.size() / 2];
    qInfo("%s: %lld ms, allowed %d", what, median, limit);
    return median <= limit;
}

void backToDesign(MDIForm1 &window)
{
    // Scheduled before the command, so that the click can come while a modal window opened by
    // btStop still holds up the line below.
    Timer::singleShot(0, &window, [] {
        QApplication::activeModalWidget()->findChild<QPushButton *>(u"cmdDesign"_s)->click();
    });
    window.commands.run(u"btStop"_s);
}

bool measureRuns(MDIForm1 &window, int runs)
{
    // Fetched once for all rounds, so the project must keep these objects while it changes between
    // run and design.
    const QList<SheetObject *> objects = window.project()->objects();
    const auto isUnknown = [](const SheetObject *object) {
        const auto *const actuator = qobject_cast<const Actuator *>(object);
        // Objects that are no actuators have no state to wait for and never hold up the loop
        // below.
        return actuator && actuator->Status() == Actuator::Unknown;
    };
    QList<qint64> painted;
    QList<qint64> known;
    for (int i = 0; i < runs; ++i) {
        QElapsedTimer time;
        time.start();
        Unattended::isOn = true;
        window.commands.run(u"btRun"_s);
        Painted().wait(window);
        painted.append(time.elapsed());
        // After ten seconds a round gives up on a state that stays unknown, and its time is then
        // far beyond KnownLimit.
        while (std::ranges::any_of(objects, isUnknown) && !time.hasExpired(10'000))
            QApplication::processEvents(QEventLoop::WaitForMoreEvents);
        known.append(time.elapsed());
        backToDesign(window);
    }
    const bool isQuick = isWithin("run", painted, RunLimit);
    // isWithin stands before the &&, so this line is printed even when the first check failed.
    return isWithin("every state known", known, KnownLimit) && isQuick;
}

} // namespace

int main(int argc, char **argv)
{
    const OwnHome home;
    QApplication application(argc, argv);
    // atoi gives 0 for text that is no number, and max turns that into one run, so the lists of
    // times are never empty.
    const int runs = argc > 1 ? std::max(1, atoi(argv[1])) : 5;
    DialogAnswers::message = [](const QString &text, int, const QString &) {
        qInfo("%s", qPrintable(text));
        return AnswerYes;
    };
    const QString project = home.filePath(u"building.qvr"_s);
    makeProject(project);
    const QString description = home.filePath(u"gateways.txt"_s);
    describeGateways(description);
    const Gateways gateways(description);

    QElapsedTimer time;
    // Started after the files are written, so only StartUp and the first painting count.
    time.start();
    StartUp start(QApplication::applicationDirPath());
    QObject::connect(&start, &StartUp::ready, [&] {
        Painted().wait(*start.window());
        const bool isQuickStart = isWithin("start", {time.elapsed()}, StartLimit);
        const bool isQuickRun = measureRuns(*start.window(), runs);
        // exit acts only on a running event loop, so ready has to arrive after exec() has begun.
        QApplication::exit(isQuickStart && isQuickRun ? EXIT_SUCCESS : EXIT_FAILURE);
    });
    return start.begin({project}) ? QApplication::exec() : EXIT_FAILURE;
}
