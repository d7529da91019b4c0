/*
 * Sends commands to simulated gateways over local sockets and checks the answers and status
 * reports that come back. The fixture turns three signals of the connection into lines of one
 * story. A test sets something off, lets events run until an expected line is there and compares
 * what was told up to then. Gateways listen before their port is put into the installation, and
 * the records are put in before it starts.
 */
#include "connection/ClassQBL.h"
#include "connection/DriverHost.h"
#include "connection/GatewaySearch.h"
#include "connection/ImpiantoQBL20.h"
#include "connection/WebServer.h"
#include "simulator/SearchResponder.h"
#include "simulator/SimulatedGateway.h"

#include <qtestsupport_core.h>

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;

namespace {

/// The program's side and simulated gateways, joined by real sockets.
class GatewayRoad : public ::testing::Test
{
protected:
    GatewayRoad()
    {
        installation.setTipoMedia(2);
        QObject::connect(connection.get(), &ClassQBL::Online,
            [this](bool on) { story.append(on ? u"all on"_s : u"all off"_s); });
        QObject::connect(connection.get(), &ClassQBL::UpdWSStato,
            [this](int systemAddress, const QString &host, const QString &, int on) {
                story.append((systemAddress ? QString::number(systemAddress) : host)
                    + (on ? u" on"_s : u" off"_s));
            });
        QObject::connect(connection.get(), &ClassQBL::RXVelkCmd, [this](const Delivery &delivery) {
            story.append(
                u"%1 %2 %3"_s.arg(delivery.Tipo, delivery.frame.text(), delivery.TAG).trimmed());
        });
    }
    // Stopping sends status signals whose handlers write into story, so it is done here, while the
    // members still exist.
    ~GatewayRoad() override { installation.StopQBL(); }

    bool put(const SimulatedGateway &gateway)
    {
        // A gateway is put in by IP or by system address, not by both: PutServerPWD refuses a
        // record that has an IP and a system address.
        const bool byIp = gateway.systemAddress() == 0;
        return installation.PutServerPWD(byIp ? gateway.address().toString() : QString(),
            QString::number(gateway.port()), gateway.password(), {}, {}, {}, byIp ? 0 : 1,
            gateway.systemAddress(), {});
    }

    WebServer &record(int index) { return *connection->WebServers().at(index); }

    void send(const SimulatedGateway &gateway, const QString &frame, const QString &tag = {})
    {
        connection->SendVelkCmdTAG(
            gateway.address().toString(), {}, gateway.password(), frame, 0, tag);
    }

    /// Lets events run until the story has come so far; what was told is forgotten.
    QStringList storyUpTo(const QString &event)
    {
        // After the default five seconds of qWaitFor the test is marked as failed but goes on, and
        // the comparison by the caller then shows what was told instead.
        EXPECT_TRUE(QTest::qWaitFor([&] { return story.contains(event); }))
            << event.toStdString() << " never came";
        return std::exchange(story, {});
    }

    Connector connection;
    ImpiantoQBL20 installation;
    QStringList story;
};

TEST_F(GatewayRoad, CarriesFramesBothWays)
{
    SimulatedGateway gateway(u"gateway 127.0.0.1 password=12345"_s);
    gateway.addDevice(u"light 11"_s);
    ASSERT_TRUE(gateway.listen() && put(gateway));
    EXPECT_EQ(connection->SendVelkCmd(u"127.0.0.1"_s, {}, u"12345"_s, u"*1*1*11##"_s, 1),
        DriverHost::NotActive);

    EXPECT_TRUE(installation.StartQBL());
    // The record is first told as off, then the connection as a whole comes on, and the line of
    // the gateway follows when its socket is ready.
    EXPECT_THAT(storyUpTo(u"127.0.0.1 on"_s),
        ElementsAre(u"127.0.0.1 off"_s, u"all on"_s, u"127.0.0.1 on"_s));
    EXPECT_TRUE(record(0).IsOnLine);

    // The answer to a plain command is nobody's business, what comes of it is everybody's.
    send(gateway, u"*1*1*11##"_s);
    EXPECT_THAT(storyUpTo(u"MON *1*1*11##"_s), ElementsAre(u"MON *1*1*11##"_s));
    send(gateway, u"*1*0*11##"_s, u"LAMP"_s);
    // Contains is enough here, because the MON frame of the same switching may arrive before or
    // after the tagged answer.
    EXPECT_THAT(storyUpTo(u"ACT *#*1## LAMP"_s), ::testing::Contains(u"ACT *#*1## LAMP"_s));
    send(gateway, u"*#1*11##"_s, u"ILL,1,1"_s);
    // A MON frame left over from the command before may still come in between. What counts is that
    // the state and the closing answer both carry the tag of the question.
    EXPECT_THAT(storyUpTo(u"ACT *#*1## ILL,1,1"_s),
        ::testing::IsSupersetOf({u"ACT *1*0*11## ILL,1,1"_s, u"ACT *#*1## ILL,1,1"_s}));

    EXPECT_TRUE(installation.StopQBL());
    // There is no waiting here: StopQBL has told both by the time it returns, the gateway first
    // and the whole connection last.
    EXPECT_THAT(story, ElementsAre(u"127.0.0.1 off"_s, u"all off"_s));
    EXPECT_FALSE(record(0).IsOnLine);
}

TEST_F(GatewayRoad, SwitchesAGatewayOffAndOnAgain)
{
    // Address and password are what a new driver starts with.
    SimulatedGateway gateway(u"gateway 127.0.0.1"_s);
    gateway.addDevice(u"light 11"_s);
    ASSERT_TRUE(gateway.listen() && put(gateway) && installation.StartQBL());
    storyUpTo(u"127.0.0.1 on"_s);

    connection->host().DisattivaSingle(record(0));
    EXPECT_THAT(story, ElementsAre(u"127.0.0.1 off"_s));
    EXPECT_TRUE(record(0).Disattivo);
    EXPECT_FALSE(record(0).IsOnLine);

    story.clear();
    // Activating clears Disattivo and starts the gateway anew, which tells it as off once more
    // before it comes on.
    installation.ActivateSingleWS(record(0));
    EXPECT_THAT(storyUpTo(u"127.0.0.1 on"_s), ElementsAre(u"127.0.0.1 off"_s, u"127.0.0.1 on"_s));
    EXPECT_FALSE(record(0).Disattivo);
    send(gateway, u"*1*1*11##"_s);
    EXPECT_THAT(storyUpTo(u"MON *1*1*11##"_s), ElementsAre(u"MON *1*1*11##"_s));

    // The command to switch off falls into the time when ACT is disabled and must have no effect.
    // The question after it still gets *1*1*11##, the state set before, and no trace of the
    // dropped command is in the story.
    connection->DisableACT(u"127.0.0.1"_s, {}, {}, 1);
    send(gateway, u"*1*0*11##"_s);
    connection->DisableACT(u"127.0.0.1"_s, {}, {}, 0);
    send(gateway, u"*#1*11##"_s);
    EXPECT_THAT(storyUpTo(u"ACT *#*1##"_s), ElementsAre(u"ACT *1*1*11##"_s, u"ACT *#*1##"_s));
}

TEST_F(GatewayRoad, TellsGatewaysOfOneAddressApartByTheirPasswords)
{
    SimulatedGateway first(u"gateway 127.0.0.1 password=one"_s);
    SimulatedGateway second(u"gateway 127.0.0.1 password=two"_s);
    second.addDevice(u"light 11"_s);
    ASSERT_TRUE(first.listen() && second.listen() && put(first) && put(second));
    ASSERT_TRUE(installation.StartQBL());
    ASSERT_TRUE(QTest::qWaitFor([this] { return record(0).IsOnLine && record(1).IsOnLine; }));
    // The password picks the gateway: two gets type 9 while one stays at 0. Answers from two are
    // then marked SS instead of ACT, which is what the last comparison looks for.
    EXPECT_EQ(connection->ChangeACTServiceType(u"127.0.0.1"_s, {}, u"two"_s, 9), 0);
    EXPECT_EQ(connection->GetACTServiceType(u"127.0.0.1"_s, {}, u"one"_s), 0);

    story.clear();
    send(second, u"*#1*11##"_s);
    EXPECT_THAT(storyUpTo(u"SS *#*1##"_s), ElementsAre(u"SS *1*0*11##"_s, u"SS *#*1##"_s));
}

TEST_F(GatewayRoad, FindsAGatewayByItsSystemAddress)
{
    SimulatedGateway gateway(u"gateway 127.0.0.2 system=5"_s);
    SearchResponder responder;
    // Port 0 lets the system choose a free one, which the search is given further down.
    ASSERT_TRUE(gateway.listen() && put(gateway) && responder.listen(QHostAddress::LocalHost, 0));
    responder.gateways = {{gateway.systemAddress(), gateway.address()}};
    ASSERT_TRUE(installation.StartQBL());
    EXPECT_THAT(story, ElementsAre(u"5 off"_s, u"all on"_s));

    GatewaySearch search(QHostAddress::LocalHost, responder.port());
    const auto find = [&search](const QString &system) {
        return QTest::qWaitFor([&] { return !search.GetIPFromSysAddress(system).isEmpty(); });
    };
    // The answer comes through a socket, so nothing can be known at the first question. From then
    // on find repeats the question while events run.
    EXPECT_EQ(search.GetIPFromSysAddress(u"5"_s), u"");
    ASSERT_TRUE(find(u"5"_s));
    EXPECT_EQ(search.GetIPFromSysAddress(u"6"_s), u"");
    // The record needs the found IP before it is activated; starting the installation without it
    // told no more than "5 off".
    record(0).IP = search.GetIPFromSysAddress(u"5"_s);
    installation.ActivateSingleWS(record(0));
    storyUpTo(u"127.0.0.2 on"_s);
    EXPECT_EQ(record(0).IP, u"127.0.0.2");

    // What it answered before it was lost doesn't tell where it is now.
    responder.gateways = {{6, gateway.address()}};
    gateway.close();
    storyUpTo(u"127.0.0.2 off"_s);
    // With the line, a gateway known by its system address loses the IP that was found for it and
    // its driver number, so the IP has to be looked up again.
    EXPECT_EQ(record(0).IP, u"");
    EXPECT_EQ(record(0).Id_VelkDriver, -1);
    // Once 6 is known, a new answer has certainly arrived. Without this wait, an empty result for
    // 5 could just mean that none had come yet.
    ASSERT_TRUE(find(u"6"_s));
    EXPECT_EQ(search.GetIPFromSysAddress(u"5"_s), u"");
}

TEST_F(GatewayRoad, StaysFoundWhenAnAnswerGetsLost)
{
    ManualClock clock;
    SearchResponder responder;
    ASSERT_TRUE(responder.listen(QHostAddress::LocalHost, 0));
    responder.gateways = {{5, QHostAddress(u"127.0.0.2"_s)}};
    GatewaySearch search(QHostAddress::LocalHost, responder.port());
    ASSERT_TRUE(QTest::qWaitFor([&] { return !search.GetIPFromSysAddress(u"5"_s).isEmpty(); }));
    responder.gateways.clear();
    // The responder is silent from here on. The address is still known after 4 and 8 seconds and
    // forgotten after 12, so a single lost answer does not lose the gateway.
    for (const QString &expected : {u"127.0.0.2"_s, u"127.0.0.2"_s, QString()}) {
        clock.advance(4000);
        EXPECT_EQ(search.GetIPFromSysAddress(u"5"_s), expected);
    }
}

TEST_F(GatewayRoad, TellsWhyASearchDoesNotLeave)
{
    connection->Logging = true;
    // Nothing can be sent to port 0, so the search fails and the log has to name the address it
    // was meant for.
    GatewaySearch search(QHostAddress::LocalHost, 0);
    search.Refresh();
    EXPECT_TRUE(connection->host().log().stringList().join(u'\n').contains(u"127.0.0.1"_s));
}

} // namespace
