#include "ConsoleAtWork.h"

#include "../WaitUntil.h"
#include "common/FileDialogs.h"
#include "common/Language.h"
#include "common/ProgramSettings.h"
#include "consoles/camera/ClipFolder.h"
#include "consoles/camera/RecordingFolder.h"
#include "consoles/camera/Steering.h"
#include "multimedia/Camera.h"
#include "objects/household/CameraLNK.h"
#include "toolkit/SkinnedImage.h"

#include <QTest>
#include <QtEndian>

#include <fcntl.h>
#include <sys/stat.h>

using testing::Contains;
using testing::ElementsAre;

namespace {
/// The console of two cameras behind a simulated gateway.
class CameraConsoleTest : public ConsoleAtWork
{
protected:
    CameraConsoleTest()
    {
        ProgramSettings::FolderMovie = folder.filePath(u"movie"_s);
        for (const int number : {1, 2}) {
            EXPECT_EQ(gateway.addDevice(u"camera %1 password=1234"_s.arg(number)), QString());
            cameras.append(&add<CameraLNK>());
            cameras.last()->setADDTelecamera(number);
            cameras.last()->CameraPwd = u"1234"_s;
        }
        begin();
    }
    ~CameraConsoleTest() override { ProgramSettings::FolderMovie.clear(); }

    ConsoleWindow &open(int camera)
    {
        consoles.open(cameras[camera]);
        ConsoleWindow &console = *consoles.all().value(0);
        QObject::connect(console.findChild<Camera *>(), &Camera::NewImage, &console,
            [this](const QImage &picture) { pictures += !picture.isNull(); });
        clock.pass(200); // The first request finds no camera that is on.
        pass(2);
        return console;
    }
    /// Lets so many pictures come.
    void pass(int count)
    {
        const int last = pictures + count;
        EXPECT_TRUE(waitUntil([&] {
            clock.pass(20);
            return pictures >= last;
        }));
    }
    void click(int code, const QString &face = u"frmCamera"_s)
    {
        auto *const found = consoles.all().first()->face().objectName() == face
            ? &consoles.all().first()->face()
            : consoles.all().first()->findChild<ConsoleFace *>(face);
        ASSERT_TRUE(found && found->control<MyButton>(code)) << code;
        if (found->control<MyButton>(code)->isEnabled())
            emit found->control<MyButton>(code)->clicked();
        clock.pass(200);
    }
    /// Lets the work with the folder of the clips go on until it is so.
    bool isSoon(const std::function<bool()> &isSo)
    {
        return waitUntil([&] {
            clock.pass(10);
            return isSo();
        });
    }
    bool hasClips(const QStringList &names)
    {
        return isSoon([&] { return consoles.clips().clips() == names; });
    }
    /// Until the folder doesn't answer: whoever writes into a pipe waits for a reader.
    void recordUntilItHangs()
    {
        click(10);
        ASSERT_TRUE(isSoon([&] { return QDir(recording).exists(); }));
        ASSERT_EQ(mkfifo(QFile::encodeName(late).constData(), 0600), 0);
        auto *const camera = consoles.all().first()->findChild<Camera *>();
        for (int i = 0; i < 160; ++i) {
            const QSize size = i < 60 ? QSize(8, 8) : QSize(1920, 1080);
            emit camera->NewImage(QImage(size, QImage::Format_RGB32), {});
        }
    }
    void goOn() const
    {
        QFile pipe(late);
        ASSERT_TRUE(pipe.open(QFile::ReadOnly));
        EXPECT_GT(pipe.readAll().size(), 0);
        pipe.remove();
    }
    QImage screen() const
    {
        return consoles.all().first()->findChild<SkinnedImage *>()->grab().toImage();
    }

    const QString recording = folder.filePath(u"movie/Filmato0000001"_s);
    const QString late = recording + "/Bitmap0000030.bmp"_L1;
    QList<CameraLNK *> cameras;
    int pictures = 0;
};
} // namespace

TEST(SteeringTest, ZonesChooseAPartAndThenMoveIt)
{
    const QSize picture(400, 400);
    const struct
    {
        QPoint place;
        int whole;
        std::array<int, 2> moving;
    } cases[] = {{{0, 0}, 311, {141, 131}}, {{100, 50}, 311, {141, 131}}, {{101, 50}, 321, {141}},
        {{399, 100}, 341, {141, 130}}, {{250, 150}, 332, {121}}, {{399, 399}, 344, {140, 130}},
        {{10, 200}, 312, {131}}};
    Steering steering;
    for (const auto &c : cases) {
        for (const QString &what : {u"121"_s, u"150"_s}) {
            steering.follow(what);
            EXPECT_THAT(steering.zoneAt(c.place, picture).codes, ElementsAre(c.whole, 0));
        }
        steering.follow(u"344"_s);
        EXPECT_EQ(steering.zoneAt(c.place, picture).codes, c.moving);
    }
}

TEST_F(CameraConsoleTest, ShowsTheChosenCameraAndSteersIt)
{
    ConsoleWindow &console = open(0);
    EXPECT_THAT(heard, ElementsAre(u"*6*0*4001##"_s, u"*7*121##"_s));
    const QImage first = screen();
    EXPECT_NE(first.pixelColor(240, 200), QColor(Qt::black));

    // The first click enlarges a part of the picture; what the gateway reports makes it move.
    heard.clear();
    auto *const image = console.findChild<SkinnedImage *>();
    for (const QPoint &place : {QPoint(250, 150), QPoint(5, 5)}) {
        QTest::mouseClick(image, Qt::LeftButton, {}, place);
        clock.pass(300);
    }
    QTest::mouseClick(image, Qt::RightButton, {}, QPoint(5, 5));
    click(24, u"frmComandiVideo"_s);
    EXPECT_THAT(heard, ElementsAre(u"*7*332##"_s, u"*7*141##"_s, u"*7*131##"_s, u"*7*150##"_s));
    pass(2);
    EXPECT_NE(screen(), first);

    heard.clear();
    clickCell(*console.findChild<ConsoleFace *>(u"frmListTLC"_s), 402, 1);
    clock.pass(300);
    EXPECT_THAT(heard, ElementsAre(u"*6*0*4002##"_s, u"*7*121##"_s));

    const auto &list =
        *console.findChild<ConsoleFace *>(u"frmListTLC"_s)->control<SkinnedGrid>(402);
    EXPECT_EQ(list.currentRow(), 1);
    gateway.report(u"*6*0*4001##"_s);
    clock.pass(300);
    EXPECT_EQ(list.currentRow(), 0) << "somebody else has chosen it";

    // Somebody else switches it off.
    gateway.report(u"*6*9##"_s);
    clock.pass(300);
    EXPECT_FALSE(console.face().control<MyButton>(9)->ToggleValue());
    heard.clear();
    QTest::mouseClick(image, Qt::LeftButton, {}, QPoint(5, 5));
    clock.pass(300);
    EXPECT_TRUE(heard.isEmpty());
}

TEST_F(CameraConsoleTest, NoRecordingIsLost)
{
    ASSERT_TRUE(RecordingFolder::hasRoom(folder.path())) << "no recording starts below 1 GB";
    open(0);
    const auto isBuilt = [this] { return isSoon([&] { return !consoles.clips().isBuilding(); }); };
    const ConsoleFace &face = consoles.all().first()->face();
    face.control<MyButton>(10)->setFocus();
    click(10);
    EXPECT_FALSE(face.control<MyButton>(10)->isEnabled());
    EXPECT_EQ(face.window()->focusWidget(), face.window()) << "the same key takes no picture";
    pass(10);
    click(11);
    EXPECT_TRUE(isBuilt());
    // Clips of old are written otherwise.
    ASSERT_TRUE(QFile::rename(folder.filePath(u"movie/Filmato0000001.avi"_s),
        folder.filePath(u"movie/Filmato0000001.AVI"_s)));

    // It goes on behind a closed console, until the run ends.
    click(10);
    consoles.all().first()->CloseMe();
    pass(10);
    consoles.end(false);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_TRUE(consoles.clips().isBuilding());
    EXPECT_TRUE(isBuilt());
    EXPECT_TRUE(hasClips({u"Filmato0000001.AVI"_s, u"Filmato0000002.avi"_s}));
    EXPECT_EQ(QDir(ProgramSettings::FolderMovie).entryList(QDir::Dirs | QDir::NoDotAndDotDot),
        QStringList());
    EXPECT_EQ(messages, QStringList());
}

TEST_F(CameraConsoleTest, ASlowFolderTakesFewerPicturesAndEndsNoRecording)
{
    open(0);
    recordUntilItHangs();
    goOn();
    EXPECT_TRUE(consoles.all().first()->face().control<MyButton>(11)->isEnabled());
    click(11);
    EXPECT_TRUE(hasClips({u"Filmato0000001.avi"_s}));
    EXPECT_EQ(messages, QStringList());
    QFile clip(recording + ".avi"_L1);
    ASSERT_TRUE(clip.open(QFile::ReadOnly));
    const int kept = qFromLittleEndian<int>(clip.read(52).constData() + 48);
    EXPECT_GT(kept, 50);
    EXPECT_LT(kept, 150) << "large ones take much memory while they wait";
}

TEST_F(CameraConsoleTest, ARecordingMayEndBeforeItsFolderIsThere)
{
    open(0);
    const ConsoleFace &face = consoles.all().first()->face();
    emit face.control<MyButton>(10)->clicked();
    for (int i = 0; i < 10; ++i)
        emit consoles.all().first()->findChild<Camera *>()->NewImage({}, {});
    emit face.control<MyButton>(11)->clicked();
    EXPECT_TRUE(hasClips({u"Filmato0000001.avi"_s}));
    EXPECT_EQ(messages, QStringList());
}

TEST_F(CameraConsoleTest, ARecordingWhoseFolderIsLostEndsAndTells)
{
    const auto isTold = [this](const QString &reason) {
        return waitUntil([&] {
            clock.advance(1000);
            return messages.value(0).endsWith(reason);
        });
    };
    open(0);
    click(10);
    ASSERT_TRUE(isSoon([&] { return QDir(recording).count() > 10; }));
    ASSERT_TRUE(QDir().rename(recording, folder.filePath(u"elsewhere"_s)));
    EXPECT_TRUE(isTold(u"Folder not found"_s)) << messages.join(u'\n').toStdString();

    messages.clear();
    recordUntilItHangs();
    EXPECT_TRUE(isTold(qt_error_string(ETIMEDOUT))) << messages.join(u'\n').toStdString();
    goOn();
    EXPECT_TRUE(hasClips({u"Filmato0000001.avi"_s}));
    EXPECT_EQ(messages.size(), 1);
}

TEST_F(CameraConsoleTest, PicturesOfAClipThatCannotBeWrittenStay)
{
    for (const int count : {10, 9}) {
        QDir().mkpath(recording);
        for (int i = 0; i < count; ++i)
            ASSERT_TRUE(QFile(recording + u"/%1.bmp"_s.arg(i)).open(QFile::WriteOnly));
        messages.clear();
        answer = AnswerNo; // To another attempt.
        consoles.clips().build(recording);
        EXPECT_TRUE(isSoon(
            [&] { return messages.value(messages.size() - 1).startsWith(GetLangString(103)); }));
        EXPECT_EQ(QDir(recording).exists(), count == 10);
        EXPECT_EQ(messages.last().contains(recording), count == 10);
        QFile::remove(recording + "/9.bmp"_L1);
    }
}

TEST_F(CameraConsoleTest, ClosedConsoleAsksForNoPictures)
{
    ConsoleWindow &console = open(0);
    console.CloseMe();
    clock.pass(300);
    pictures = 0;
    clock.pass(1000);
    QTest::qWait(50);
    EXPECT_EQ(pictures, 0);
    console.open();
    pass(1);
}

TEST_F(CameraConsoleTest, SnapshotsAndClipsAreKeptRenamedAndErased)
{
    ConsoleWindow &console = open(0);
    const QString pane = u"frmSnapshot"_s;
    const auto *const face = console.findChild<ConsoleFace *>(pane);
    auto *const stills = face->control<SkinnedGrid>(400);
    auto *const clips = face->control<SkinnedGrid>(401);
    click(12);
    click(12);
    ASSERT_EQ(stills->Rows(), 2);

    stills->setCurrentRow(1);
    console.refresh();
    QStringList proposed;
    QString chosen = folder.filePath(u"missing/view.bmp"_s);
    DialogAnswers::file = [&](const FileDialog &dialog, bool) {
        proposed.append(dialog.fileName);
        return chosen;
    };
    click(21, pane);
    EXPECT_TRUE(isSoon([&] { return messages.size() == 1; }));
    chosen = folder.filePath(u"view.bmp"_s);
    click(21, pane);
    EXPECT_TRUE(isSoon([&] { return QFile::exists(chosen); }));
    click(21, pane);
    DialogAnswers::file = {};
    EXPECT_THAT(proposed, ElementsAre(u"Immagine_0000"_s, u"Immagine_0000"_s, u"Immagine_0001"_s));
    EXPECT_EQ(QImage(chosen).size(), QSize(640, 480));
    EXPECT_EQ(messages.size(), 1);
    click(22, pane);
    click(22, pane);
    EXPECT_EQ(stills->Rows(), 1) << "a double click removes one";
    clock.pass(1000);

    QDir(folder.path()).mkpath(u"movie"_s);
    for (const QString &name : {u"a.AVI"_s, u"b.avi"_s})
        ASSERT_TRUE(QFile(folder.filePath(u"movie/"_s + name)).open(QFile::WriteOnly));
    click(19, pane);
    ASSERT_TRUE(isSoon([&] { return clips->Rows() == 2; }));
    messages.clear();
    for (const QString &name : {u"../x"_s, u""_s, u".x"_s, u"B"_s, u"door"_s}) {
        clips->setCurrentRow(0);
        console.refresh();
        DialogAnswers::name = [&](const QString &) { return name; };
        click(20, pane);
    }
    DialogAnswers::name = {};
    EXPECT_TRUE(hasClips({u"b.avi"_s, u"door.AVI"_s}));
    EXPECT_EQ(messages.size(), 4);
    EXPECT_EQ(clips->currentRow(), 1) << "it moves with its name";
    click(22, pane);
    EXPECT_TRUE(messages.last().endsWith(u"\ndoor"_s)) << messages.last().toStdString();
    EXPECT_TRUE(hasClips({u"b.avi"_s}));
    EXPECT_EQ(clips->currentRow(), 0) << "its neighbour is marked";
}

TEST_F(CameraConsoleTest, EachEnterKeyShowsTheMarkedSnapshot)
{
    ConsoleWindow &console = open(0);
    click(12);
    auto *const pane = console.findChild<ConsolePane *>(u"frmSnapshot"_s);
    pane->setExposed(true);
    QTableWidget &stills = pane->control<SkinnedGrid>(400)->table();
    stills.setFocus();
    int shown = 0;
    for (const Qt::Key key : {Qt::Key_Return, Qt::Key_Enter}) {
        console.activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&console));
        const auto close = [&shown] {
            if (QWidget *const preview = QApplication::activeModalWidget())
                shown += preview->close();
        };
        QMetaObject::invokeMethod(&console, close, Qt::QueuedConnection);
        QTest::keyClick(&stills, key);
        QCoreApplication::processEvents();
    }
    EXPECT_EQ(shown, 2);
}

TEST_F(CameraConsoleTest, PicturesComeBackWithTheGateway)
{
    ConsoleWindow &console = open(0);
    gateway.close();
    clock.pass(1000);
    EXPECT_FALSE(console.face().control<MyButton>(12)->isEnabled()) << "no picture to keep";
    heard.clear();
    EXPECT_TRUE(gateway.listen());
    clock.pass(70'000);
    EXPECT_THAT(heard, Contains(u"*6*0*4001##"_s));
    pass(2);

    console.CloseMe();
    gateway.close();
    clock.pass(1000);
    heard.clear();
    EXPECT_TRUE(gateway.listen());
    clock.pass(70'000);
    EXPECT_THAT(heard, testing::Not(Contains(u"*6*0*4001##"_s))) << "nobody watches";
}

TEST_F(CameraConsoleTest, InterruptedRecordingsBecomeClipsInSilence)
{
    const QDir movies(ProgramSettings::FolderMovie);
    const auto change = [&](const QString &name, int secondsAgo) {
        const timespec time{::time(nullptr) - secondsAgo, 0};
        const timespec times[] = {time, time};
        utimensat(AT_FDCWD, movies.filePath(name).toUtf8().constData(), times, 0);
    };
    const std::pair<QString, int> recordings[] = {{u"Filmato0000001"_s, 9},
        {u"Filmato0000002"_s, 10}, {u"Filmato0000003"_s, 10}, {u"Filmato0000004"_s, 10},
        {u"Filmato0000005"_s, 10}, {u"Mine"_s, 10}};
    for (const auto &[name, count] : recordings) {
        movies.mkpath(name);
        for (int i = 0; i < count; ++i)
            EXPECT_TRUE(QImage(8, 8, QImage::Format_RGB32)
                            .save(movies.filePath(name + u"/Bitmap%1.bmp"_s.arg(i))));
    }
    // The one that can't be read stays, and keeps no other from becoming a clip.
    ASSERT_TRUE(QFile::resize(movies.filePath(u"Filmato0000002/Bitmap0.bmp"_s), 1));
    // Without the picture that a power cut has left empty it's too short.
    ASSERT_TRUE(QFile(movies.filePath(u"Filmato0000001/Bitmap9.bmp"_s)).open(QFile::WriteOnly));
    // Of a clip that was cut short, and of somebody.
    for (const QString &name : {u"Filmato0000003/x.saving"_s, u"Filmato0000004/notes.txt"_s})
        ASSERT_TRUE(QFile(movies.filePath(name)).open(QFile::WriteOnly));
    change(u"Filmato0000003/x.saving"_s, 90);
    for (const auto &[name, count] : recordings)
        change(name, 90);
    // Another house that shares the folder is recording.
    change(u"Filmato0000005"_s, 50);

    consoles.clips().recover();
    EXPECT_FALSE(consoles.clips().isBuilding()) << "the run may end";
    EXPECT_TRUE(hasClips({u"Filmato0000003.avi"_s, u"Filmato0000004.avi"_s}));
    const auto folders = [&] { return movies.entryList(QDir::Dirs | QDir::NoDotAndDotDot); };
    EXPECT_TRUE(isSoon([&] {
        return folders()
            == QStringList{
                u"Filmato0000002"_s, u"Filmato0000004"_s, u"Filmato0000005"_s, u"Mine"_s};
    }));
    EXPECT_TRUE(isSoon([&] {
        return QDir(movies.filePath(u"Filmato0000004"_s)).entryList(QDir::Files)
            == QStringList{u"notes.txt"_s};
    }));

    change(u"Filmato0000005"_s, 90); // It was lost as well.
    EXPECT_TRUE(isSoon([&] {
        clock.advance(30'000);
        return !folders().contains(u"Filmato0000005"_s);
    }));
    EXPECT_EQ(messages, QStringList());
}
