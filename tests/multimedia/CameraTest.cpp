#include "../WaitUntil.h"

#include "common/Folders.h"
#include "common/Program.h"
#include "multimedia/Camera.h"
#include "simulator/PictureServer.h"

#include <gmock/gmock.h>

#include <QBuffer>
#include <QFile>
#include <QImage>

using namespace Qt::StringLiterals;

namespace {
const QString password = u"a&b=ü% 1"_s;

QByteArray jpeg(int width, int moreBytes = 0)
{
    QBuffer buffer;
    QImage(width, 10, QImage::Format_RGB32).save(&buffer, "JPG");
    return buffer.data() + QByteArray(moreBytes, 0);
}

/// A camera at a gateway on this computer, with the time turned by hand.
class CameraTest : public testing::Test
{
protected:
    void connectTo(int model)
    {
        server = std::make_unique<PictureServer>(model, behaviour);
        server->picture = [this](const std::optional<QString> &typed) {
            ++requests;
            return typed.value_or(password) == password ? content : QByteArray();
        };
        ASSERT_TRUE(server->listen(QHostAddress::LocalHost, 0));
        camera.ServerIP = u"127.0.0.1"_s;
        camera.PortIp = server->port();
        camera.TipoWs = model;
        camera.CameraPWD = password;
        QObject::connect(&camera, &Camera::NewImage, &camera,
            [this](const QImage &picture, const QString &text) {
                widths.append(picture.width());
                texts.append(text);
            });
    }

    void start()
    {
        camera.StartVideo();
        clock.advance(100);
        ASSERT_TRUE(waitUntil([this] { return requests > 0 || !widths.isEmpty(); }));
    }

    ManualClock clock;
    Behaviour behaviour = Behaviour::Normal;
    QByteArray content = jpeg(20);
    std::unique_ptr<PictureServer> server;
    Camera camera;
    int requests = 0;
    QList<int> widths; ///< Of the pictures that came, 0 for none.
    QStringList texts;
};

struct Conversation
{
    const char *what;
    int model;
    Behaviour behaviour;
    QString password;
    QByteArray content;
    int width;
};

class CameraConversationTest : public CameraTest, public testing::WithParamInterface<Conversation>
{
};
} // namespace

TEST_P(CameraConversationTest, EndsInAPictureOrInItsAbsence)
{
    behaviour = GetParam().behaviour;
    content = GetParam().content;
    connectTo(GetParam().model);
    camera.CameraPWD = GetParam().password;
    start();

    // What lasts is over after five seconds, whether bytes come or not.
    const bool lasts = behaviour == Behaviour::Silent || behaviour == Behaviour::Trickling;
    for (int second = 1; lasts && second <= 5; ++second) {
        EXPECT_EQ(widths.size(), 0);
        clock.advance(1000);
        QCoreApplication::processEvents();
    }
    ASSERT_TRUE(waitUntil([this] { return !widths.isEmpty(); }));
    EXPECT_EQ(widths, QList<int>{GetParam().width});
    const QString text = texts.first();
    EXPECT_TRUE(GetParam().width > 0
            ? text.startsWith("Monday"_L1) && text.endsWith(" - 12:00:00 "_L1)
            : text == Camera::noServer())
        << text.toStdString();
}

INSTANTIATE_TEST_SUITE_P(All, CameraConversationTest,
    testing::Values(Conversation{"Plain", 1, Behaviour::Normal, {}, jpeg(20), 20},
        Conversation{"OwnCertificate", 2, Behaviour::Normal, password, jpeg(30), 30},
        Conversation{"WrongPassword", 2, Behaviour::Normal, u"a"_s, jpeg(20), 0},
        Conversation{"Silence", 2, Behaviour::Silent, password, jpeg(20), 0},
        Conversation{"OneByteASecond", 1, Behaviour::Trickling, {}, jpeg(20), 0},
        Conversation{"Rubbish", 1, Behaviour::Normal, {}, QByteArray(10'000'000, 'x'), 0},
        Conversation{"ADrawing", 1, Behaviour::Normal, {},
            "<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/>", 0},
        Conversation{"Large", 1, Behaviour::Normal, {}, jpeg(20, 1'000'000), 20},
        Conversation{"LargeAndEncrypted", 2, Behaviour::Normal, password, jpeg(20, 1'000'000), 20},
        Conversation{"APage", 1, Behaviour::Normal, {}, "<html>", 0}),
    [](const auto &info) { return info.param.what; });

TEST_F(CameraTest, AsksAgainAfterEachAnswerUntilItIsStopped)
{
    connectTo(1);
    camera.Interval = 100;
    start();
    ASSERT_TRUE(waitUntil([this] { return widths.size() == 1; }));
    EXPECT_EQ(requests, 1);
    content = jpeg(40);
    clock.advance(100);
    ASSERT_TRUE(waitUntil([this] { return widths.size() == 2; }));
    EXPECT_EQ(widths.last(), 40);

    // A request that is under way brings nothing any more.
    clock.advance(100);
    camera.StopVideo();
    clock.advance(10'000);
    QCoreApplication::processEvents();
    EXPECT_EQ(widths.size(), 2);

    // One picture alone; the handler may end the camera.
    camera.Interval = 0;
    camera.StartVideo();
    clock.advance(100);
    ASSERT_TRUE(waitUntil([this] { return widths.size() == 3; }));
    clock.advance(10'000);
    QCoreApplication::processEvents();
    EXPECT_EQ(widths.size(), 3);
}

TEST_F(CameraTest, LogTellsChangesWithoutThePassword)
{
    ASSERT_TRUE(SetUserDataFolder(u"Quorvane_camera"_s));
    QFile log(DataFolder() + "/LOGS/Ombrivel_04052026.LOG"_L1);
    log.remove();
    Program::LogEnabled = true;
    connectTo(2);
    camera.Interval = 100;
    start();
    for (int round = 1; round <= 4; ++round) {
        ASSERT_TRUE(waitUntil([&] { return widths.size() == round; }));
        camera.CameraPWD = round < 2 ? password : u"wrong"_s;
        clock.advance(100);
    }
    camera.StopVideo();
    Program::LogEnabled = false;
    ASSERT_TRUE(log.open(QFile::ReadOnly));
    const QString text = QString::fromUtf8(log.readAll());
    EXPECT_EQ(text.count(u'\n'), 4) << text.toStdString();
    EXPECT_FALSE(text.contains("CAM_PASSWD"_L1) || text.contains("wrong"_L1));
}
