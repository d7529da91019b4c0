#include "../FullDisk.h"
#include "../MessageTest.h"
#include "../WaitUntil.h"

#include "multimedia/BuildAvi.h"
#include "multimedia/ClipMaker.h"
#include "multimedia/Playback.h"
#include "multimedia/Player.h"

#include <QAbstractButton>
#include <QApplication>
#include <QDir>
#include <QImage>
#include <QSlider>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

namespace {
constexpr Qt::GlobalColor colours[] = {Qt::red, Qt::green, Qt::blue};

/// Makes clips in a folder of its own.
class ClipTest : public MessageTest
{
protected:
    ClipTest()
    {
        QObject::connect(&builder, &BuildAvi::EsitoBuildNoBLK, &builder,
            [this](bool isMade, const QString &path, const QString &error) {
                results.append(isMade ? path : error);
            });
    }

    /// A recording whose pictures are red, green and blue in turn, one of them of another size.
    void record(int pictures, const QString &name = u"Filmato0000001"_s) const
    {
        QDir(folder.path()).mkpath(name);
        for (int i = 0; i < pictures; ++i) {
            QImage picture(i == 3 ? 99 : 64, 48, QImage::Format_RGB32);
            picture.fill(colours[i % 3]);
            const QString file = name + u"/Bitmap%1.bmp"_s.arg(i, 7, 10, QChar(u'0'));
            EXPECT_TRUE(picture.save(folder.filePath(file)));
        }
    }

    /// In place of a picture, a drawing that shows itself without end.
    void drawItself(const QString &picture) const
    {
        const QString path = folder.filePath(u"Filmato0000001/"_s + picture);
        QFile file(path);
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write("<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9' "
                   "xmlns:xlink='http://www.w3.org/1999/xlink'><image width='9' height='9' "
                   "xlink:href='"
            + path.toUtf8() + "'/></svg>");
    }

    void build(const QString &name = u"Filmato0000001"_s)
    {
        results.clear();
        builder.BuildNoBLK(folder.filePath(name), folder.filePath(u"clips"_s));
        EXPECT_TRUE(results.isEmpty());
        EXPECT_TRUE(waitUntil([this] { return !results.isEmpty(); }));
    }

    QTemporaryDir folder;
    QString clip = folder.filePath(u"clips/Filmato0000001.avi"_s);
    BuildAvi builder;
    QStringList results; ///< Paths of clips, or what went wrong.
};
} // namespace

TEST_F(ClipTest, ClipPlaysFromItsFirstToItsLastPicture)
{
    record(12);
    QFile unreadable(folder.filePath(u"Filmato0000001/Bitmap0000005.bmp"_s));
    ASSERT_TRUE(unreadable.resize(10));
    drawItself(u"Bitmap0000008.bmp"_s);
    build();
    ASSERT_EQ(results, QStringList{clip});
    EXPECT_FALSE(QFile::exists(folder.filePath(u"Filmato0000001"_s)));

    QWidget owner;
    Player::Play(folder.filePath(u"clips/none.avi"_s), {}, &owner);
    EXPECT_TRUE(owner.children().isEmpty());
    Player::Play(clip, {}, &owner);
    auto *const window = owner.findChild<QWidget *>(u"frmMain"_s);
    ASSERT_TRUE(window);
    EXPECT_EQ(window->windowTitle(), u"Filmato0000001"_s);

    auto *const slider = window->findChild<QSlider *>();
    const auto shows = [&](Qt::GlobalColor colour) {
        const QColor shown = window->grab().toImage().pixelColor(160, 120);
        return std::abs(shown.hsvHue() - QColor(colour).hsvHue()) < 9 && shown.value() > 200;
    };
    ASSERT_TRUE(waitUntil([&] { return slider->maximum() >= 11'000; }));
    auto *const start = window->findChild<QAbstractButton *>(u"cmdStart"_s);
    slider->setValue(slider->maximum());
    EXPECT_TRUE(waitUntil([&] { return shows(Qt::blue); })) << "the end is a place as any other";
    start->click();
    EXPECT_TRUE(waitUntil([&] { return shows(Qt::red); })) << "from the beginning";
    start->click(); // Pause.
    slider->setValue(7500);
    EXPECT_TRUE(waitUntil([&] { return shows(Qt::green); }));
    slider->setValue(11'000);
    EXPECT_TRUE(waitUntil([&] { return shows(Qt::blue); }));
    start->click();
    EXPECT_TRUE(waitUntil([&] { return slider->value() == 0 && shows(Qt::red); }))
        << slider->value();
    EXPECT_EQ(messages, QStringList());
}

TEST_F(ClipTest, ASliderThatIsDraggedWaitsForNoPictureOnTheWay)
{
    record(12);
    build();
    auto *const playback = new Playback(clip);
    QList<qint64> places;
    QObject::connect(playback, &Playback::positionChanged, &builder,
        [&](qint64 place, qint64) { places.append(place); });
    playback->toggle();
    ASSERT_TRUE(waitUntil([&] { return !places.isEmpty() && places.last() > 0; }));
    places.clear();
    for (int place = 100; place <= 10'000; place += 100)
        playback->seek(place);
    playback->stop();
    EXPECT_TRUE(waitUntil([&] { return !places.isEmpty() && places.last() == 0; }));
    EXPECT_LT(places.size(), 20);
    playback->close();
}

TEST_F(ClipTest, WhatCannotBecomeAClipTellsWhyAndStays)
{
    build();
    EXPECT_EQ(results, QStringList{u"Folder not found"_s});
    record(9);
    build();
    EXPECT_EQ(results, QStringList{u"too much little numbers images"_s});
    EXPECT_EQ(messages, QStringList());

    record(10);
    drawItself(u"Bitmap0000000.bmp"_s);
    answer = AnswerNo;
    build();
    EXPECT_EQ(results, QStringList{u"Can't open first file"_s});

    // Where the clip can't be written, the user may mend it and try again.
    record(10);
    messages.clear();
    QDir(folder.path()).mkpath(u"clips/Filmato0000001.avi"_s);
    build();
    EXPECT_EQ(results, QStringList{u"Can't open File (AVIFileOpen)"_s});
    EXPECT_EQ(messages,
        QStringList{u"Impossible to save video.\nCan't open File (AVIFileOpen)\nRetry ?"_s});
    EXPECT_TRUE(QFile::exists(folder.filePath(u"Filmato0000001/Bitmap0000009.bmp"_s)));
    DialogAnswers::message = [this](const QString &, int, const QString &) {
        QDir(folder.path()).rmdir(u"clips/Filmato0000001.avi"_s);
        return AnswerYes;
    };
    build();
    EXPECT_EQ(results, QStringList{clip});
}

TEST_F(ClipTest, OnAFullDiskThePicturesStay)
{
    record(10);
    answer = AnswerNo;
    {
        const FullDisk disk(2500);
        build();
    }
    EXPECT_EQ(messages.size(), 1);
    EXPECT_FALSE(QFile::exists(clip));
    EXPECT_TRUE(QFile::exists(folder.filePath(u"Filmato0000001/Bitmap0000009.bmp"_s)));
}

TEST_F(ClipTest, WhatAKilledProgramLeavesGoesWithThePictures)
{
    record(10);
    const QDir recording(folder.filePath(u"Filmato0000001"_s));
    {
        ClipMaker killed(recording.path(), clip);
        EXPECT_EQ(killed.step().error, QString());
        EXPECT_FALSE(killed.step().picture.isNull());
        const QString unfinished = recording.entryList({u"*.saving"_s}).value(0);
        ASSERT_TRUE(QFile::copy(
            recording.filePath(unfinished), recording.filePath(u"left"_s + unfinished)));
    }
    build();
    EXPECT_EQ(results, QStringList{clip});
    EXPECT_FALSE(recording.exists());
}

TEST_F(ClipTest, EndOfTheProgramFinishesTheClip)
{
    record(10);
    auto ending = std::make_unique<BuildAvi>();
    ending->BuildNoBLK(folder.filePath(u"Filmato0000001"_s), folder.filePath(u"clips"_s));
    ending.reset();
    EXPECT_GT(QFileInfo(clip).size(), 1000);
    EXPECT_FALSE(QFile::exists(folder.filePath(u"Filmato0000001"_s)));
}
