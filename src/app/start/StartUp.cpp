#include "app/start/StartUp.h"

#include "app/DoubleClickFilter.h"
#include "app/MDIForm1.h"
#include "app/project/ProjectCommands.h"
#include "app/project/RecentFiles.h"
#include "app/project/frmPWD.h"
#include "app/project/frmWait.h"
#include "app/start/CommandLine.h"
#include "app/start/Customization.h"
#include "app/start/OutsidePrograms.h"
#include "app/start/SystemFiles.h"
#include "app/start/frmFirstOpen.h"
#include "app/start/frmSplash.h"
#include "common/AppConfig.h"
#include "common/Cipher.h"
#include "common/Dialogs.h"
#include "common/FileDialogs.h"
#include "common/Folders.h"
#include "common/IniFile.h"
#include "common/Language.h"
#include "common/Program.h"
#include "common/ProgramSettings.h"
#include "common/ProgramStyle.h"
#include "common/RunningProgram.h"
#include "common/WindowKeeper.h"
#include "skin/SkinPackages.h"
#include "toolkit/DoubleTapFilter.h"
#include "toolkit/EnterFilter.h"
#include "toolkit/GivenUpWordFilter.h"
#include "toolkit/HeldKeyFilter.h"
#include "toolkit/RefusedLetterFilter.h"
#include "toolkit/TouchFilter.h"
#include "toolkit/WheelFilter.h"

#include <QApplication>
#include <QFile>
#include <QLibraryInfo>
#include <QLoggingCategory>
#include <QScreen>
#include <QStandardPaths>

#include <sys/file.h>

using namespace Qt::StringLiterals;

namespace {
constexpr int FilesMissing = 234; // Texts for the user.
constexpr int NoProjectFile = 452;
constexpr int OpenElsewhere = 2630;

Q_LOGGING_CATEGORY(startTime, "quorvane.start", QtWarningMsg)

constexpr int splashTime = 1000;        ///< Milliseconds that the splash window is seen at least.
constexpr int betweenAttempts = 10'000; ///< Milliseconds.

/// The program's name for itself and its folders come from the file beside it. Gives what the user
/// is told after a failure; the texts of his language aren't there yet.
QString readSoftwareInfo(const QString &programFolder)
{
    QFile file(programFolder + "/Infosw.xml"_L1);
    if (!file.exists())
        return u"Configuration file not found. Application quit."_s;
    file.open(QFile::ReadOnly);
    const QString text = QString::fromLatin1(file.readAll());
    if (!ReadSoftwareInfo(VnCrypt(text, CipherKey::SoftwareInfo)))
        return u"Configuration file corrupted. Application quit."_s;
    return {};
}

/// Tells what keeps the program from going on, and waits a while. Nobody may be there to change it,
/// so the program tries again by itself; false when the user ends that.
bool awaitChange(const QString &obstacle)
{
    frmWait wait(obstacle);
    wait.allowCancel();
    wait.startCountdown({}, betweenAttempts);
    return wait.exec() == QDialog::Accepted;
}

/// What keeps a project from being read, if that may be over soon.
QString obstacleOf(const ProjectFile::Unpacked &file)
{
    // After a power cut the share that has it may come later than this program.
    if (!file.isThere)
        return GetLangString(NoProjectFile) + u'\n' + file.path;
    return file.lacksRoom() ? DataFolder() + u'\n' + file.result.reason : QString();
}

/// "Quorvane_0301"
QString versionFolder()
{
    return u"%1_%2%3"_s.arg(APPConfig.AppName)
        .arg(APPConfig.V_MAJOR, 2, u'0')
        .arg(APPConfig.V_MINOR, 2, u'0');
}
} // namespace

StartUp::StartUp(const QString &programFolder)
    : m_programFolder(programFolder),
      m_instance(QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation)
          + "/Dravolinex31.lock"_L1)
{
    m_instance.setStaleLockTime(0);
    m_stepTime.start();
}

StartUp::~StartUp()
{
    m_window.reset();
    // Closing the file would leave the lock to a program that was started from here and still waits
    // for its network share.
    flock(m_data.handle(), LOCK_UN);
}

bool StartUp::begin(const QStringList &arguments, bool isRestored)
{
    if (!holdInstance() && showRunning())
        return false;
    QApplication::setStyle(new ProgramStyle);
    new WindowKeeper(this);
    qApp->installEventFilter(new WheelFilter(this));
    qApp->installEventFilter(new RefusedLetterFilter(this));
    qApp->installEventFilter(new GivenUpWordFilter(this));
    qApp->installEventFilter(new EnterFilter(this));
    qApp->installEventFilter(new TouchFilter(this));
    qApp->installEventFilter(new DoubleTapFilter(this));
    qApp->installEventFilter(new DoubleClickFilter(this));
    auto *const heldKeys = new HeldKeyFilter(this);
    qApp->installEventFilter(heldKeys);
    qApp->installNativeEventFilter(heldKeys);
    if (const QString error = readSoftwareInfo(m_programFolder); !error.isEmpty()) {
        MsgBoxX(error, MsgError, u"Error"_s);
        return false;
    }
    SetUserDataFolder(versionFolder());
    KeepDialogSettings();
    took("folders");

    CmdLineProject = readCommandLine(arguments);
    if (isRestored) {
        CmdLineProject = fromSessionArgument(CmdLineProject);
        if (!IsFile(CmdLineProject)) // Gone since, or not named by an earlier version.
            CmdLineProject = RecentFiles::LoadRecentFiles().value(0);
    }
    Program::AppVersionText = u"Quorvane (%1)"_s.arg(QLatin1StringView(QUORVANE_VERSION));
    QString error;
    const QString language = ReadIni(ProgramIniFile(), u"Generale"_s, u"RESCLASS"_s);
    if (!LoadLangLibrary(u"Dravolinex_0301"_s, language, &error)) {
        MsgBoxX(error + "\nApplication abnormal terminate"_L1, MsgError, u"Application STOP"_s);
        return false;
    }
    if (m_qtTexts.load("qtbase_"_L1 + LanguageLocale().name(),
            QLibraryInfo::path(QLibraryInfo::TranslationsPath))) {
        // Otherwise Arabic would turn the windows round.
        QApplication::setLayoutDirection(Qt::LeftToRight);
        QApplication::installTranslator(&m_qtTexts);
    }
    LoadCustomization();
    took("texts and limits");

    // Only the main window's end is the program's.
    QApplication::setQuitOnLastWindowClosed(false);
    m_splash = std::make_unique<frmSplash>(frmSplash::Start);
    m_splash->show();
    m_splashEnd = Clock::monotonic() + splashTime;
    took("splash window");
    Timer::singleShot(50, this, [this] { prepare(); });
    return true;
}

bool StartUp::holdInstance()
{
    return m_instance.isLocked() || m_instance.tryLock()
        || m_instance.error() != QLockFile::LockFailedError;
}

bool StartUp::showRunning()
{
    qint64 process = 0;
    QString host;
    QString name;
    if (m_instance.isLocked() || !m_instance.getLockInfo(&process, &host, &name)
        || !ShowRunningProgram(process))
        return false;
    m_exitCode = EXIT_SUCCESS;
    return true;
}

bool StartUp::holdData()
{
    m_data.setFileName(DataFolder() + "/Dravolinex31.lock"_L1);
    // Where files can't be locked, nobody can tell.
    if (!m_data.open(QFile::ReadWrite) || flock(m_data.handle(), LOCK_EX | LOCK_NB) == 0
        || errno != EWOULDBLOCK)
        return true;
    m_data.close();
    return false;
}

void StartUp::prepare()
{
    while (!holdInstance() || !holdData()) {
        const bool isShown = showRunning();
        if (!isShown && Clock::monotonic() < m_splashEnd) { // The other one may just begin or end.
            Timer::singleShot(50, this, [this] { prepare(); });
            return;
        }
        if (isShown || !awaitChange(GetLangString(OpenElsewhere))) {
            emit failed();
            return;
        }
    }
    took("painting it");
    for (QString reason; !(reason = restoreFiles()).isEmpty();) {
        const QString lack = LackOfRoom();
        if (lack.isEmpty())
            tell(reason);
        if (lack.isEmpty() || !awaitChange(DataFolder() + u'\n' + lack)) {
            emit failed();
            return;
        }
        SetUserDataFolder(versionFolder()); // There may be room for its folders now.
    }
    m_window = std::make_unique<MDIForm1>(DataFolder() + "/system"_L1);
    took("main window");
    readProject();
    took("reading the project");
    // A question has already ended the splash window.
    const qint64 rest = m_splash->isVisible() ? m_splashEnd - Clock::monotonic() : 0;
    // What the desktop has announced since the last events comes first.
    Timer::singleShot(std::max<int>(rest, 50), this, [this] { openFirstProject(); });
}

void StartUp::readProject()
{
    if (CmdLineProject.isEmpty())
        return;
    auto file = ProjectCommands::unpack(CmdLineProject);
    for (QString obstacle; file && !(obstacle = obstacleOf(*file)).isEmpty();) {
        if (!awaitChange(obstacle))
            break;
        file = ProjectCommands::unpack(CmdLineProject);
    }
    if (file && file->isThere)
        m_read = ProjectFile::open(std::move(file), {frmPWD::ask, {}});
}

QString StartUp::restoreFiles()
{
    CleanTempFolders(); // First, since what a killed program left may fill the disk.
    SkinPackages skins(DataFolder());
    QString error;
    bool isRestored = RestoreSystemFiles(skins, error);
    if (!isRestored) {
        RenewInstalledFiles();
        isRestored = RestoreSystemFiles(skins, error);
    }
    if (!isRestored) {
        const QString folder = UnwritableFolder();
        return !folder.isEmpty() ? folder
            : error.isEmpty()    ? GetLangString(FilesMissing)
                                 : GetLangString(FilesMissing) + u'\n' + error;
    }
    took("system files");

    ReadProgramSettings();
    for (const int entry : {0, 1})
        LocateFunctionProgram(entry);
    bool usedDefault = false;
    skins.ActivateSkin(ProgramSettings::skindefault, usedDefault);
    took("settings and skin");
    return {};
}

void StartUp::openFirstProject()
{
    took("rest of the splash time");
    emit prepared();
    // Without a window manager nothing maximises it.
    m_window->setGeometry(m_window->screen()->availableGeometry());
    m_window->setWindowState(Qt::WindowMaximized); // A window manager that comes later looks at it.
    const bool isThere = m_read.project || !m_read.error.isEmpty();
    if (!isThere)
        askForProject();
    else if (!m_window->projects().show(std::move(m_read), CmdLineProject))
        m_window->projects().NewProject();
    showWindow();
    took("showing the project");
    emit ready();
}

void StartUp::askForProject()
{
    showWindow();
    frmFirstOpen dialog(m_window.get());
    dialog.exec();
    if (dialog.path().isEmpty())
        m_window->commands.run(u"btNew"_s);
    else if (m_window->projects().ACT_TOOL_BtApri(dialog.path()))
        return;
    else if (dialog.isRecent())
        askForProject(); // Another one of the list may open.
    else
        m_window->projects().NewProject();
}

void StartUp::showWindow()
{
    m_splash.reset();
    m_window->show();
    QApplication::setQuitOnLastWindowClosed(true);
}

void StartUp::took(const char *step)
{
    qCInfo(startTime, "%4lld ms  %s", m_stepTime.restart(), step);
}
