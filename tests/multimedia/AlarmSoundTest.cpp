#include "multimedia/AlarmSound.h"

#include "../StandIn.h"
#include "../WaitUntil.h"
#include "common/Environment.h"
#include "common/ProgramSettings.h"
#include "toolkit/Clock.h"

#include <QDir>
#include <QSignalSpy>

#include <gmock/gmock.h>

#include <optional>

#include <signal.h>
#include <sys/stat.h>

using namespace Qt::StringLiterals;

namespace {

class AlarmSoundTest : public testing::Test
{
protected:
    AlarmSoundTest()
    {
        QFile file(u":/sounds/alarm.wav"_s);
        EXPECT_TRUE(file.open(QFile::ReadOnly));
        standard = file.readAll();
        own = standard;
        own.back() = char(own.back() + 1);
    }
    ~AlarmSoundTest() override { ProgramSettings::WavAllarm.clear(); }

    void write(const QByteArray &content) const
    {
        QFile file(bell);
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        EXPECT_EQ(file.write(content), content.size());
    }

    ManualClock clock;
    QByteArray standard;
    QByteArray own;
    const QTemporaryDir folder;
    const QString bell = folder.filePath(u"bell.wav"_s);
};

/// Players that never end.
class HangingPlayers : public StandIn
{
public:
    HangingPlayers() : StandIn(u"paplay"_s, "echo $$ >>players\nexec sleep 60\n") { }

    /// Whether soon just these of all that were started are still there.
    bool become(const std::vector<bool> &running) const
    {
        return waitUntil([&] {
            std::vector<bool> found;
            for (const QByteArray &player : note(u"players"_s).split('\n')) {
                if (!player.isEmpty())
                    found.push_back(kill(player.toInt(), 0) == 0);
            }
            return found == running;
        });
    }
};

} // namespace

TEST_F(AlarmSoundTest, RingsAsOftenAsItIsToldAndReachesTheUsersSoundServer)
{
    const StandIn player(u"paplay"_s,
        "cat >$$\nmv $$ sound\nprintf %s \"$PULSE_SERVER\" >server\nprintf . >>rings\n");
    qputenv("PULSE_SERVER", "of the user");
    SetOwnVariable("PULSE_SERVER", "none");
    AlarmSound sound;
    for (qsizetype rings = 1; rings <= 12; ++rings) {
        sound.play();
        ASSERT_TRUE(waitUntil([&] { return player.note(u"rings"_s).size() == rings; }));
    }
    EXPECT_EQ(player.note(u"sound"_s), standard);
    EXPECT_EQ(player.note(u"server"_s), "of the user");
}

TEST_F(AlarmSoundTest, RingsAsSoonAsThereIsAPlayer)
{
    const QByteArray path = qgetenv("PATH");
    qputenv("PATH", folder.path().toLocal8Bit());
    AlarmSound sound;
    const auto openFiles = [] { return QDir(u"/proc/self/fd"_s).count(); };
    const auto before = openFiles();
    sound.play();
    QCoreApplication::processEvents();
    EXPECT_EQ(openFiles(), before) << "an alarm may ring for days";
    qputenv("PATH", path);
    const StandIn player(u"paplay"_s, "cat >sound\n");
    sound.play();
    EXPECT_TRUE(waitUntil([&] { return player.note(u"sound"_s) == standard; }));
}

TEST_F(AlarmSoundTest, EndsPlayersThatHangAndLongSoundsBeforeTheyStartAnew)
{
    const HangingPlayers players;
    AlarmSound sound;
    sound.play();
    sound.play();
    EXPECT_TRUE(players.become({true, true})) << "short ones may overlap";
    clock.advance(5000);
    EXPECT_TRUE(players.become({false, false}));

    own.replace(24, 4, QByteArray("\0\x08\0\0", 4)); // It lasts ten times as long.
    write(own);
    ProgramSettings::WavAllarm = bell;
    QSignalSpy read(sound.findChild<SoundReader *>(), &SoundReader::finished);
    sound.load();
    ASSERT_TRUE(read.wait());
    sound.play();
    EXPECT_TRUE(players.become({false, false, true}));
    sound.play();
    EXPECT_TRUE(players.become({false, false, false, true}));
    clock.advance(AlarmSound::Interval);
    EXPECT_TRUE(players.become({false, false, false, false}));
}

TEST_F(AlarmSoundTest, RingsWithTheUsersSoundOnceItsShareAnswers)
{
    const StandIn player(u"paplay"_s, "cat >$$\nmv $$ sound\n");
    // Whoever opens it waits until somebody writes.
    ASSERT_EQ(mkfifo(bell.toLocal8Bit().constData(), 0600), 0);
    ProgramSettings::WavAllarm = bell;
    AlarmSound sound;
    sound.load();
    sound.play();
    EXPECT_TRUE(waitUntil([&] { return player.note(u"sound"_s) == standard; }));
    QSignalSpy read(sound.findChild<SoundReader *>(), &SoundReader::finished);
    write(own);
    ASSERT_TRUE(read.wait());
    sound.play();
    EXPECT_TRUE(waitUntil([&] { return player.note(u"sound"_s) == own; }));
}

TEST_F(AlarmSoundTest, TakesNothingThatWouldBeSilence)
{
    SoundReader reader;
    std::optional<QByteArray> heard;
    QObject::connect(
        &reader, &SoundReader::finished, [&](const QByteArray &sound) { heard = sound; });
    const auto read = [&] {
        heard.reset();
        reader.read(bell);
        EXPECT_TRUE(waitUntil([&] { return heard.has_value(); }));
        return heard.value_or("nothing came");
    };
    EXPECT_EQ(read(), "") << "no file";
    write(standard);
    EXPECT_EQ(read(), standard);
    const QByteArray titled = QByteArray(standard).insert(12, QByteArray("LIST\3\0\0\0abc\0", 12));
    write(titled);
    EXPECT_EQ(read(), titled);
    /// As sounds of 24 and more bits are written.
    const auto precise = [this](const QByteArray &kind) {
        return QByteArray(standard)
            .replace(16, 6, QByteArray("\x28\0\0\0\xFE\xFF", 6))
            .insert(36, QByteArray("\x16\0\x18\0\3\0\0\0", 8) + kind + QByteArray(15, '\0'));
    };
    for (const QByteArray &content : {precise("\1"), precise("\3"), // Floating point numbers.
             QByteArray(standard).replace(20, 1, "\3")}) {
        write(content);
        EXPECT_EQ(read(), content);
    }

    QByteArray compressed = standard;
    compressed[20] = 0x55;
    QByteArray timeless = standard;
    timeless.replace(24, 4, QByteArray(4, '\0'));
    const QByteArray endless("RIFF\0\0\0\0WAVELIST\xF8\xFF\xFF\xFF", 20);
    for (const QByteArray &content :
        {QByteArray(), QByteArray("A letter with the wrong name"), standard.first(44),
            standard.chopped(1), compressed, precise("\x55"), timeless, endless}) {
        write(content);
        EXPECT_EQ(read(), "") << content.size();
    }
}
