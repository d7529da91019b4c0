#include "common/OtherPrograms.h"

#include "../Browser.h"
#include "../MessageTest.h"
#include "../OwnHome.h"
#include "common/Language.h"

#include <QEventLoop>
#include <QFileInfo>
#include <QFileSystemWatcher>
#include <QTemporaryDir>
#include <QTimer>

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

namespace {
class ProjectProgramTest : public MessageTest
{
    OwnHome home;
};

TEST(OtherPrograms, OpensWebPagesAndNothingElse)
{
    Browser browser;
    const struct
    {
        QString address, opened;
    } cases[] = {
        {u"example.org"_s, u"http://example.org"_s},
        {u" 127.0.0.1:8080/a b"_s, u"http://127.0.0.1:8080/a b"_s},
        {u"HTTPS://example.org/?a=b&c"_s, u"https://example.org/?a=b&c"_s},
        {u"file:///etc/passwd"_s, {}},
        {u"mailto:someone"_s, {}},
        {u"javascript:alert(1)"_s, {}},
        {{}, {}},
    };
    for (const auto &[address, opened] : cases) {
        browser.opened.clear();
        OpenUrlInBrowser(address);
        EXPECT_EQ(browser.opened.join(u' '), opened) << address.toStdString();
    }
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

TEST_F(ProjectProgramTest, RunsOnceItsWholeCommandIsAccepted)
{
    const QString command = u"\"/no/program\" \"-c\n\n\n\u202Eremove\""_s;
    answer = AnswerNo;
    RunProjectProgram(command);
    answer = AnswerYes;
    RunProjectProgram(command);
    RunProjectProgram(command);
    const QString question = u"\"/no/program\" \"-c \uFFFDremove\"\n\n"_s + GetLangString(119);
    EXPECT_THAT(messages, testing::ElementsAre(question, question));
    RunProjectProgram(command + u' ');
    EXPECT_EQ(messages.size(), 3) << "another command";
}
} // namespace
