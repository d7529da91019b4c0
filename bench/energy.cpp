/*
 * Times how an energy console takes in and draws 31 new values, beside plain QPainter work.
 * EnergyConsole prepares a skin, a project with one meter and a running console, in that order,
 * and turns the console to its month page. Its change() hands frames to the connection as if a
 * gateway had sent them, without any socket. The benchmark then refreshes the console and renders
 * it into a pixmap.
 */
#include "app/MDIForm1.h"
#include "common/Zip.h"
#include "connection/ClassQBL.h"
#include "connection/Connector.h"
#include "connection/ImpiantoQBL20.h"
#include "consoles/ConsoleWindow.h"
#include "consoles/RunConsoles.h"
#include "objects/energy/Contaimpulsi.h"
#include "project/MarkMasters.h"
#include "project/Project.h"
#include "skin/Skin.h"
#include "skin/SkinPackages.h"
#include "toolkit/MyButton.h"

#include <QCoreApplication>
#include <QPainter>
#include <QTemporaryDir>

#include <benchmark/benchmark.h>

// The energy console with a month of days, drawn anew after every day has another value: less than
// a frame of the screen, 16 ms. The yardstick paints as many texts and bars without any console.

using namespace Qt::StringLiterals;

namespace {

constexpr int Days = 31;

class EnergyConsole
{
public:
    EnergyConsole()
    {
        const QString package =
            QCoreApplication::applicationDirPath() + "/../share/quorvane/system/DEFAULT.zip"_L1;
        if (!Zip::unpack(package, skin.path(), QLatin1StringView(SkinPackagePassword)))
            qFatal("There is no skin to measure with");
        Skin::active().read(skin.path(), skin.path());
        meter->SetInterface({.Address = 1, .Description = u"House"_s, .Unit = 1});
        window.project()->addSheet({})->add(meter);
        // Gathered only now, when the meter is on its sheet. The same devices serve MarkMasters
        // and the run.
        const RunDevices devices(*window.project());
        MarkMasters(devices);
        run.begin(*window.project(), devices);
        run.open(meter);
        for (ConsolePane *pane : console().panes())
            pane->setExposed(true);
        constexpr int monthPage = 43;
        constexpr int askMeter = 147;
        // The clicks are emitted directly, without mouse events: first the page is chosen, then
        // the meter is asked.
        for (const int code : {monthPage, askMeter})
            emit console().face().control<MyButton>(code)->clicked();
    }
    // Ends the run while the window, the installation and the connection it was set up with still
    // exist.
    ~EnergyConsole() { run.end(false); }

    ConsoleWindow &console() const { return *run.all().first(); }
    /// The meter tells other values.
    void change()
    {
        // The round is part of each value, so no day keeps its old one: day 3 has 3100 in the
        // first round and 3200 in the second.
        ++m_round;
        const int month = QDate::currentDate().month();
        for (int day = 1; day <= Days; ++day) {
            qbl->RX_VelkCmd("MON", meter->ServerIp(), "20000", {},
                u"*#18*51*513#%1*%2*%3##"_s.arg(month).arg(day).arg(m_round * 100 + day * 1000),
                {});
        }
    }

private:
    // The order of the members matters: the window needs the folder's path, and the run needs the
    // window and the installation. They are destroyed the other way round.
    const QTemporaryDir folder;
    const QTemporaryDir skin;
    MDIForm1 window{folder.path()};
    ImpiantoQBL20 installation;
    RunConsoles run{window, window.sheetWindows(), installation};
    Connector qbl;
    Contaimpulsi *meter = new Contaimpulsi;
    int m_round = 0;
};

void MonthOfDays(benchmark::State &state)
{
    EnergyConsole energy;
    ConsoleWindow &console = energy.console();
    QPixmap screen(console.size());
    for (auto _ : state) {
        state.PauseTiming();
        // Handing over the frames isn't measured, only the refresh and the drawing.
        energy.change();
        state.ResumeTiming();
        console.refresh();
        console.render(&screen);
    }
}

void BareTextsAndBars(benchmark::State &state)
{
    QPixmap screen(940, 630);
    for (auto _ : state) {
        QPainter painter(&screen);
        painter.fillRect(screen.rect(), Qt::white);
        // Makes 31 bars, from 0 to 150 pixels high, and 62 texts, half of them along a row and
        // half down a column.
        for (int day = 0; day < Days; ++day) {
            painter.fillRect(day * 20, 100, 10, day * 5, Qt::blue);
            painter.drawText(day * 20, 300, QString::number(day));
            painter.drawText(300, day * 20, QString::number(day));
        }
    }
}

} // namespace

BENCHMARK(MonthOfDays)->Unit(benchmark::kMillisecond);
BENCHMARK(BareTextsAndBars)->Unit(benchmark::kMillisecond);
