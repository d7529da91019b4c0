#include "multimedia/AlarmSound.h"

#include <QFile>
#include <QTemporaryDir>

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(AlarmSoundTest, RefusesWhatWouldBeSilence)
{
    QFile standard(u":/sounds/alarm.wav"_s);
    ASSERT_TRUE(standard.open(QFile::ReadOnly));
    const QByteArray whole = standard.readAll();
    const QTemporaryDir folder;
    const QString path = folder.filePath(u"bell.wav"_s);
    const auto canPlay = [&path](const QByteArray &content) {
        QFile file(path);
        return file.open(QFile::WriteOnly) && file.write(content) == content.size() && file.flush()
            && AlarmSound::canPlay(path);
    };
    EXPECT_FALSE(AlarmSound::canPlay(path));
    EXPECT_TRUE(canPlay(whole));
    EXPECT_FALSE(canPlay({}));
    EXPECT_FALSE(canPlay("A letter with the wrong name"));
    EXPECT_FALSE(canPlay(whole.first(44))) << "a head without a sound";
    QByteArray compressed = whole;
    compressed[20] = 0x55;
    EXPECT_FALSE(canPlay(compressed));
    EXPECT_FALSE(canPlay(whole.chopped(1)));
}
