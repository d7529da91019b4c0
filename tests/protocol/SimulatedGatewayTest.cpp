#include "GatewayTest.h"

#include "simulator/SearchResponder.h"
#include "simulator/SimulatedInstallation.h"

#include <QNetworkDatagram>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

/// Every device that the tables below ask.
const QStringList House = {u"light 11"_s, u"light 12 level=70 group=5"_s, u"light 0112#4#05"_s,
    u"light 1005"_s, u"shutter 13"_s, u"zone 12 fan=2 slaves=1"_s, u"amplifier 21 on=1"_s,
    u"amplifier 31"_s, u"load 5"_s, u"managedload 12"_s, u"breaker 12"_s, u"meter 12"_s,
    u"alarm zones=1"_s, u"contact 7 on=1"_s, u"heating"_s, u"heating 7"_s, u"outdoor 3"_s,
    u"lightprobe 15"_s, u"lightprobe 15#4#05"_s, u"lightingzone 1"_s, u"scenariomodule 0112"_s,
    u"airconditioner 12#1"_s, u"tuner 1"_s, u"poweramplifier 22"_s, u"matrix sources=2"_s,
    u"camera 1"_s, u"camera 2"_s};

struct Case
{
    QString sent;
    QStringList received;
};

} // namespace

class SimulatedGatewayTest : public GatewayTest
{
protected:
    void SetUp() override
    {
        for (const QString &device : House)
            ASSERT_EQ(gateway.addDevice(device), QString());
        goOnLine();
    }
};

TEST_F(SimulatedGatewayTest, AnswersRequests)
{
    const Case cases[] = {
        {u"*#13**15##"_s, {u"*#13**15*2##"_s}},
        {u"*#13**10##"_s, {u"*#13**10*127*0*0*1##"_s}},
        {u"*#13**0##"_s, {u"*#13**0*12*00*00*001##"_s}},
        {u"*#13**1##"_s, {u"*#13**1*01*04*05*2026##"_s}},
        {u"*#1*0##"_s, {u"*1*0*11##"_s, u"*1*7*12##"_s, u"*1*0*0112#4#05##"_s, u"*1*0*1005##"_s}},
        {u"*#1*1##"_s, {u"*1*0*11##"_s, u"*1*7*12##"_s}},
        {u"*#1*100##"_s, {u"*1*0*1005##"_s}},
        {u"*#1*#5##"_s, {u"*1*7*12##"_s}},
        {u"*#1*1#4#05##"_s, {u"*1*0*0112#4#05##"_s}},
        {u"*#1*12*1##"_s, {u"*#1*12*1*170*0##"_s}},
        {u"*#2*1##"_s, {u"*2*0*13##"_s}},
        {u"*#4*12##"_s,
            {u"*4*1*12##"_s, u"*#4*12*13*0##"_s, u"*#4*12*12*0200##"_s, u"*#4*12*14*0200##"_s,
                u"*#4*12*0*0215##"_s, u"*#4*12*11*2##"_s}},
        {u"*#4*012*0##"_s, {u"*#4*12*0*0215##"_s, u"*#4*112*0*0214##"_s}},
        {u"*#4*#012##"_s, {u"*4*111*#12##"_s}},
        {u"*#4*#0##"_s, {u"*4*21*#0##"_s, u"*4*1101*#0##"_s}},
        {u"*#4*#0#7*32##"_s, {u"*#4*#0#7*32*0*0##"_s}},
        {u"*#4*300*15#1##"_s, {u"*#4*300*15*1*0125##"_s}},
        {u"*#16*0*5##"_s, {u"*16*3*21##"_s, u"*16*13*31##"_s}},
        {u"*#16*21*1##"_s, {u"*#16*21*1*12##"_s}},
        {u"*#16*100*5##"_s, {}},
        {u"*#3##"_s, {u"*3*1*#5##"_s}},
        {u"*#5##"_s, {u"*5*1*##"_s, u"*5*9*##"_s, u"*5*7*##"_s, u"*5*5*##"_s, u"*5*11*#1##"_s}},
        {u"*#18*712#0*71##"_s, {u"*#18*712#0*71*0*0*0*0*0*0##"_s}},
        {u"*#18*112*250##"_s, {u"*#18*112*250*0000000000000##"_s}},
        {u"*#18*512*113##"_s, {u"*#18*512*113*1500##"_s}},
        {u"*#25*37##"_s, {u"*25*32#0*37##"_s}},
        {u"*#1*15*7##"_s, {u"*#1*15*7*0*0*5##"_s}},
        {u"*#1*15#4#05*6##"_s, {u"*#1*15#4#05*6*250##"_s}},
        {u"*#24*1000#4#00#0#8*18#15#4#05##"_s, {u"*#24*0#8#00#1000#4*18#15#4#05*250##"_s}},
        {u"*#24*1001#4#00#0#8*17##"_s, {u"*#24*0#8#00#1001#4*17*1##"_s}},
        {u"*#0*0112##"_s, {u"*0*44*0112##"_s, u"*0*45*0112##"_s}},
        {u"*#4*3#12#1*22##"_s, {u"*#4*3#12#1*22*2*235*0*0##"_s}},
        {u"*#16*101*6##"_s, {u"*#16*101*6*0*101300##"_s}},
        {u"*#22*3#2#2*17##"_s, {u"*#22*3#2#2*17*05##"_s}},
        {u"*#1022*3#2#2*7##"_s, {u"*#1022*5#3#2#2*7*0110##"_s}},
        {u"*#22*6*5##"_s, {u"*#22*2#1*5*1*10130##"_s, u"*#22*2#2*5*1*10130##"_s}},
    };
    for (const Case &request : cases) {
        answers.clear();
        driver.SendACTExtTAG(request.sent, 3, {});
        ASSERT_TRUE(isAnswering());
        QStringList received;
        for (const Answer &answer : std::as_const(answers)) {
            if (answer.tag.isEmpty())
                received.append(answer.received);
        }
        EXPECT_EQ(received, request.received + QStringList(u"*#*1##"_s))
            << qPrintable(request.sent);
    }
    gateway.addDevice(u"missing 12 system=4"_s);
    driver.SendACTExtTAG(u"*#4*12##"_s, 3, u"zone"_s);
    ASSERT_TRUE(isAnswering());
    EXPECT_TRUE(answers.contains({u"*#4*12##"_s, u"*#*0##"_s, u"zone"_s}));
}

TEST_F(SimulatedGatewayTest, ReportsWhatCommandsChange)
{
    const Case cases[] = {
        {u"*1*1*1##"_s, {u"*1*1*1##"_s, u"*1*1*11##"_s, u"*1*7*12##"_s}},
        {u"*1*0*#5##"_s, {u"*1*0*#5##"_s, u"*1*0*12##"_s}},
        {u"*1*1*0##"_s,
            {u"*1*1*0##"_s, u"*1*1*11##"_s, u"*1*7*12##"_s, u"*1*1*0112#4#05##"_s,
                u"*1*1*1005##"_s}},
        {u"*1*31*12##"_s, {u"*1*6*12##"_s}},
        {u"*#1*12*#1*150*0##"_s, {u"*1*5*12##"_s, u"*#1*12*1*150*0##"_s}},
        {u"*2*1*13##"_s, {u"*2*1*13##"_s}},
        {u"*2*2*13##"_s, {u"*2*0*13##"_s}},
        {u"*2*2*13##"_s, {u"*2*2*13##"_s}},
        {u"*#4*#12*#14*0225*3##"_s, {u"*4*110*#12##"_s, u"*#4*12*12*0225##"_s}},
        {u"*4*303*#0##"_s, {u"*4*303*12##"_s, u"*4*103*#0##"_s}},
        {u"*4*2102*#0##"_s, {u"*4*1*12##"_s, u"*4*2102*#0##"_s}},
        {u"*4*33005#1102*#0##"_s, {u"*4*13005*#0##"_s}},
        {u"*4*3000*#0##"_s, {u"*4*3000*#0##"_s, u"*4*1102*#0##"_s}},
        {u"*4*1207*#0##"_s, {u"*4*1207*#0##"_s}},
        {u"*4*3100*#0##"_s, {u"*4*1102*#0##"_s}},
        {u"*4*312#0215#2*#0#7##"_s, {u"*4*312#0215#2*#0#7##"_s}},
        {u"*#4*#0*#14*0200*3##"_s, {u"*#4*12*12*0200##"_s, u"*4*110#0200*#0##"_s}},
        {u"*#4*#0*#30*15*03*2026##"_s, {u"*#4*#0*30*15*03*2026##"_s}},
        {u"*16*13*0##"_s, {u"*16*13*21##"_s, u"*16*13*31##"_s}},
        {u"*#16*21*#1*13##"_s, {u"*#16*21*1*13##"_s}},
        {u"*3*2*#5##"_s, {u"*3*2*#5##"_s}},
        {u"*18*73#30*712#0##"_s, {u"*#18*712#0*71*0*1*0*0*0*0##"_s}},
        {u"*18*22*112##"_s, {u"*#18*112*250*0000000000001##"_s}},
        {u"*#18*512*#1200#1*255##"_s, {u"*#18*512*113*1500##"_s}},
        {u"*#13**#1*06*26*12*2026##"_s, {u"*#13**1*06*26*12*2026##"_s}},
        {u"*0*40#5*0112##"_s, {u"*0*40#5*0112##"_s}},
        {u"*#4*3#12#1*#22*5*215**##"_s, {u"*#4*3#12#1*22*5*215*0*0##"_s}},
        {u"*16*3*101##"_s, {u"*16*3*101##"_s}},
        {u"*16*5001*101##"_s, {u"*#16*101*6*0*101350##"_s}},
        {u"*#16*101*#10*2##"_s, {}},
        {u"*#16*101*#7*2##"_s,
            {u"*#16*101*7*0*2##"_s, u"*#16*101*6*0*101350##"_s,
                u"*#16*101*8*82*97*100*105*111*32*50##"_s}},
        {u"*22*57#17*3#2#2##"_s, {u"*#22*3#2#2*19*17##"_s}},
        {u"*#16*22*#1*13##"_s, {u"*#22*3#2#2*1*13##"_s}},
        {u"*22*35#4#5#2*3#5#0##"_s, {u"*22*2#4#5*2#2##"_s}},
        {u"*22*6#1*2#2##"_s, {u"*#22*2#2*5*1*10125##"_s, u"*#22*2#2*6*4##"_s}},
        {u"*22*33#3*2#2##"_s, {}},
        {u"*#22*2#2*#6*3##"_s,
            {u"*#22*2#2*5*1*10125##"_s, u"*#22*2#2*6*3##"_s,
                u"*#22*2#2*10*82*97*100*105*111*32*51##"_s}},
        {u"*6*0*4001##"_s, {u"*6*0*4001##"_s}},
        {u"*6*0*4002#2##"_s, {u"*6*0*4002#2##"_s}},
        {u"*7*311##"_s, {u"*7*311##"_s}},
        {u"*6*9##"_s, {u"*6*9##"_s}},
    };
    for (const Case &command : cases) {
        events.clear();
        driver.SendACTExtTAG(command.sent, 1, {});
        ASSERT_TRUE(waitUntil([&] { return events.size() >= command.received.size(); }))
            << qPrintable(command.sent);
        EXPECT_EQ(events, command.received) << qPrintable(command.sent);
    }
    events.clear();
    clock.advance(20'000);
    EXPECT_TRUE(waitUntil([&] { return events.contains(u"*2*0*13##"_s); }))
        << "a shutter stops by itself";
}

TEST_F(SimulatedGatewayTest, LetsThingsHappenByThemselves)
{
    gateway.setActivity(50);
    clock.advance(2000);
    EXPECT_TRUE(waitUntil([&] { return events.size() >= 100; }));
}

TEST(SimulatedInstallationTest, NamesTheLineThatIsWrong)
{
    const QMap<QString, QString> errors = {
        {u"light 11"_s, u"line 1: a \"gateway\" line must come first"_s},
        {u"# nothing\n"_s, u"there is no gateway"_s},
        {u"gateway 192.168.1.35:20000"_s,
            u"line 1: \"192.168.1.35:20000\" is no address of this computer alone, such as 127.0.0.1"_s},
        {u"gateway 127.0.0.1\n\nlihgt 11"_s, u"line 3: there is no device \"lihgt\""_s},
        {u"gateway 127.0.0.1\nlight 11 levle=5"_s, u"line 2: light has no option \"levle\""_s},
        {u"gateway 127.0.0.1\nzone 1 fan=on"_s, u"line 2: fan must be a number, not \"on\""_s},
        {u"gateway 127.0.0.1 # one\nlight 11\ngateway 127.0.0.2 password=1"_s, {}},
    };
    for (auto expected = errors.cbegin(); expected != errors.cend(); ++expected)
        EXPECT_EQ(SimulatedInstallation().read(expected.key()), expected.value());
}

TEST(SimulatedInstallationTest, HasItsGatewaysWhereProjectsLookForThem)
{
    SimulatedInstallation house;
    EXPECT_EQ(house.read(u"gateway 127.0.0.1\ngateway 127.0.0.2:20001"_s), u"");
    EXPECT_EQ(house.gateways()[0]->port(), 20000);
    EXPECT_EQ(house.gateways()[1]->port(), 20001);
}

TEST(SearchResponderTest, TellsWhereEachGatewayIs)
{
    SearchResponder responder;
    responder.gateways = {{5, QHostAddress(u"127.0.0.2"_s)}, {7, QHostAddress(u"127.0.0.3"_s)}};
    ASSERT_TRUE(responder.listen(QHostAddress::LocalHost, 0));
    QUdpSocket asking;
    ASSERT_TRUE(asking.bind(QHostAddress::LocalHost));
    asking.writeDatagram("anything else", QHostAddress::LocalHost, responder.port());
    asking.writeDatagram(SearchMessage::request(), QHostAddress::LocalHost, responder.port());

    QMap<int, QString> found;
    QObject::connect(&asking, &QUdpSocket::readyRead, &asking, [&] {
        while (asking.hasPendingDatagrams()) {
            if (const auto answer = SearchMessage::readAnswer(asking.receiveDatagram().data()))
                found.insert(answer->systemAddress, answer->ip.toString());
        }
    });
    waitUntil([&] { return found.size() == 2; });
    EXPECT_EQ(found, (QMap<int, QString>{{5, u"127.0.0.2"_s}, {7, u"127.0.0.3"_s}}));
}

TEST(SearchMessageTest, BelievesOnlyAPlainAddress)
{
    const QByteArray sound = SearchMessage::answer({5, QHostAddress(u"127.0.0.2"_s)});
    EXPECT_TRUE(SearchMessage::readAnswer(sound));
    EXPECT_TRUE(SearchMessage::readAnswer(QByteArray(sound).replace("127.0.0.2", "127.0.0.010")));
    for (const char *location : {"127.1", "http://127.0.0.2/", "::1", "evil.example", ""})
        EXPECT_FALSE(SearchMessage::readAnswer(QByteArray(sound).replace("127.0.0.2", location)))
            << location;
    EXPECT_FALSE(SearchMessage::readAnswer(
        QByteArray(sound).replace("SYSTEMADDRESS: 5", "SYSTEMADDRESS: x")));
    EXPECT_FALSE(SearchMessage::readAnswer(SearchMessage::request()));
    EXPECT_FALSE(SearchMessage::readAnswer({}));
}
