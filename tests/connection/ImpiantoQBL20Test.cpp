/*
 * Checks the installation without sockets or a driver: the records of its gateways, the frames it
 * sends, and what it makes of answers and status reports. The fixture puts its own sender into the
 * connection, so that commands end up in sent as frame and tag, and feeds answers in through
 * RX_VelkCmd as if a gateway had given them. Tests put their gateways in first, because what
 * arrives is matched to a record.
 */
#include "connection/ImpiantoQBL20.h"

#include "connection/ClassQBL.h"
#include "connection/RequestTag.h"
#include "connection/WebServer.h"

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;

namespace {

/// An installation whose commands are caught before they leave.
class Installation : public ::testing::Test
{
protected:
    Installation()
    {
        installation.setTipoMedia(2);
        connection->sender = [this](const VelkCommand &command) {
            sent.append(command.Frame + (command.TAG.isEmpty() ? QString() : u" "_s + command.TAG));
            return 0;
        };
    }

    bool put(const QString &ip, const QString &password = {}, int systemAddress = -1)
    {
        // The zero in front of the port is there to be dropped: the record must hold 20000. A
        // system address below 0 stands for a gateway that is known by its IP.
        return installation.PutServerPWD(ip, u"020000"_s, password, {},
            {QString(), u"0"_s, u"2#4#07"_s}, {QString(), u"10"_s}, systemAddress < 0 ? 0 : 1,
            systemAddress, {127});
    }

    void answer(const QString &frame, const QString &tag = {})
    {
        connection->RX_VelkCmd(u"ACT"_s, u"127.0.0.1"_s, u"20000"_s, {}, frame, tag);
    }

    Connector connection;
    ImpiantoQBL20 installation;
    QStringList sent;
};

TEST_F(Installation, KeepsOneRecordForEachGateway)
{
    EXPECT_TRUE(put(u"127.0.0.1"_s));
    // The password is part of what tells records apart, so the same address with another one makes
    // a second record with a key of its own.
    EXPECT_TRUE(put(u"127.0.0.1"_s, u"12345"_s));
    EXPECT_TRUE(put({}, {}, 7));
    EXPECT_FALSE(put({})) << "neither address nor system address";
    EXPECT_FALSE(put(u"127.0.0.1"_s, {}, 7)) << "both";
    EXPECT_FALSE(installation.PutServerPWD(u"127.0.0.3"_s, {}, {}, {}, {}, {}, 0, 0, {}))
        << "no port";

    const auto gateways = connection->WebServers();
    ASSERT_EQ(gateways.size(), 3);
    EXPECT_EQ(gateways[0]->Port, u"20000");
    EXPECT_EQ(gateways[0]->Etichetta, u"127.0.0.1");
    EXPECT_EQ(gateways[2]->Etichetta, u"7");
    EXPECT_NE(gateways[0]->Key, gateways[1]->Key);

    // These are the values that putting the gateway in again has to reset. The record is reused,
    // so the count stays at 3 and the pointers taken above show the new label, the driver number
    // -1 and the new list.
    gateways[0]->Id_VelkDriver = 3;
    gateways[0]->Disattivo = true;
    EXPECT_TRUE(installation.PutServerPWD(
        u"127.0.0.1"_s, u"20000"_s, {}, u"Cellar"_s, {}, {}, 0, 0, {127, 5}));
    EXPECT_EQ(connection->WebServers().size(), 3);
    EXPECT_EQ(gateways[0]->Etichetta, u"Cellar");
    EXPECT_EQ(gateways[0]->Id_VelkDriver, -1);
    EXPECT_FALSE(gateways[0]->Disattivo);
    EXPECT_THAT(gateways[0]->GetRequestKO(), ElementsAre(127, 5));

    EXPECT_TRUE(installation.DeleteServer());
    EXPECT_FALSE(installation.DeleteServer());
}

TEST_F(Installation, AsksForWholeSystems)
{
    put(u"127.0.0.1"_s);
    int frames = 0;
    int objects = 1;
    // Both counters are passed on from call to call and raised before use, so 0 and 1 give the tag
    // ILL,1,2 for the first frame. The three frames of system 16 share one object number, 7, while
    // the frame number runs on from 6 to 8. System 99 sends nothing.
    for (const int system : {1, 3, 5, 16, 99})
        installation.VerStatoSystemSingle(system, u"127.0.0.1"_s, {}, frames, objects);
    EXPECT_THAT(sent,
        ElementsAre(u"*#1*00## ILL,1,2"_s, u"*#1*2#4#07## ILL,2,3"_s, u"*#2*100## ILL,3,4"_s,
            u"*#3## LOAD,4,5"_s, u"*#5## AI,5,6"_s, u"*#16*0*5## DIFF,6,7"_s,
            u"*#16*0*1## DIFF,7,7"_s, u"*#16*100*5## DIFF,8,7"_s));

    sent.clear();
    // On a medium other than 2 neither question leaves.
    installation.setTipoMedia(1);
    installation.VerStatoSystemSingle(3, u"127.0.0.1"_s, {}, frames, objects);
    installation.VerifyTipoWSSingle(u"127.0.0.1"_s, {}, frames);
    EXPECT_THAT(sent, ElementsAre());
}

TEST_F(Installation, SetsTheClocksOfAllGateways)
{
    put(u"127.0.0.1"_s);
    put({}, {}, 7);
    // The date frame begins with the weekday, 00 for Sunday. In the time frame -3 is written as
    // 103, with the 1 in place of the minus sign. Two gateways with two frames each make the 4
    // counted below.
    installation.SetDateTimaAllWS(QDateTime({2026, 5, 3}, {7, 8, 9}), -3); // A Sunday.
    EXPECT_THAT(
        sent.mid(0, 2), ElementsAre(u"*#13**#1*00*03*05*2026##"_s, u"*#13**#0*07*08*09*103##"_s));
    EXPECT_EQ(sent.size(), 4);
}

TEST_F(Installation, FollowsWhatGatewaysTellOfThemselves)
{
    put(u"127.0.0.1"_s);
    WebServer &gateway = *connection->WebServers().first();
    // What isn't a number leaves the type at -1, as if nothing had been told.
    answer(u"*#13**15*x##"_s);
    EXPECT_EQ(gateway.Tipo, -1);
    answer(u"*#13**15*11##"_s);
    EXPECT_EQ(gateway.Tipo, 11);
    answer(u"*#13**16*3*0*14##"_s);
    EXPECT_EQ(gateway.VERS_FRW, u"3.0.14");

    int question = 6;
    // The counter is raised to 7 before it goes into the tag, and the last part of the tag is the
    // KO that was asked for.
    installation.RequestKOManaged(u"127.0.0.1"_s, {}, 127, question);
    EXPECT_THAT(sent, ElementsAre(u"*1013*13#1#127*0## KO,7,127"_s));
    // The tag says which KO an answer is about, as the frame itself doesn't. A refusal for 5 adds
    // nothing to the list, the acceptance for 127 does.
    answer(u"*#*0##"_s, u"KO,6,5"_s);
    answer(u"*#*1##"_s, u"KO,7,127"_s);
    EXPECT_THAT(gateway.GetKOManaged(), ElementsAre(127));
    gateway.forgetModel();
    EXPECT_THAT(gateway.GetKOManaged(), ElementsAre()) << "it may be another one by now";
}

TEST_F(Installation, TellsHowTaggedRequestsEnd)
{
    put(u"127.0.0.1"_s);
    QStringList ended;
    // The end is 0 after *#*1##, 1 after *#*0##, and for ErrorVelkTAG the code it brings, here 2.
    // A tag without a kind in front, such as 123456, ends no request.
    QObject::connect(&installation, &ImpiantoQBL20::RequestEnded,
        [&](const WebServer &, const RequestTag &tag, int end) {
            ended.append(u"%1 %2"_s.arg(tag.text()).arg(end));
        });
    answer(u"*1*1*11##"_s, u"ILL,5,5"_s); // More is to come.
    answer(u"*#*1##"_s, u"ILL,5,5"_s);
    answer(u"*#*0##"_s, u"LOAD,6"_s);
    answer(u"*#*1##"_s, u"123456"_s); // The tag of a dimmer that steps.
    emit connection->ErrorVelkTAG(2, {}, u"127.0.0.1"_s, {}, u"AI,7,1"_s);
    EXPECT_THAT(ended, ElementsAre(u"ILL,5,5 0"_s, u"LOAD,6 1"_s, u"AI,7,1 2"_s));
}

TEST_F(Installation, RecordsFollowTheLineOfTheirGateways)
{
    put(u"127.0.0.1"_s);
    const WebServer &gateway = *connection->WebServers().first();
    QStringList cameOnline;
    QObject::connect(&installation, &ImpiantoQBL20::GatewayCameOnline,
        [&](const QString &ip) { cameOnline.append(ip); });

    // The address is right but the password isn't, so the report belongs to no record and changes
    // none.
    connection->Upd_WSStato(0, u"127.0.0.1"_s, u"wrong"_s, 1);
    EXPECT_FALSE(gateway.IsOnLine);
    connection->Upd_WSStato(0, gateway.IP, {}, 1);
    // Told twice, but the gateway was already online, so GatewayCameOnline must come once.
    connection->Upd_WSStato(0, gateway.IP, {}, 1);
    EXPECT_TRUE(gateway.IsOnLine);
    EXPECT_THAT(cameOnline, ElementsAre(u"127.0.0.1"_s));
    connection->Upd_WSStato(0, gateway.IP, {}, 0);
    EXPECT_FALSE(gateway.IsOnLine);
}

} // namespace
