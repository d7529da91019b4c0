#include "Gateways.h"
#include "OwnHome.h"
#include "Processor.h"

#include "app/MDIForm1.h"
#include "app/start/StartUp.h"
#include "common/Dialogs.h"
#include "common/Program.h"
#include "consoles/ConsoleWindow.h"
#include "objects/household/CameraLNK.h"
#include "objects/sound/Ampli.h"
#include "project/Project.h"
#include "project/ProjectFile.h"
#include "sheets/SheetWindows.h"
#include "sheets/frmWork.h"

#include <QApplication>
#include <QTemporaryFile>

// What open consoles take: first all those of the example house for a minute, then those of four
// cameras, each at a gateway of its own and asked for a picture ten times a second.
//
//     bench_consoles [minutes]

using namespace Qt::StringLiterals;

namespace {

constexpr int Cameras = 4;

/// Some amplifiers open theirs when they are held.
void hold(SheetWindows &sheets, const SheetObject &object)
{
    const auto *const amplifier = qobject_cast<const Ampli *>(&object);
    if (!amplifier || amplifier->AmpliType() != Ampli::Power)
        return;
    emit sheets.objectPressed(
        sheets.currentWindow()->view(&object), amplifier->pictureArea().center());
    wait(2500);
    emit sheets.objectReleased();
}

/// Runs the open project and opens all its consoles.
void measure(const char *what, MDIForm1 &window, int minutes)
{
    Unattended::isOn = true;
    window.commands.run(u"btRun"_s);
    wait(5000);
    window.commands.run(u"ShowTelecomando"_s);
    SheetWindows &sheets = window.sheetWindows();
    for (Sheet *sheet : window.project()->sheets()) {
        sheets.showSheet(sheet);
        for (SheetObject *object : sheet->objects()) {
            if (!qobject_cast<const DeviceObject *>(object))
                continue; // It would lead to another sheet.
            emit sheets.objectClicked(object);
            hold(sheets, *object);
        }
    }
    wait(5000);
    const auto consoles = window.findChildren<ConsoleWindow *>();
    qInfo("%d consoles are open", int(std::ranges::count_if(consoles, &QWidget::isVisible)));
    watch(what, minutes);
}

std::unique_ptr<Project> makeCameras(QIODevice &description)
{
    auto project = std::make_unique<Project>();
    Sheet *const sheet = project->addSheet(u"Cameras"_s);
    for (int number = 1; number <= Cameras; ++number) {
        const QString address = u"127.0.4.%1"_s.arg(number);
        description.write("gateway " + address.toLatin1() + ":20000\ncamera 1\n");
        auto *const camera = new CameraLNK;
        camera->setServerIp(address);
        camera->setADDTelecamera(1);
        sheet->add(camera);
    }
    return project;
}

void measureAll(MDIForm1 &window, int minutes)
{
    const QString examples = QStringLiteral(QUORVANE_EXAMPLES);
    // Nobody is there to answer. What a question stands for isn't measured here.
    DialogAnswers::message = [](const QString &text, int, const QString &) {
        qInfo("%s", qPrintable(text));
        return AnswerNo;
    };
    {
        const Gateways gateway(examples + u"/house.txt"_s);
        window.setProject(ProjectFile::open(examples + u"/house.qvr"_s).project);
        measure("house", window, 1);
    }
    QTemporaryFile description;
    if (!description.open())
        qFatal("%s", qPrintable(description.errorString()));
    auto project = makeCameras(description);
    description.close();
    const Gateways gateways(description.fileName());
    Program::mode().set(ProgramMode::Design);
    window.setProject(std::move(project));
    measure("cameras", window, minutes);
}

} // namespace

int main(int argc, char **argv)
{
    const OwnHome home;
    QApplication application(argc, argv);
    const int minutes = argc > 1 ? std::max(1, atoi(argv[1])) : 10;
    StartUp start(QApplication::applicationDirPath());
    QObject::connect(&start, &StartUp::ready, [&] {
        measureAll(*start.window(), minutes);
        QApplication::exit();
    });
    const QString project = QStringLiteral(QUORVANE_EXAMPLES "/house.qvr");
    return start.begin({QString(), project}) ? QApplication::exec() : EXIT_FAILURE;
}
