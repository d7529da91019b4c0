#include "app/run/frmHomeTheatre.h"

#include "../MessageTest.h"
#include "../OwnHome.h"
#include "../Script.h"
#include "../WaitUntil.h"
#include "common/ProgramSettings.h"
#include "toolkit/MyButton.h"

#include <QTest>

using namespace Qt::StringLiterals;

namespace {

class HomeTheatreTest : public MessageTest
{
protected:
    HomeTheatreTest()
    {
        ProgramSettings::HOMETHEATRE = true;
        window.setGeometry(100, 100, 600, 400);
        button.begin();
    }
    ~HomeTheatreTest() override
    {
        ProgramSettings::HOMETHEATRE = false;
        ProgramSettings::HOMETHEATRERUN.clear();
        ProgramSettings::HOMETHEATRERUNPARAM.clear();
    }

    /// A program that notes what it is told and runs for a while.
    void writeProgram() const
    {
        ProgramSettings::HOMETHEATRERUN =
            writeScript(folder, "printf '%s|' \"$@\" >> \"$0.log\"\n" + GoesOn);
        ProgramSettings::HOMETHEATRERUNPARAM = u"--film \"Blue $(sea)\""_s;
    }
    QByteArray told() const
    {
        QFile log(folder.filePath(u"script.log"_s));
        return log.open(QFile::ReadOnly) ? log.readAll() : QByteArray();
    }

    ManualClock clock;
    OwnHome home;
    QTemporaryDir folder;
    QWidget window;
    frmHomeTheatre button{window};
    MyButton *picture = button.findChild<MyButton *>();
};

} // namespace

TEST_F(HomeTheatreTest, AClickStartsTheProgramOnce)
{
    EXPECT_EQ(button.geometry().bottomRight(), window.geometry().bottomRight());
    QTest::mouseClick(picture, Qt::LeftButton);
    EXPECT_EQ(messages, QStringList{u"Unable to activate the Home Theater function"_s});

    writeProgram();
    QTest::mouseClick(picture, Qt::LeftButton);
    EXPECT_TRUE(waitUntil([this] { return !told().isEmpty(); }));
    QTest::mouseClick(picture, Qt::LeftButton);
    QTest::qWait(100);
    EXPECT_EQ(told(), "--film|Blue $(sea)|");
    EXPECT_EQ(messages.size(), 1);
}

TEST_F(HomeTheatreTest, ImpatientClicksStartOneFilm)
{
    // One runs in an environment of its own, as under another user; one leaves it to others.
    for (const char *way : {"exec env -i sleep 20", "sleep 20 &"}) {
        const QTemporaryDir place;
        // It outlasts the clicks, and holds no output for which somebody would wait.
        const QString script = writeScript(
            place, "exec >/dev/null 2>&1\necho >> \"$0.log\"\n" + QByteArray(way) + '\n');
        ProgramSettings::HOMETHEATRERUN = script;
        for (int i = 0; i < 3; ++i) {
            QTest::mouseClick(picture, Qt::LeftButton);
            QTest::qWait(100);
        }
        const QFile log(script + ".log"_L1);
        EXPECT_TRUE(waitUntil([&] { return log.size() > 0; })) << way;
        EXPECT_EQ(log.size(), 1) << way;
    }
}

TEST_F(HomeTheatreTest, HeldItMovesAndStartsNothing)
{
    writeProgram();
    const QPoint before = button.pos();
    QTest::mousePress(picture, Qt::LeftButton, {}, {40, 40});
    emit picture->moved(Qt::LeftButton, {}, {90, 10}); // Away, and back again.
    clock.advance(700);
    emit picture->moved(Qt::LeftButton, {}, {30, 10});
    clock.advance(500);
    emit picture->moved(Qt::LeftButton, {}, {10, 10}); // Pulled before it gives way.
    clock.advance(200);
    emit picture->moved(Qt::LeftButton, {}, {-50, -20});
    QTest::mouseRelease(picture, Qt::LeftButton, {}, {10, 10});
    EXPECT_EQ(button.pos(), before - QPoint(60, 30));
    button.hide();
    frmHomeTheatre next(window);
    next.begin();
    EXPECT_EQ(next.pos(), before - QPoint(60, 30)) << "it stays there for the next run";
    QTest::qWait(50);
    EXPECT_EQ(told(), "");
}
