#include "app/MDIForm1.h"
#include "app/project/ProjectCheck.h"
#include "app/project/ProjectCommands.h"
#include "app/project/RecentFiles.h"
#include "app/project/frmDettagli.h"
#include "app/project/frmPWD.h"
#include "app/project/frmWait.h"
#include "app/run/frmHomeTheatre.h"
#include "app/settings/SettingsCommands.h"
#include "app/start/StartUp.h"
#include "app/start/frmFirstOpen.h"
#include "app/start/frmSplash.h"
#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "common/ProgramSettings.h"
#include "consoles/ConsoleWindow.h"
#include "consoles/details/frmBalloon.h"
#include "editor/airconditioning/frmConfigIRSplit.h"
#include "editor/command/frmConfigVelk.h"
#include "editor/energy/frmCustomContaimpulsi.h"
#include "editor/frmOBJs.h"
#include "editor/frmProp.h"
#include "editor/kavro/frmObjfromKavro.h"
#include "editor/sheetimport/frmImportSheet.h"
#include "events/EventWindow.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/buttons/SendVelk.h"
#include "objects/sound/Ampli.h"
#include "project/ProjectFile.h"
#include "settings/frmConfigMon.h"
#include "settings/frmOptRunTime.h"
#include "settings/frmOpzioni.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmLayer.h"
#include "sheets/frmWork.h"
#include "simulator/SimulatedInstallation.h"
#include "toolkit/MyButton.h"

#include <QAbstractItemView>
#include <QAction>
#include <QApplication>
#include <QDir>
#include <QFile>
#include <QPushButton>
#include <QScopedValueRollback>
#include <QTabWidget>
#include <QTemporaryDir>
#include <QTimer>

#include <ranges>

using namespace Qt::StringLiterals;

// Draws the windows of the program for the documentation: the dialogs as a new user sees them, then
// the example house, edited and at work with simulated devices behind its gateway. In a folder that
// has pictures only these are drawn anew, in an empty one all there are. A second argument names
// the language that the program speaks in them, such as GER.

namespace {
QString folder;
QStringList wanted;

void take(QWidget &window, const QString &name)
{
    window.show();
    QCoreApplication::processEvents();
    if ((wanted.isEmpty() || wanted.contains(name + ".png"_L1))
        && !window.grab().save(folder + u'/' + name + ".png"_L1))
        qFatal("The picture %s can't be written.", qPrintable(name));
}

void takeDialogs(MDIForm1 &window)
{
    frmSplash splash(frmSplash::Start);
    take(splash, u"splash"_s);
    RecentFiles::AddRecentFile(u"/home/anna/Documents/Quorvane/Villa Rosa, ground floor.qvr"_s);
    RecentFiles::AddRecentFile(u"/home/anna/Documents/house.qvr"_s);
    frmFirstOpen firstOpen(&window);
    take(firstOpen, u"first-open"_s);
    frmPWD password(&window);
    take(password, u"password"_s);

    SendVelk button;
    button.setVELKCMDdwn(u"*1*5*12##"_s);
    frmConfigVelk commands(button, &window);
    take(commands, u"command-editor"_s);

    frmConfigIRSplit models({}, &window);
    take(models, u"frmConfigIRSplit"_s);

    ManualClock clock(QDateTime::currentDateTime()); // The main window shows it too.
    frmWait wait(GetLangString(304), &window);
    wait.allowCancel();
    clock.advance(1000);
    wait.progress(u"First floor"_s, 2, 3);
    take(wait, u"wait"_s);
}

/// What the program finds after some slips of an installer.
void takeFindings(MDIForm1 &window)
{
    const struct
    {
        QString object;
        const char *property;
        QVariant value;
    } slips[] = {
        {u"Living room: Reading lamp"_s, "Configuratore_PL", 3},
        {u"Kitchen: Worktop"_s, "PwdVelk", u"12345"_s},
        {u"Bedroom: Temperature"_s, "Configuratore_MOD", 1},
        {u"Garage: Main breaker"_s, "Configuratore_A1", 9},
        {u"Terrace: Terrace door"_s, "NumContact", 0},
    };
    for (const auto &[name, property, value] : slips) {
        for (SheetObject *object : window.project()->objects()) {
            if (object->property("TagString") == name)
                object->setProperty(property, value);
        }
    }
    window.check().ValidateClone(true);
    take(*window.findChild<frmDettagli *>(), u"details"_s);
    window.project()->setProjectModified(false);
}

void select(const MDIForm1 &window, const char *property, const QString &value)
{
    for (SheetObject *object : window.sheetWindows().current()->objects()) {
        if (object->property(property) == value)
            window.sheetWindows().selection().select(object);
    }
}

/// The property window for a device, a meter and a text, and the tree of the whole house.
void takeProperties(MDIForm1 &window)
{
    const struct
    {
        const char *property;
        QString value;
        QString picture;
    } chosen[] = {
        {"TagString", u"Living room: Ceiling"_s, u"properties-light"_s},
        {"TagString", u"Whole house: Energy"_s, u"properties-meter"_s},
        {"Caption", u"Living room"_s, u"properties-label"_s},
    };
    for (const auto &[property, value, picture] : chosen) {
        select(window, property, value);
        take(*window.findChild<frmProp *>(), picture);
    }
    frmOBJs tree(*window.project(), window.sheetWindows(), &window);
    take(tree, u"object-tree"_s);
}

void takePages(SettingsDialog &dialog)
{
    auto *const pages = dialog.findChild<QTabWidget *>();
    for (int page = 0; page < pages->count(); ++page) {
        pages->setCurrentIndex(page);
        take(dialog, u"%1-%2"_s.arg(dialog.objectName()).arg(page + 1));
    }
}

void takeSettings(MDIForm1 &window)
{
    ProgramSettings::FolderMovie = u"/home/anna/Videos"_s;
    const SheetSizeSelector::Surroundings around = window.settings().surroundings();
    frmOpzioni options(around, &window);
    takePages(options);
    frmConfigMon project(*window.project(), false, around, &window);
    takePages(project);
    frmOptRunTime run(&window);
    take(run, run.objectName());
}

/// What can be hidden, and what comes in from outside.
void takeSheetDialogs(MDIForm1 &window)
{
    frmLayer layers(*window.project()->layers(), &window);
    take(layers, u"layers"_s);
    frmImportSheet sheets(
        *window.project(), [] { return ProjectFile::read(u"house.qvr"_s).project; }, &window);
    sheets.findChild<QPushButton *>(u"cmdPrj"_s)->click();
    take(sheets, u"import-sheets"_s);
    frmObjfromKavro devices(
        *ReadKavroFile(u"kavro.tpl"_s), *window.project(), window.sheetWindows(), &window);
    take(devices, u"import-devices"_s);
}

void showHouse(MDIForm1 &window)
{
    // The status bar shows the path as it is given.
    QDir::setCurrent(QStringLiteral(EXAMPLES));
    window.project()->setProjectModified(false);
    window.projects().ACT_TOOL_BtApri(u"house.qvr"_s);
    select(window, "TagString", u"Kitchen: Shutter"_s);
    take(window, u"main-window"_s);
    takeProperties(window);
    takeSheetDialogs(window);
    takeSettings(window);
    takeFindings(window);
    window.projects().ACT_TOOL_BtApri(u"house.qvr"_s);
    Unattended::isOn = true;
    window.commands.ab_ToolClick(window.ab.Tools(u"btRun"_s));
}

/// The example house doesn't show it by itself.
void takeStatus(MDIForm1 &window)
{
    bool &isShown = window.project()->settings()->enable_showsyncstartup;
    const QScopedValueRollback shown(isShown, true);
    window.commands.run(u"frmStatus"_s);
    auto *const status = window.findChild<QWidget *>(u"frmStatus"_s);
    take(*status, u"frmStatus"_s);
    status->close();
}

void takeSheets(MDIForm1 &window)
{
    const ProjectSettings &settings = *window.project()->settings();
    const QSize around = window.size() - window.sheetWindows().size();
    window.resize(around + QSize(settings.prj_w, settings.prj_h));
    for (Sheet *sheet : window.project()->sheets()) {
        window.sheetWindows().showSheet(sheet);
        take(window, "run-"_L1 + sheet->Caption().toLower().replace(u' ', u'-'));
    }
}

void pass(int milliseconds)
{
    QEventLoop loop;
    QTimer::singleShot(milliseconds, &loop, &QEventLoop::quit);
    loop.exec();
}

/// A button that an operator could click now.
MyButton *seenButton(const ConsoleWindow &console, int code)
{
    for (const auto *face : console.findChildren<ConsoleFace *>()) {
        MyButton *button = face->has(code) ? face->control<MyButton>(code) : nullptr;
        if (button && button->isVisible())
            return button;
    }
    return nullptr;
}

void choose(const ConsoleFace &face, int code, int row)
{
    if (auto *const list = face.control<SkinnedGrid>(code))
        emit list->chosen(list->key(row));
}

/// Some consoles have more to show when an operator asks for it.
void showMore(const ConsoleWindow &console)
{
    const auto pane = [&console](
                          const QString &name) { return console.findChild<ConsolePane *>(name); };
    if (console.objectName() == "frmCamera"_L1) {
        pass(1500);                         // The camera sends its picture only now.
        emit console.face().clicked(12, 0); // It is kept.
    } else if (console.objectName() == "frmStopGO"_L1) {
        choose(*pane(u"frmListSG"_s), 411, 2); // One that has tripped.
        emit console.face().clicked(145, 0);
        pass(300);
    } else if (console.objectName() == "frmCarichiB"_L1) {
        choose(console.face(), 428, 1);
        emit console.face().cellClicked(428, 1, 3);
        emit pane(u"frmRegCB"_s)->clicked(42, 0);
        pass(500);
    }
}

/// The energy console asks its meter only when it is told to. The day, month or year before
/// is whole.
void askMeter(const ConsoleWindow &console)
{
    if (console.objectName() != "frmContaimpulsi"_L1)
        return;
    emit console.face().clicked(68, 0);
    emit console.face().clicked(147, 0);
    pass(1500);
}

/// The consoles that are open, with all that slides out of them, then with what comes when some
/// buttons are clicked one after the other.
void takeConsoles(const MDIForm1 &window)
{
    const QHash<QString, QList<int>> buttons = {{u"frmTelecomando"_s, {39, 40}},
        {u"frmCentraleT"_s, {45, 56, 46, 70}}, {u"frmStopGO"_s, {44}},
        {u"frmContaimpulsi"_s, {43, 199, 44}}};
    static QHash<QString, int> taken; // Several gateways or devices may have a console of a kind.
    for (auto *console : window.findChildren<ConsoleWindow *>()) {
        if (!console->isVisible())
            continue;
        // The tuner would cover the rooms.
        const bool hasRooms = console->findChild<ConsolePane *>(u"frmMatrix"_s);
        for (ConsolePane *pane : console->panes())
            pane->setExposed(!hasRooms || pane->objectName() != "frmRegS"_L1);
        showMore(*console);
        askMeter(*console);
        const int count = ++taken[console->objectName()];
        const QString name =
            console->objectName() + (count > 1 ? QString::number(count) : QString());
        take(*console, name);
        for (const int code : buttons.value(console->objectName())) {
            const QString view = u"%1-%2"_s.arg(console->objectName()).arg(code);
            MyButton *button = taken.contains(view) ? nullptr : seenButton(*console, code);
            if (button) {
                emit button->clicked();
                askMeter(*console);
                take(*console, view);
                taken.insert(view, 1);
            }
        }
        console->CloseMe();
    }
}

/// Holds the mouse on a power amplifier until its console is open and has had its answers.
void holdOn(const MDIForm1 &window, const SheetObject &object)
{
    const auto *const amplifier = qobject_cast<const Ampli *>(&object);
    if (!amplifier || amplifier->AmpliType() != Ampli::Power)
        return;
    SheetWindows &sheets = window.sheetWindows();
    emit sheets.objectPressed(
        sheets.currentWindow()->view(&object), amplifier->pictureArea().center());
    // It asks for the tone only now, last for the curve, and shows that a moment later.
    while (amplifier->GetSetPoint(Ampli::Curve) == 0)
        pass(100);
    pass(200);
    emit sheets.objectReleased();
    takeConsoles(window);
}

/// One console for each kind of object that has one, of each gateway.
void openConsoles(MDIForm1 &window)
{
    window.commands.run(u"ShowTelecomando"_s);
    takeConsoles(window);
    QSet<std::pair<const ObjectKind *, QString>> seen;
    for (Sheet *sheet : window.project()->sheets()) {
        window.sheetWindows().showSheet(sheet);
        for (SheetObject *object : std::views::reverse(sheet->objects())) {
            if (!qobject_cast<const DeviceObject *>(object))
                continue; // It would lead to another sheet.
            holdOn(window, *object);
            const std::pair kind(&object->kind(), object->property("ServerIp").toString());
            if (seen.contains(kind))
                continue;
            seen.insert(kind);
            emit window.sheetWindows().objectClicked(object);
            takeConsoles(window);
        }
    }
}

/// What shows up when the mouse rests on a lamp, the prices, and the toolbar of a run.
void takeSmallWindows(MDIForm1 &window)
{
    const Sheet &sheet = *window.project()->sheets().first();
    const QList<SheetObject *> &objects = sheet.objects();
    const auto lamp = std::ranges::find_if(objects,
        [](const SheetObject *object) { return qobject_cast<const AttLuciQBL30 *>(object); });
    frmBalloon balloon(&window);
    balloon.RefreshData(ObjectDetails::of(*qobject_cast<DeviceObject *>(*lamp),
        {.description = true, .configuration = true, .gateway = true, .information = true}));
    balloon.pointAt(window.geometry().center(), window.geometry());
    take(balloon, u"frmBalloon"_s);

    frmHomeTheatre theatre(window);
    take(theatre, u"frmHomeTheatre"_s);
    frmCustomContaimpulsi prices(*window.project(), 0, &window);
    take(prices, u"prices"_s);

    ProjectSettings &settings = *window.project()->settings();
    settings.enable_navigationtoolbar = true;
    settings.enable_presentationtoolbar = true;
    settings.enable_delaypresentation = 60;
    window.commands.run(u"frmNavigation"_s);
    take(*window.findChild<QWidget *>(u"frmNavigation"_s), u"frmNavigation"_s);
}

/// Takes the dialog that a step opens, and closes it.
void takeDialogOf(const std::function<void()> &step, const QString &name)
{
    QTimer::singleShot(100, [name] {
        QWidget *dialog = QApplication::activeModalWidget();
        take(*dialog, name);
        dialog->close();
    });
    step();
    pass(200);
}

/// Alarms in the house, and what an operator does about one.
void takeAlarms(MDIForm1 &window, const SimulatedInstallation &house)
{
    for (const QString &frame : {u"*5*15*#3##"_s, u"*3*0*#1##"_s, u"*5*12*#2##"_s})
        house.gateways().front()->report(frame);
    window.sheetWindows().showHomeSheet();
    const QWidget &sign = *window.findChild<QWidget *>(u"imgAllarm"_s);
    while (!sign.isVisible()) // It blinks.
        pass(100);
    take(window, u"run-alarm"_s);
    window.commands.run(u"btAllarme"_s);
    auto &events = *window.findChild<EventWindow *>();
    events.resize(std::max(1150, events.sizeHint().width()), 360);
    const auto choose = [&events](
                            const QString &tool) { events.findChild<QAction *>(tool)->trigger(); };
    for (const QString &tool : {u"allarmi"_s, u"eventi"_s, u"eventigrp"_s, u"trattamento"_s}) {
        choose(tool);
        take(events, "events-"_L1 + tool);
    }
    takeDialogOf([&] { choose(u"colonne"_s); }, u"events-columns"_s);
    choose(u"legenda"_s);
    take(*events.findChild<QDialog *>(u"frmLegend"_s), u"events-legend"_s);
    auto &treatments = *events.findChild<QAbstractItemView *>(u"grdTratt"_s);
    takeDialogOf(
        [&] { emit treatments.activated(treatments.model()->index(0, 0)); }, u"events-treatment"_s);
    events.close();
}

void startGateways(SimulatedInstallation &house)
{
    QFile devices(QStringLiteral(EXAMPLES "/house.txt"));
    if (!devices.open(QIODevice::ReadOnly)
        || !house.read(QString::fromUtf8(devices.readAll())).isEmpty()
        || !std::ranges::all_of(house.gateways(), [](auto &gateway) { return gateway->listen(); }))
        qFatal("The gateways of the example house can't be simulated.");
}
} // namespace

int main(int argc, char **argv)
{
    const QTemporaryDir home;
    for (const char *variable : {"HOME", "XDG_RUNTIME_DIR"})
        qputenv(variable, home.path().toUtf8());
    for (const char *variable : {"XDG_DATA_HOME", "XDG_CONFIG_HOME"})
        qunsetenv(variable);
    QApplication application(argc, argv);
    const int count = int(application.arguments().size());
    if (count != 2 && count != 3)
        qFatal("usage: pictures FOLDER [LANGUAGE]");
    folder = QDir(application.arguments().at(1)).absolutePath();
    wanted = QDir(folder).entryList({u"*.png"_s});

    SimulatedInstallation house;
    startGateways(house);
    StartUp start(QApplication::applicationDirPath());
    // The first dialogs of a new user: a new project and its settings.
    QTimer answer;
    QObject::connect(&answer, &QTimer::timeout, [] {
        if (auto *dialog = qobject_cast<QDialog *>(QApplication::activeModalWidget()))
            dialog->accept();
    });
    answer.start(100);
    QObject::connect(&start, &StartUp::ready, [&start, &answer, &house] {
        answer.stop();
        start.window()->resize(1600, 900);
        takeDialogs(*start.window());
        showHouse(*start.window());
        // By then every device has been asked for its state.
        Timer::singleShot(5000, start.window(), [&start, &house] {
            takeStatus(*start.window());
            takeSheets(*start.window());
            takeAlarms(*start.window(), house);
            house.gateways()[1]->report(u"*#18*74#0*71*1*0*0*0*0*0##"_s); // The pump is off.
            openConsoles(*start.window());
            takeSmallWindows(*start.window());
            QApplication::exit();
        });
    });
    if (!start.begin({}))
        return EXIT_FAILURE;
    // No window but the splash has been made yet.
    LoadLangLibrary(u"Dravolinex_0301"_s, application.arguments().value(2));
    return QApplication::exec();
}
