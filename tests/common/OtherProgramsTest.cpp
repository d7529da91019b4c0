#include "common/OtherPrograms.h"

#include "../Browser.h"

#include <QEventLoop>
#include <QFileInfo>
#include <QFileSystemWatcher>
#include <QTemporaryDir>
#include <QTimer>

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

namespace {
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
} // namespace
