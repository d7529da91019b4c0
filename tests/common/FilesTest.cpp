#include "../FullDisk.h"
#include "common/AppConfig.h"
#include "common/Folders.h"
#include "common/IniFile.h"
#include "common/Program.h"
#include "common/WindowPos.h"
#include "toolkit/Clock.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QDir>
#include <QGuiApplication>
#include <QPixmap>
#include <QScreen>
#include <QStandardPaths>
#include <QTemporaryDir>
#include <QWidget>

#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace {
bool mayChangeRights = true;
}

/// Stands in for the system's own.
extern "C" int fchmod(int file, mode_t rights) noexcept
{
    if (mayChangeRights)
        return int(syscall(SYS_fchmod, file, rights));
    errno = EPERM;
    return -1;
}

namespace {

void write(const QString &path, const QByteArray &bytes)
{
    QFile file(path);
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write(bytes);
}

QByteArray read(const QString &path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray("(none)");
}

/// The user's folders in a home of their own.
class FilesTest : public testing::Test
{
protected:
    FilesTest()
    {
        qputenv("HOME", home.path().toUtf8());
        APPConfig.WORKING_FOLDER = "Work";
        APPConfig.DOCS_FOLDER = "Docs";
        EXPECT_TRUE(SetUserDataFolder("Quorvane_0301"));
    }
    ~FilesTest() override
    {
        qputenv("HOME", before);
        APPConfig = {};
    }

    const QByteArray before = qgetenv("HOME");
    QTemporaryDir home;
};

}

TEST_F(FilesTest, CreatesTheUsersFoldersForTheUserAlone)
{
    EXPECT_EQ(DocsFolder(), home.filePath("Documents/Docs/Quorvane_0301"));
    EXPECT_TRUE(DataFolder().endsWith("/Work/Quorvane_0301"));
    EXPECT_FALSE(QFile::permissions(DataFolder()) & (QFile::ReadGroup | QFile::ReadOther));
    for (const QString folder : {"Logging/dat", "system/skin", "skin/skinw", "cacheprj", "LOGS"})
        EXPECT_TRUE(QFileInfo(DataFolder() + '/' + folder).isDir()) << folder.toStdString();
}

TEST_F(FilesTest, NeedsNoDocumentsOfTheUser)
{
    QDir(home.filePath("Documents")).removeRecursively();
    ASSERT_TRUE(QFile::link("/no/such/share", home.filePath("Documents")));
    EXPECT_TRUE(SetUserDataFolder("Quorvane_0301"));
    EXPECT_TRUE(QFileInfo(DocsFolder() + "/Data").isDir());
    EXPECT_TRUE(DocsFolder().startsWith(DataFolder()));
}

TEST_F(FilesTest, BringsFilesThatAreMissingOrOlder)
{
    const QString installed = home.filePath("installed");
    const QString user = home.filePath("user");
    const QString source = installed + "/system/skin.zip";
    const QString own = user + "/system/skin.zip";
    ASSERT_TRUE(QDir().mkpath(installed + "/system"));
    const auto setAge = [](const QString &path, int days) {
        QFile file(path);
        EXPECT_TRUE(file.open(QFile::ReadWrite));
        file.setFileTime(Clock::now().addDays(-days), QFile::FileModificationTime);
    };
    write(source, "first");
    setAge(source, 9);
    EXPECT_TRUE(BringFiles(installed, user));
    EXPECT_EQ(read(own), "first");
    write(own, "changed by the user");
    EXPECT_TRUE(BringFiles(installed, user));
    EXPECT_EQ(read(own), "changed by the user");
    EXPECT_TRUE(BringFiles(installed, user, true));
    EXPECT_EQ(read(own), "first");

    // An update that was built before the user's first start is newer all the same.
    write(source, "second");
    setAge(source, 5);
    EXPECT_TRUE(BringFiles(installed, user));
    EXPECT_EQ(read(own), "second");

    // So is one with files that were built before those of the last package.
    do {
        write(source, "third");
        setAge(source, 7);
    } while (QFileInfo(source).metadataChangeTime() <= QFileInfo(own).metadataChangeTime());
    EXPECT_TRUE(BringFiles(installed, user));
    EXPECT_EQ(read(own), "third");
}

TEST_F(FilesTest, FindsBareNamesInAnyLetterCase)
{
    const QString folder = home.filePath("skin");
    QDir().mkpath(folder + "/inner");
    write(folder + "/On.PNG", "1");
    write(folder + "/on.png", "2");
    write(home.filePath("secret"), "3");
    EXPECT_EQ(FindFile(folder, "on.png"), folder + "/on.png");
    EXPECT_EQ(FindFile(folder, "On.PNG"), folder + "/On.PNG");
    EXPECT_NE(FindFile(folder, "ON.png"), "");
    for (const QString name : {"", ".", "..", "../secret", "..\\secret", "inner", "inner/", "none"})
        EXPECT_EQ(FindFile(folder, name), "") << name.toStdString();
}

TEST_F(FilesTest, ShortensThePathAndKeepsTheFileName)
{
    EXPECT_EQ(CompactPath("/home/anna/house.qvr", 20), "/home/anna/house.qvr");
    EXPECT_EQ(CompactPath("/home/anna/plans/house.qvr", 20), "/home/a.../house.qvr");
    EXPECT_EQ(CompactPath("/home/anna/house.qvr", 5), ".../house.qvr");
    EXPECT_EQ(CompactPath("a long name without folders", 9), "a long name without folders");
}

TEST_F(FilesTest, ChangesOneKeyOfAnIniFileAndKeepsTheRest)
{
    const QString file = home.filePath("a.ini");
    write(file,
        "; note\r\n[GENERALE]\r\nPath = C:\\a,b \r\n;Path=no\r\n\r\n[Other]\r\npath=\"x \"\r\n");
    EXPECT_EQ(ReadIni(file, "Generale", "PATH"), "C:\\a,b");
    EXPECT_EQ(ReadIni(file, "other", "Path"), "x ");
    EXPECT_EQ(ReadIni(file, "Other", "none", "default"), "default");

    EXPECT_TRUE(WriteIni(file, "Generale", "path", "/é"));
    EXPECT_TRUE(WriteIni(file, "Generale", "New", " \"quoted\""));
    EXPECT_TRUE(WriteIni(file, "Third", "Key", ""));
    EXPECT_EQ(read(file),
        "; note\r\n[GENERALE]\r\npath=/é\r\n;Path=no\r\nNew=\" "
        "\"quoted\"\"\r\n\r\n[Other]\r\npath=\"x \"\r\n"
        "[Third]\r\nKey=\r\n");
    EXPECT_EQ(ReadIni(file, "Generale", "New"), " \"quoted\"");
    EXPECT_EQ(ReadIni(file, "Third", "Key", "default"), "");
}

TEST_F(FilesTest, AnIniFileIsNeverDamaged)
{
    const QString file = home.filePath("a.ini");
    write(file, "[a]\nb=\xe8\x80\n");
    EXPECT_EQ(ReadIni(file, "a", "b"), "è€");
    EXPECT_FALSE(WriteIni(file, "a", "b", "1\n[c]\nd=2"));
    EXPECT_EQ(read(file), "[a]\nb=\xe8\x80\n");
    {
        const FullDisk disk(5);
        EXPECT_TRUE(WriteIni(file, "a", "b", "è€")) << "as it is already";
        EXPECT_FALSE(WriteIni(file, "a", "b", "1"));
        EXPECT_EQ(read(file), "[a]\nb=\xe8\x80\n");
    }
    EXPECT_FALSE(WriteIni(home.path(), "a", "b", "1"));
    EXPECT_FALSE(WriteIni(home.filePath("none/a.ini"), "a", "b", "1"));
}

TEST_F(FilesTest, AReplacedFileKeepsItsRightsAndTheLinkToIt)
{
    const QString own = home.filePath("notes/house.ini");
    QDir(home.path()).mkpath("notes");
    write(own, "old");
    const auto rights = QFile::ReadOwner | QFile::WriteOwner | QFile::ReadOther;
    QFile::setPermissions(own, rights);
    ASSERT_TRUE(QFile::link(own, DataFolder() + "/house.ini"));
    const QTemporaryDir otherDisk("/dev/shm/XXXXXX");
    for (const QByteArray text : {"new", "newer"}) {
        EXPECT_TRUE(ReplaceFile(DataFolder() + "/house.ini", text));
        EXPECT_EQ(read(own), text);
        EXPECT_EQ(QFile::permissions(own) & ~(QFile::ReadUser | QFile::WriteUser), rights);
        EXPECT_TRUE(QFileInfo(DataFolder() + "/house.ini").isSymLink());
        EXPECT_EQ(QDir(home.filePath("notes")).entryList(QDir::Files), QStringList("house.ini"));
        EXPECT_TRUE(QDir(TempFolder()).isEmpty());
        // The user puts what is temporary elsewhere.
        QDir().rmdir(TempFolder());
        QFile::link(otherDisk.path(), TempFolder());
    }
}

TEST_F(FilesTest, ALinkInALinkedFolderLeadsWhereTheSystemSays)
{
    for (const char *folder : {"data/projects", "data/archive", "archive"})
        ASSERT_TRUE(QDir(home.path()).mkpath(folder));
    ASSERT_TRUE(QFile::link(home.filePath("data/projects"), home.filePath("projects")));
    ASSERT_TRUE(QFile::link("../archive/house.qvr", home.filePath("projects/house.qvr")));
    for (const QByteArray text : {"new", "newer"}) {
        EXPECT_TRUE(ReplaceFile(home.filePath("projects/house.qvr"), text));
        EXPECT_EQ(read(home.filePath("data/archive/house.qvr")), text);
    }
    EXPECT_TRUE(QDir(home.filePath("archive")).isEmpty());

    ASSERT_TRUE(QFile::link("circle", home.filePath("circle")));
    EXPECT_TRUE(ReplaceFile(home.filePath("circle"), "new"));
    EXPECT_EQ(read(home.filePath("circle")), "new");
}

TEST_F(FilesTest, AFileIsReplacedWhereNobodyMayChangeRights)
{
    const QString file = home.filePath("house.ini");
    mayChangeRights = false;
    for (const QByteArray text : {"new", "newer"}) {
        EXPECT_TRUE(ReplaceFile(file, text));
        EXPECT_EQ(read(file), text);
    }
    mayChangeRights = true;
}

TEST_F(FilesTest, WindowsComeBackOntoTheScreen)
{
    Program::ProjectFilePath = "/plans/house.v2.qvr";
    SaveWindowPos({30, 40}, "frmCamera_2");
    EXPECT_EQ(read(ProjectCacheFolder() + "/house.v2.ini"), "[frmCamera_2]\nTOP=600\nLEFT=450\n");
    const QRect window(7, 8, 200, 100);
    EXPECT_EQ(ReadWindowPos(window, "frmCamera_2"), QPoint(30, 40));

    const int height = QGuiApplication::primaryScreen()->size().height();
    WriteIni(ProjectIniFile(), "frmCamera_2", "TOP", "1e300");
    WriteIni(ProjectIniFile(), "frmCamera_2", "LEFT", "");
    EXPECT_EQ(ReadWindowPos(window, "frmCamera_2"), QPoint(7, height - 100));
    EXPECT_EQ(ReadWindowPos({7, 8, 200, height + 50}, "frmCamera_2"), QPoint(7, 0));
    Program::ProjectFilePath.clear();
}

/// The platform of the tests learns of several screens only at its start, in a process of its own.
TEST_F(FilesTest, AWindowOverAnEdgeStaysOnItsScreen)
{
    const QString screens = home.filePath("screens.json");
    write(screens, R"({"screens": [{"name": "1", "x": 0, "y": 0, "width": 800, "height": 480},
        {"name": "2", "x": 800, "y": 0, "width": 1280, "height": 1024}]})");
    const auto tryOut = [] {
        EXPECT_EQ(OntoScreen({1900, 950, 400, 300}), QRect(1680, 724, 400, 300));
        EXPECT_EQ(OverScreen({1000, -500, 400, 300}), QRect(1000, 0, 400, 300));
        EXPECT_EQ(OntoScreen({300, 500, 400, 300}), QRect(300, 180, 400, 300));
        _exit(HasFailure());
    };
    qputenv("QT_QPA_PLATFORM", "offscreen:configfile=" + screens.toUtf8());
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(tryOut(), testing::ExitedWithCode(0), "");
    qputenv("QT_QPA_PLATFORM", "offscreen");
}
