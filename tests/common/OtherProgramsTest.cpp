#include "common/OtherPrograms.h"

#include "../Browser.h"
#include "../MessageTest.h"
#include "../OwnHome.h"
#include "../Script.h"
#include "../WaitUntil.h"
#include "common/Environment.h"
#include "common/Language.h"
#include "common/RunningProgram.h"
#include "toolkit/Clock.h"

#include <QEventLoop>
#include <QFileInfo>
#include <QFileSystemWatcher>
#include <QProcess>
#include <QStandardPaths>
#include <QTemporaryDir>
#include <QTimer>

#include <gmock/gmock.h>

#include <csignal>
#include <fcntl.h>
#include <unistd.h>

using namespace Qt::StringLiterals;

namespace {
class ProjectProgramTest : public MessageTest
{
    OwnHome home;
};

TEST_F(ProjectProgramTest, OpensWebPagesAndSaysWhatIsNone)
{
    Browser browser;
    OpenUrlInBrowser({});
    EXPECT_THAT(messages, testing::IsEmpty());
    for (const QString &address : {u"file:///etc/passwd"_s, u"mailto:someone"_s,
             u"javascript:alert(1)"_s, u"192.168.1.5:8O80"_s, u"htp://example.org"_s}) {
        OpenUrlInBrowser(address);
        EXPECT_EQ(messages.takeLast(), GetLangString(PageNotOpen) + u'\n' + address);
    }
    OpenUrlInBrowser(u"http://admin:secret@camera:8O80"_s);
    EXPECT_EQ(messages.takeLast(), GetLangString(PageNotOpen) + "\ncamera:8O80"_L1);
    QStringList opened;
    for (const auto &[address, page] : {
             std::pair(u"example.org"_s, u"http://example.org"_s),
             std::pair(u" 127.0.0.1:8080/a b"_s, u"http://127.0.0.1:8080/a%20b"_s),
             std::pair(u"HTTPS://example.org/?a=b&c"_s, u"https://example.org/?a=b&c"_s),
             std::pair(u"127.000.001.035/010.0.0.1"_s, u"http://127.0.1.35/010.0.0.1"_s),
             std::pair(u"http://a:b@127.0.0.08:80/"_s, u"http://a:b@127.0.0.8:80/"_s),
         }) {
        OpenUrlInBrowser(address);
        opened.append(page);
        EXPECT_EQ(browser.opened(int(opened.size())), opened);
    }
    EXPECT_THAT(messages, testing::IsEmpty());
}

TEST(OtherPrograms, GetTheEnvironmentInWhichThisOneWasStarted)
{
    const StandIn program(u"listener"_s, "printf '%s %s' \"$HEARD\" \"${UNHEARD-none}\" >told\n");
    qputenv("HEARD", "well");
    qunsetenv("UNHEARD");
    for (const char *value : {"badly", "worse"}) {
        SetOwnVariable("HEARD", value);
        SetOwnVariable("UNHEARD", value);
        EXPECT_EQ(qgetenv("HEARD"), value);
    }
    ASSERT_NE(StartCommand(u"listener"_s, {}).process, 0);
    EXPECT_TRUE(waitUntil([&] { return program.note(u"told"_s) == "well none"; }));
}

TEST(OtherPrograms, StartsAProgramWithItsArgumentAsOneAndWithoutAShell)
{
    const QTemporaryDir folder;
    const QString file = folder.path() + u"/a b; touch c"_s;
    QFileSystemWatcher watcher({folder.path()});
    QEventLoop loop;
    QObject::connect(&watcher, &QFileSystemWatcher::directoryChanged, &loop, &QEventLoop::quit);
    QTimer::singleShot(10'000, &loop, &QEventLoop::quit);
    ASSERT_TRUE(RunProgram(u"\"/usr/bin/touch\" \"%1\""_s.arg(file)));
    loop.exec();
    EXPECT_TRUE(QFileInfo::exists(file));

    EXPECT_FALSE(RunProgram(folder.path() + u"/missing"_s));
    EXPECT_FALSE(RunProgram({}));
}

TEST(OtherPrograms, KnowsAProgramByWhatItsScriptHasStarted)
{
    const QTemporaryDir folder;
    const QString script = writeScript(folder, "sleep 20 & echo $! > \"$0.log\"\n");
    const QString command = u"\"%1\" \"film\""_s.arg(script);

    // What was opened later from a program that is closed now.
    QProcessEnvironment environment;
    environment.insert(u"QUORVANE_STARTED"_s, CommandKey(command) + "@0"_L1);
    QProcess later;
    later.setProcessEnvironment(environment);
    later.start(u"/bin/sleep"_s, {u"20"_s});
    ASSERT_TRUE(later.waitForStarted());
    EXPECT_FALSE(IsProgramRunning(command));

    const StartedProgram started = StartCommand(command, {});
    QFile log(script + ".log"_L1);
    ASSERT_TRUE(waitUntil([&] { return log.size() > 0 && !IsProgramRunning(started); }));
    EXPECT_TRUE(IsProgramStarting(started));
    EXPECT_TRUE(IsProgramRunning(command));
    EXPECT_FALSE(IsProgramRunning(script)) << "another film";
    ASSERT_TRUE(log.open(QFile::ReadOnly));
    kill(log.readAll().toInt(), SIGKILL);
    EXPECT_TRUE(waitUntil([&] { return !IsProgramRunning(command); }));
    later.kill();
    later.waitForFinished();
}

TEST(OtherPrograms, StartsOnceForAnImpatientUser)
{
    ManualClock clock;
    const QTemporaryDir folder;
    const QString script = writeScript(folder, "echo $1 >> \"$0.log\"\n" + GoesOn);
    const auto starts = [&] {
        QFile log(script + ".log"_L1);
        return log.open(QFile::ReadOnly) ? log.readAll() : QByteArray();
    };
    EXPECT_TRUE(RunProgram(script, u"a"_s));
    EXPECT_TRUE(RunProgram(script, u"b"_s));
    EXPECT_TRUE(waitUntil([&] { return starts() == "a\n"; }));
    clock.advance(10'000);
    EXPECT_TRUE(RunProgram(script, u"c"_s)) << "it may hide, and show itself when it's told again";
    EXPECT_TRUE(waitUntil([&] { return starts() == "a\nc\n"; }));
}

TEST(OtherPrograms, StartsOnceFromADiskThatHasToWakeUp)
{
    const QTemporaryDir folder;
    const QString script = writeScript(folder, "echo >> \"$0.log\"\n");
    const QFile log(script + ".log"_L1);
    // Whoever opens the file waits until this one gives it free.
    signal(SIGIO, SIG_IGN);
    const int disk = open(qPrintable(script), O_RDONLY);
    ASSERT_EQ(fcntl(disk, F_SETLEASE, F_WRLCK), 0);
    EXPECT_TRUE(RunProgram(script));
    EXPECT_TRUE(RunProgram(script));
    EXPECT_EQ(log.size(), 0);
    fcntl(disk, F_SETLEASE, F_UNLCK);
    EXPECT_TRUE(waitUntil([&] { return log.size() > 0; }));
    EXPECT_EQ(log.size(), 1);
    close(disk);
}

TEST(OtherPrograms, TakesNoOtherScriptOfTheSameInterpreterForAStart)
{
    ManualClock clock;
    const QTemporaryDir folder;
    const QString script = writeScript(folder, "echo 1 >> \"$0.log\"\n");
    QProcess other;
    other.start(u"/bin/sh"_s, {u"-c"_s, u"sleep 20; true"_s});
    ASSERT_TRUE(other.waitForStarted());
    const QString command = u"\"/bin/sh\" \"%1\""_s.arg(script);
    QFile log(script + ".log"_L1);
    for (const int size : {2, 4}) {
        EXPECT_TRUE(RunProgram(command));
        EXPECT_TRUE(waitUntil([&] { return log.size() == size; }));
    }
    other.kill();
    other.waitForFinished();
}

TEST_F(ProjectProgramTest, RunsOnceItsWholeCommandIsAccepted)
{
    const QString command = u"\"/no/program\" \"-c\n\n\n\u202Eremove\""_s;
    answer = AnswerNo;
    RunProjectProgram(command);
    answer = AnswerYes;
    RunProjectProgram(command);
    RunProjectProgram(command);
    const QString question = GetLangString(Continue) + u"\n\n\"/no/program\" \"-c \uFFFDremove\""_s;
    EXPECT_THAT(messages, testing::ElementsAre(question, question));
    RunProjectProgram(command + u' ');
    EXPECT_EQ(messages.size(), 3) << "another command";
}

/// Unlike an absolute one, a relative command leads to another program in each folder.
TEST_F(ProjectProgramTest, ARelativeCommandIsAcceptedForItsFolderAlone)
{
    const QString before = QDir::currentPath();
    const QTemporaryDir folders[2];
    for (const QTemporaryDir &folder : folders) {
        messages.clear();
        ASSERT_TRUE(QDir::setCurrent(folder.path()));
        RunProjectProgram(u"\"bin/player\" \"film\""_s);
        RunProjectProgram(u"\"bin/player\" \"film\""_s);
        RunProjectProgram(u"bin/player"_s);
        ASSERT_EQ(messages.size(), 2);
        const QString line = messages.first().remove(QChar(0x200B)).section(u'\n', -1);
        EXPECT_EQ(line, u"\"%1/bin/player\" \"film\""_s.arg(QDir::currentPath()));
    }
    QDir::setCurrent(before);
    // A bare name is looked for where programs are.
    messages.clear();
    AcceptProgram(u"true"_s);
    RunProjectProgram(u"true"_s);
    RunProjectProgram(QStandardPaths::findExecutable(u"true"_s));
    RunProjectProgram(u"no-such-program"_s);
    EXPECT_THAT(messages, testing::IsEmpty());
}
} // namespace
