#include "app/start/StartUp.h"

#include "../FullDisk.h"
#include "../MessageTest.h"
#include "ConversationClock.h"
#include "app/MDIForm1.h"
#include "app/project/RecentFiles.h"
#include "app/start/CommandLine.h"
#include "app/start/Customization.h"
#include "app/start/OutsidePrograms.h"
#include "app/start/SystemFiles.h"
#include "app/start/frmFirstOpen.h"
#include "common/AppConfig.h"
#include "common/Cipher.h"
#include "common/Database.h"
#include "common/Folders.h"
#include "common/IniFile.h"
#include "common/Language.h"
#include "common/Program.h"
#include "common/ProgramSettings.h"
#include "events/EventDatabase.h"
#include "objects/Limits.h"
#include "objects/PictureSource.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/household/VelkClock.h"
#include "project/ProjectFile.h"
#include "project/RunDevices.h"
#include "project/validation/Validation.h"
#include "registry/RegistryObject.h"
#include "simulator/SimulatedGateway.h"
#include "skin/SkinPackages.h"
#include "toolkit/Announcement.h"
#include "toolkit/Members.h"

#include <QAccessible>
#include <QApplication>
#include <QDir>
#include <QFile>
#include <QLabel>
#include <QLineEdit>
#include <QListWidget>
#include <QLockFile>
#include <QPushButton>
#include <QRadioButton>
#include <QTemporaryDir>
#include <QTest>
#include <QTreeView>

#include <sys/file.h>
#include <unistd.h>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
bool isQuotaExhausted = false;
}

/// Stands in for the system's own.
extern "C" int posix_fallocate(int, off_t, off_t)
{
    return isQuotaExhausted ? EDQUOT : 0;
}

namespace {
void write(const QString &path, const QByteArray &bytes)
{
    QFile file(path);
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write(bytes);
}

/// A user who has never started the program.
class NewUser : public MessageTest
{
protected:
    NewUser()
    {
        qputenv("HOME", home.path().toUtf8());
        qputenv("XDG_RUNTIME_DIR", home.path().toUtf8());
        APPConfig.WORKING_FOLDER = APPConfig.DOCS_FOLDER = u"Quorvane"_s;
        SetUserDataFolder(u"Quorvane_0301"_s);
    }
    ~NewUser() override
    {
        APPConfig = {};
        Limits::reset();
        readCommandLine({});
        QApplication::setQuitOnLastWindowClosed(true);
        qputenv("HOME", oldHome);
        qputenv("XDG_RUNTIME_DIR", oldRuntime);
    }

    /// Goes through the whole start, as far as it gets.
    void start(const QStringList &arguments = {}, bool isRestored = false)
    {
        ManualClock clock;
        program.emplace(QApplication::applicationDirPath());
        if (!program->begin(arguments, isRestored))
            return;
        clock.advance(100);
        meanwhile();
        clock.advance(1000);
    }
    /// Starts, confirms every dialog and gives their names; something may be chosen in the first.
    QStringList confirmDialogs(
        const QStringList &arguments,
        const std::function<void(const QDialog &)> &choose = [](const QDialog &) {})
    {
        QStringList names;
        QTimer user;
        QObject::connect(&user, &QTimer::timeout, [&] {
            auto *dialog = qobject_cast<QDialog *>(QApplication::activeModalWidget());
            if (!dialog)
                return;
            if (names.isEmpty())
                choose(*dialog);
            names.append(dialog->objectName());
            if (dialog->isVisible())
                dialog->accept();
        });
        user.start(1);
        start(arguments);
        return names;
    }
    static void saveHouse(const QString &path)
    {
        Project project;
        project.addSheet(u"House"_s);
        ASSERT_EQ(ProjectFile::save(project, path), QString());
    }
    static QString data(const QString &name) { return DataFolder() + u'/' + name; }
    bool restore()
    {
        SkinPackages skins(DataFolder());
        return RestoreSystemFiles(skins, error);
    }

    QByteArray oldHome = qgetenv("HOME");
    QByteArray oldRuntime = qgetenv("XDG_RUNTIME_DIR");
    QTemporaryDir home;
    QString error;
    std::optional<StartUp> program;
    /// What happens while the splash window is seen.
    std::function<void()> meanwhile = [] {};
};

TEST_F(NewUser, SwitchesAreNoPartOfTheProject)
{
    const QString project = home.path() + "/My house.qvr"_L1;
    write(project, "x");
    const QStringList pieces = project.split(u' ');
    struct
    {
        QStringList arguments;
        QString path;
    } cases[] = {
        {{}, {}},
        {{u"/log"_s, u"/Debug"_s, u"/MODE=2"_s, u"/viewall"_s}, {}},
        {{project}, project},
        {{home.path() + "/Haus \"Anna\""_L1}, home.path() + "/Haus \"Anna\""_L1},
        {{u"/LOG"_s, u'"' + project + u'"', u"/OTHER"_s}, project},
        {{pieces[0], pieces[1], u"/SKIN"_s}, project},
        {{u"no/such/File.qvr"_s}, QDir::currentPath() + "/no/such/File.qvr"_L1},
        {{u"/no/such/File.qvr"_s, u"/OTHER"_s}, u"/no/such/File.qvr"_s},
    };
    for (const auto &[arguments, path] : cases)
        EXPECT_EQ(readCommandLine(arguments), path) << arguments.join(u'|').toStdString();

    readCommandLine({u"/log"_s, u"/LevelLog=3"_s});
    EXPECT_TRUE(Program::LogEnabled);
    EXPECT_FALSE(Program::DebugMode);
    EXPECT_EQ(Program::GatewayLogLevel, 3);
    readCommandLine({u"/LOG=1"_s, u"/LEVELLOG=x"_s});
    EXPECT_FALSE(Program::LogEnabled);
    EXPECT_EQ(Program::GatewayLogLevel, 0);
}

TEST_F(NewUser, AnInstallationSetsItsLimits)
{
    const auto customize = [](const QStringList &lines) {
        QString text;
        for (const QString &line : lines)
            text += *CifraStringa(line, CipherKey::Project, u"E"_s) + "\r\n"_L1;
        write(data(u"custom.dat"_s), text.toLatin1());
    };
    const ObjectKind &label = *ObjectKind::named(u"LabelW");
    customize({u"[CUSTOMIZE]"_s, u"MAXFOGLI=50"_s, u"MAXLABEL4LAYER=-3"_s, u"MAXSERVER=99999"_s});
    LoadCustomization();
    EXPECT_EQ(Limits::sheets(), 50);
    EXPECT_EQ(Limits::objects(label), 0);
    EXPECT_EQ(Program::MAXSERVER, 10'000);

    Limits::reset();
    Program::MAXSERVER = 32;
    write(data(u"custom.dat"_s), "[CUSTOMIZE]\nMAXFOGLI=7\n");
    LoadCustomization();
    EXPECT_EQ(Limits::sheets(), 30) << "not enciphered";
}

TEST_F(NewUser, SettingsHaveDefaultsAndBounds)
{
    using namespace ProgramSettings;
    write(data(u"system/userlayout.tb2"_s), "{}");
    ReadProgramSettings();
    EXPECT_EQ(std::tuple(VediGriglia, GridWidth, TipoAreaPredef, W_AreaPredef, H_AreaPredef),
        std::tuple(true, 5, 6, 1500, 1500));
    EXPECT_EQ(FolderMovie, data(u"movie"_s));
    EXPECT_EQ(ReadIni(ProgramIniFile(), u"Generale"_s, u"skindefault"_s), u"DEFAULT");
    EXPECT_FALSE(QFile::exists(data(u"system/userlayout.tb2"_s))) << "it's another version's";

    write(data(u"system/userlayout.tb2"_s), "{}");
    const QString folder = u'/' + QString(150, u'x');
    for (const auto &[key, value] :
        {std::pair(u"GridWidth"_s, u"3"_s), std::pair(u"VediGriglia"_s, u"0"_s),
            std::pair(u"TipoAreaPredef"_s, u"3"_s), std::pair(u"W_AreaPredef"_s, u"-5"_s),
            std::pair(u"H_AreaPredef"_s, u"768"_s), std::pair(u"FolderMovie"_s, folder + u'\\')})
        WriteIni(ProgramIniFile(), u"Generale"_s, key, value);
    ReadProgramSettings();
    EXPECT_EQ(std::tuple(VediGriglia, GridWidth, TipoAreaPredef, W_AreaPredef, H_AreaPredef),
        std::tuple(false, 5, 6, 1500, 768));
    EXPECT_EQ(FolderMovie, folder);
    EXPECT_TRUE(QFile::exists(data(u"system/userlayout.tb2"_s)));
}

TEST_F(NewUser, ClipsComeAlongWithTheSettingsOfAnother)
{
    const QString standard = data(u"movie"_s).sliced(home.path().size());
    for (const auto &[stored, used] : {std::pair(u"/home/anna"_s + standard, data(u"movie"_s)),
             std::pair(u"/home/anna/Videos"_s, u"/home/anna/Videos"_s),
             std::pair(u"/media/share/Quorvane/Quorvane_0301/movie"_s,
                 u"/media/share/Quorvane/Quorvane_0301/movie"_s)}) {
        WriteIni(ProgramIniFile(), u"Generale"_s, u"FolderMovie"_s, stored);
        ReadProgramSettings();
        EXPECT_EQ(ProgramSettings::FolderMovie, used);
    }
}

TEST_F(NewUser, AnOutsideProgramIsFoundWhereItIsInstalled)
{
    APPConfig.SetFunctionRegistry(1, u"Maker\\Console*"_s);
    RegistryObject registry;
    constexpr int root = RegistryObject::HKeyLocalMachine;
    for (const QString &version : {u"1"_s, u"3"_s, u"2"_s}) {
        registry.OpenKey(root, "SOFTWARE\\Maker\\Console"_L1 + version);
        const int key = registry.OpenKey(root, "SOFTWARE\\VARNELI\\Console"_L1 + version);
        registry.SetValue(key, u"PATH"_s, home.path());
        registry.SetValue(key, u"EXEC"_s, "console"_L1 + version);
        write(home.path() + "/console"_L1 + version, {});
    }
    LocateFunctionProgram(1);
    EXPECT_EQ(APPConfig.GetFunctionPath(1), home.path() + "/console3"_L1);

    QFile::remove(home.path() + "/console3"_L1);
    WriteIni(ProgramIniFile(), u"Functions"_s, u"Path"_s, u"/opt/console"_s);
    LocateFunctionProgram(1);
    EXPECT_EQ(APPConfig.GetFunctionPath(1), u"/opt/console");
}

TEST_F(NewUser, MissingSystemFilesComeBack)
{
    ASSERT_TRUE(restore()) << error.toStdString();
    const QString models = DocsFolder() + "/Data/IrSplit.mdb"_L1;
    QSqlQuery brands = Database(models).run(u"SELECT DESCRI FROM ANA_BRAND"_s);
    EXPECT_TRUE(brands.next());

    // What the user has is never replaced.
    Database(models).run(u"DELETE FROM ANA_BRAND"_s);
    ASSERT_TRUE(restore());
    EXPECT_FALSE(Database(models).run(u"SELECT * FROM ANA_BRAND"_s).next());

    QFile::remove(models);
    QFile seed(data(u"system/IrSplit.bck"_s));
    ASSERT_TRUE(seed.resize(seed.size() / 2));
    EXPECT_FALSE(restore()) << "a backup cut short";
    EXPECT_FALSE(QFile::exists(models));
    write(data(u"system/DEFAULT.zip"_s), "no skin");
    EXPECT_FALSE(restore());
    EXPECT_EQ(error, GetLangString(1535));
}

TEST_F(NewUser, DamagedFilesDontKeepTheProgramFromStarting)
{
    const QString events = data(u"Logging/dat/LogQuorvane.mdb"_s);
    for (const QByteArray &damaged : {QByteArray(), QByteArray(5000, 'x')}) {
        for (const QString &file : {data(u"system/DEFAULT.zip"_s),
                 data(u"system/LogQuorvane.bck"_s), events, DocsFolder() + "/Data/IrSplit.mdb"_L1})
            write(file, damaged);
        confirmDialogs({});
        EXPECT_TRUE(program->window());
        EXPECT_TRUE(Database(events).hasTable(u"LISTA_EVENTI"_s));
        EXPECT_EQ(QFileInfo(events + ".damaged"_L1).size(), damaged.size());
        program.reset();
    }
    EXPECT_THAT(messages, IsEmpty());
}

TEST_F(NewUser, EventsAreWrittenAgainAtTheStartAfterTheirDatabaseRefusedOne)
{
    ASSERT_TRUE(restore());
    const QString path = data(u"Logging/dat/LogQuorvane.mdb"_s);
    const auto insert = [&path] {
        return EventDatabase(path, {}, EventDatabase::ModeHome).insert({});
    };
    const auto number = [&path](const QString &statement) {
        Database database(path);
        QSqlQuery query = database.run(statement);
        return query.next() ? query.value(0).toInt() : 0;
    };
    EXPECT_TRUE(insert());
    write(path + EventDatabase::Suspicion, ""); // The disk was at fault for a moment.
    EXPECT_TRUE(restore());
    EXPECT_EQ(number(u"SELECT COUNT(*) FROM LISTA_EVENTI"_s), 1) << "a sound one stays";

    const int page = number(u"SELECT rootpage FROM sqlite_master WHERE name='LISTA_EVENTI'"_s);
    QFile file(path);
    ASSERT_TRUE(file.open(QFile::ReadWrite) && file.seek((page - 1) * 4096));
    file.write(QByteArray(4096, 'x'));
    file.close();
    EXPECT_FALSE(insert());
    EXPECT_TRUE(restore());
    EXPECT_TRUE(insert());
    EXPECT_TRUE(QFile::exists(path + ".damaged"_L1));
}

TEST_F(NewUser, OnlyWhatWasUnpackedIsCleanedAway)
{
    QDir().mkpath(data(u"temp/project-1"_s));
    write(data(u"temp/project-1/PRJ1.XML"_s), "password");
    for (const QString &name : {u"house.ini"_s, u"house.ini.Before"_s}) // That is the user's own.
        write(data(u"cacheprj/"_s) + name, "");
    QFile::setPermissions(data(u"temp"_s), QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    const QFile::Permissions rights = QFile::permissions(data(u"temp"_s));
    CleanTempFolders();
    EXPECT_EQ(QFile::permissions(data(u"temp"_s)), rights) << "a full disk has no room for another";
    EXPECT_THAT(
        QDir(data(u"temp"_s)).entryList(QDir::AllEntries | QDir::NoDotAndDotDot), IsEmpty());
    EXPECT_THAT(QDir(data(u"cacheprj"_s)).entryList(QDir::Files),
        ElementsAre(u"house.ini"_s, u"house.ini.Before"_s));
}

TEST_F(NewUser, StartsWithTheProjectOfTheCommandLine)
{
    const QString path = home.path() + "/My house.qvr"_L1;
    saveHouse(path);
    start({path});
    ASSERT_TRUE(program->window());
    EXPECT_TRUE(program->window()->isVisible());
    EXPECT_TRUE(program->window()->isMaximized()) << "for a window manager that comes later";
    EXPECT_EQ(program->window()->project()->ProjectFilePath(), path);

    program.reset();

    write(path, "damaged");
    messages.clear();
    start({path});
    EXPECT_THAT(messages, ElementsAre(GetLangString(306) + u'\n' + GetLangString(423)));
    EXPECT_EQ(program->window()->project()->sheets().size(), 1) << "an empty new project";
}

TEST_F(NewUser, WaitsUntilAnotherProgramHasLeftItsData)
{
    const QString path = home.path() + "/house.qvr"_L1;
    saveHouse(path);
    QLockFile session(home.path() + "/Dravolinex31.lock"_L1);
    QFile computer(data(u"Dravolinex31.lock"_s));
    const auto leave = [&](const QDialog &wait) {
        EXPECT_EQ(wait.findChild<QLabel *>()->text(), GetLangString(2630));
        EXPECT_TRUE(QFile::exists(data(u"temp/unpacked"_s))) << "it works with that";
        session.unlock();
        computer.close();
    };
    for (const bool isHere : {true, false}) {
        if (isHere) {
            ASSERT_TRUE(session.tryLock());
        } else {
            ASSERT_TRUE(computer.open(QFile::ReadWrite));
            ASSERT_EQ(flock(computer.handle(), LOCK_EX | LOCK_NB), 0) << "the last one has ended";
        }
        write(data(u"temp/unpacked"_s), "project");
        EXPECT_THAT(confirmDialogs({path}, leave), ElementsAre(u"frmWait"_s));
        EXPECT_EQ(program->window()->project()->ProjectFilePath(), path);
        if (isHere && fork() == 0) { // It gets a program from a share that is slow to answer.
            sleep(2);
            _exit(EXIT_SUCCESS);
        }
        program.reset();
    }
}

TEST_F(NewUser, WaitsInSilenceForAProgramThatIsJustClosing)
{
    QLockFile session(home.path() + "/Dravolinex31.lock"_L1);
    ASSERT_TRUE(session.tryLock());
    meanwhile = [&session] { session.unlock(); };
    const QString path = home.path() + "/house.qvr"_L1;
    saveHouse(path);
    const auto close = [&session](const QDialog &) { session.unlock(); };
    EXPECT_THAT(confirmDialogs({path}, close), IsEmpty());
    EXPECT_EQ(program->window()->project()->ProjectFilePath(), path);
}

TEST_F(NewUser, RestoredSessionOpensItsProject)
{
    const QString path = home.path() + u"/L'été, 100 % $5.qvr"_s;
    const QString later = home.path() + "/later.qvr"_L1;
    for (const QString &each : {path, later}) {
        saveHouse(each);
        start({each});
        program.reset();
    }
    const QString argument = toSessionArgument(path);
    EXPECT_THAT(argument.toStdString(), testing::MatchesRegex("[A-Za-z0-9/._~=-]+"));
    start({argument}, true);
    EXPECT_EQ(program->window()->project()->ProjectFilePath(), path);
    program.reset();

    QFile::remove(path);
    RecentFiles::AddRecentFile(later);
    for (const QStringList &arguments : {QStringList{argument}, QStringList{}}) {
        start(arguments, true);
        EXPECT_EQ(program->window()->project()->ProjectFilePath(), later) << "the last one";
        program.reset();
    }
}

TEST_F(NewUser, GoesOnWithoutHelpOnceTheDiskHasRoom)
{
    const QString path = home.path() + "/house.qvr"_L1;
    saveHouse(path);
    const QString document = home.path() + "/house.xml"_L1;
    write(document,
        "<root><signature>DRAVOLINEX</signature><layer nome=\"House\"></layer>"
            + QByteArray(1000, ' ') + "</root>");
    start({path});

    for (const QString &each : {path, document}) {
        program.reset();
        std::optional<FullDisk> disk(1000);
        const auto makeRoom = [&](const QDialog &wait) {
            const QString text = wait.findChild<QLabel *>()->text();
            EXPECT_TRUE(text.startsWith(DataFolder())) << text.toStdString();
            QDir(TempFolder()).removeRecursively(); // By hand.
            disk.reset();
        };
        EXPECT_THAT(confirmDialogs({each}, makeRoom), ElementsAre(u"frmWait"_s));
        const Project &project = *program->window()->project();
        EXPECT_EQ(project.ProjectFilePath(), each == path ? path : QString());
        EXPECT_EQ(project.sheet(1)->Caption(), u"House");
    }
}

TEST_F(NewUser, WaitsForMoreRoomWhenTheirQuotaIsExhausted)
{
    QDir(DataFolder()).removeRecursively();
    std::optional<FullDisk> disk(1000);
    isQuotaExhausted = true;
    const auto makeRoom = [&](const QDialog &wait) {
        EXPECT_EQ(
            wait.findChild<QLabel *>()->text(), DataFolder() + u'\n' + qt_error_string(EDQUOT));
        disk.reset();
        isQuotaExhausted = false;
    };
    EXPECT_THAT(confirmDialogs({}, makeRoom),
        ElementsAre(u"frmWait"_s, u"frmFirstOpen"_s, u"frmConfigMon"_s));
    EXPECT_THAT(messages, IsEmpty());
}

TEST_F(NewUser, OpensAProjectThatComesLaterThanTheProgram)
{
    const QString server = home.path() + "/server"_L1;
    QDir().mkpath(server);
    saveHouse(server + "/house.qvr"_L1);
    const QString path = home.path() + "/share/house.qvr"_L1;
    const auto mount = [&](const QDialog &) { QFile::link(server, QFileInfo(path).path()); };
    EXPECT_THAT(confirmDialogs({path}, mount), ElementsAre(u"frmWait"_s));
    EXPECT_EQ(program->window()->project()->ProjectFilePath(), path);
}

TEST_F(NewUser, IsAskedForThePasswordAsSoonAsTheProjectIsRead)
{
    Project project;
    project.addSheet(u"House"_s);
    project.settings()->abilpwd = true;
    project.settings()->pwd = u"key"_s;
    const QString path = home.path() + "/locked.qvr"_L1;
    ASSERT_EQ(ProjectFile::save(project, path), QString());
    const auto type = [this](const QDialog &prompt) {
        EXPECT_FALSE(program->window()->isVisible()) << "that has time until the splash is over";
        for (const QWidget *window : QApplication::topLevelWidgets())
            EXPECT_FALSE(window->isVisible() && window->objectName() == u"frmSplash");
        prompt.findChild<QLineEdit *>()->setText(u"key"_s);
    };
    EXPECT_THAT(confirmDialogs({path}, type), ElementsAre(u"frmPWD"_s));
    EXPECT_TRUE(program->window()->isVisible());
    EXPECT_EQ(program->window()->project()->ProjectFilePath(), path);
}

TEST_F(NewUser, FindsNothingWrongWithTheExampleHouse)
{
    start({QStringLiteral(EXAMPLES "/house.qvr")});
    for (const ValidationIssue &issue : ValidateConfiguration(*program->window()->project()))
        ADD_FAILURE() << qPrintable(issue.SheetCaption) << ' ' << issue.ObjectIndex << ' '
                      << qPrintable(issue.ObjectType + ": "_L1 + issue.Description);
}

TEST_F(NewUser, StartsWithAProjectThatHasNoSheetsYet)
{
    Project project;
    const QString path = home.path() + "/empty.qvr"_L1;
    ASSERT_EQ(ProjectFile::save(project, path), QString());
    start({path});
    EXPECT_EQ(program->window()->project()->ProjectFilePath(), path);
}

TEST_F(NewUser, IsAskedAgainWhenARecentProjectCannotBeOpened)
{
    const QString broken = home.path() + "/broken.qvr"_L1;
    write(broken, "no archive");
    RecentFiles::AddRecentFile(broken);
    const auto chooseRecent = [](const QDialog &dialog) {
        dialog.findChild<QRadioButton *>(u"optAction1"_s)->click();
        dialog.findChild<QListWidget *>(u"lstPRJ"_s)->setCurrentRow(1);
    };
    EXPECT_THAT(confirmDialogs({}, chooseRecent),
        ElementsAre(u"frmFirstOpen"_s, u"frmFirstOpen"_s, u"frmConfigMon"_s));
    EXPECT_EQ(messages.size(), 1);
}

TEST_F(NewUser, IsAskedWhatToOpenWhenThereIsNoSuchProject)
{
    const auto cancel = [](const QDialog &wait) {
        EXPECT_EQ(
            wait.findChild<QLabel *>()->text(), GetLangString(452) + "\n/no/such/house.qvr"_L1);
        wait.findChild<QPushButton *>()->click();
    };
    EXPECT_THAT(confirmDialogs({u"/no/such/house.qvr"_s}, cancel),
        ElementsAre(u"frmWait"_s, u"frmFirstOpen"_s, u"frmConfigMon"_s));
    EXPECT_TRUE(program->window()->project()->ProjectUntitled());
}

/// The example house at work, with simulated gateways. The time is turned by hand.
class HouseAtWork : public NewUser
{
protected:
    HouseAtWork()
    {
        EXPECT_TRUE(restore()) << error.toStdString();
        readGateways();
        window.emplace(home.path());
        window->setProject(ProjectFile::open(EXAMPLES "/house.qvr").project);
        // Only such devices name the port of their gateway.
        auto *lamp = new AttLuciQBL30;
        lamp->setServerIp(u"127.0.0.2"_s);
        lamp->setProperty("Configuratore_A", 1);
        lamp->setProperty("Configuratore_PL", 1);
        window->project()->sheets().first()->add(lamp);
        gateways.back()->addDevice(u"light 11"_s);
        devices = RunDevices(*window->project());
        for (DeviceObject *device : devices.all())
            LetProp(device, u"PortIp", ports.value(device->ServerIp()));
        window->show();
        Unattended::isOn = true;
        window->commands.run(u"btRun"_s);
        clock.pass(3000);
    }

    /// Not at the ports of the description, where a trial may be going on.
    void readGateways()
    {
        QFile file(EXAMPLES "/house.txt");
        EXPECT_TRUE(file.open(QFile::ReadOnly));
        for (QString line : QString::fromUtf8(file.readAll()).split(u'\n')) {
            if (line.startsWith("gateway"_L1)) {
                gateways.push_back(std::make_unique<SimulatedGateway>(line.remove(u":20000"_s)));
                EXPECT_TRUE(gateways.back()->listen());
                ports[gateways.back()->address().toString()] =
                    QString::number(gateways.back()->port());
            } else if (DeviceKind::find(DeviceSettings(line).kind())) {
                gateways.back()->addDevice(line);
            }
        }
    }

    ConversationClock clock;
    std::vector<std::unique_ptr<SimulatedGateway>> gateways;
    QHash<QString, QString> ports;
    RunDevices devices;
    std::optional<MDIForm1> window;
};

TEST_F(HouseAtWork, IsCompleteThreeSecondsAfterItsFirstPicture)
{
    QStringList unknown;
    for (const DeviceObject *device : devices.all()) {
        const auto *picture = dynamic_cast<const PictureSource *>(device);
        const auto *face = qobject_cast<const VelkClock *>(device);
        if ((picture && picture->shownPicture().look == Look::Unknown)
            || (face && !face->GetTime().isValid()))
            unknown.append(device->TagString());
    }
    EXPECT_THAT(unknown, IsEmpty()) << unknown.join(u'\n').toStdString();
    EXPECT_GT(devices.all().size(), 40);
    EXPECT_THAT(messages, IsEmpty()) << "nothing in the house keeps it from running";
}

TEST_F(HouseAtWork, TellsTheOperatorOfABurglary)
{
    const QWidget &imgAllarm = *window->findChild<QWidget *>(u"imgAllarm"_s);
    const auto blinks = [&] {
        int seen = 0;
        for (int tick = 0; tick < 4; ++tick) {
            clock.pass(1500);
            seen += imgAllarm.isVisible();
        }
        return seen == 2;
    };
    EXPECT_FALSE(blinks());
    gateways.front()->report(u"*5*15*#3##"_s);
    EXPECT_TRUE(blinks());
    gateways.front()->report(u"*5*15*#3##"_s);
    clock.pass(1500);
    const auto announced = window->findChildren<Announcement *>();
    ASSERT_EQ(announced.size(), 1) << "once, to those who see no bell";
    const QAccessibleInterface &spoken = *QAccessible::queryAccessibleInterface(announced[0]);
    EXPECT_EQ(spoken.role(), QAccessible::Notification);
    EXPECT_TRUE(spoken.text(QAccessible::Name).contains(u"Zone 3"_s));

    if (imgAllarm.isVisible())
        clock.pass(1500);
    QTest::mouseClick(imgAllarm.parentWidget(), Qt::LeftButton, {}, imgAllarm.geometry().center());
    const auto &alarms = *window->findChild<QTreeView *>(u"grdAllarmi"_s)->model();
    ASSERT_EQ(alarms.rowCount(), 1);
    QStringList texts;
    for (int column = 0; column < alarms.columnCount(); ++column)
        texts.append(alarms.index(0, column).data().toString());
    EXPECT_THAT(texts, testing::IsSupersetOf({u"Zone 3"_s, u"3"_s, u"127.0.0.1"_s}))
        << texts.join(u'|').toStdString();

    gateways.front()->report(u"*5*9*##"_s);
    gateways.front()->report(u"*5*8*##"_s);
    clock.pass(1000);
    EXPECT_EQ(alarms.rowCount(), 0) << "arming it anew ends the alarm";
    clock.pass(1500);
    EXPECT_FALSE(blinks());
}

TEST_F(HouseAtWork, AnAlarmGoesOnUntilTheGatewayTellsThatItIsOver)
{
    for (DeviceObject *device : devices.all())
        LetProp(device, u"AllarmON"_s, GetProp(device, u"Configuratore_A"_s) == 4);
    window->commands.run(u"btAllarme"_s);
    const auto &alarms = *window->findChild<QTreeView *>(u"grdAllarmi"_s)->model();
    gateways.front()->report(u"*1*1*41##"_s); // In truth the lamp is off.
    clock.pass(1000);
    EXPECT_EQ(alarms.rowCount(), 1);
    gateways.front()->close();
    clock.setDateTime(Clock::now().addSecs(-3600));
    clock.pass(1000);
    EXPECT_EQ(alarms.rowCount(), 1) << "nobody knows while it is away";
    EXPECT_TRUE(gateways.front()->listen());
    clock.pass(10'000);
    EXPECT_EQ(alarms.rowCount(), 0);

    QTimer::singleShot(0,
        [] { QApplication::activeModalWidget()->findChild<QPushButton *>(u"cmdOK"_s)->click(); });
    window->commands.run(u"btStop"_s);
    EXPECT_FALSE(window->findChild<QTreeView *>(u"grdAllarmi"_s)) << "it closes with the run";
    window->commands.run(u"btAllarme"_s);
    const auto *past = window->findChild<QTreeView *>(u"grdAllarmi"_s);
    EXPECT_TRUE(past && past->isVisible()) << "a paused run has a past";
}

TEST_F(NewUser, EveryReasonNotToStartIsToldOnce)
{
    const QString folder = home.path();
    const auto begin = [&folder] { return StartUp(folder).begin({}); };
    EXPECT_FALSE(begin());
    write(folder + "/Infosw.xml"_L1, {});
    EXPECT_FALSE(begin());
    const QString foreign = *CifraStringa(u"<OTHER/>"_s, CipherKey::SoftwareInfo, u"E"_s);
    write(folder + "/Infosw.xml"_L1, foreign.toLatin1());
    EXPECT_FALSE(begin());
    EXPECT_THAT(messages,
        ElementsAre(u"Configuration file not found. Application quit."_s,
            u"Configuration file corrupted. Application quit."_s,
            u"Configuration file corrupted. Application quit."_s));

    messages.clear();
    QFile::remove(data(u"system/DEFAULT.zip"_s));
    QDir().mkpath(data(u"system/DEFAULT.zip"_s));
    start();
    EXPECT_FALSE(program->window());
    EXPECT_THAT(messages, ElementsAre(GetLangString(234) + u'\n' + GetLangString(1535)));

    messages.clear();
    program.reset();
    const QString parent = QFileInfo(DataFolder()).path();
    QDir(parent).removeRecursively();
    write(parent, "no folder");
    start();
    EXPECT_THAT(messages, ElementsAre(parent + ": "_L1 + qt_error_string(EACCES)));
}
} // namespace
