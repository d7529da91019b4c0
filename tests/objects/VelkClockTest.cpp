#include "objects/household/VelkClock.h"

#include "DeviceTest.h"

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class VelkClockTest : public DeviceTest
{
protected:
    VelkClockTest() { openAs(VelkClock::Gateway); }

    void openAs(int source)
    {
        face->WhichData = source;
        face->Attivo = true;
        qbl->GOOnLine(true);
    }
    QString shown() const
    {
        return face->GetDate().toString("yyyy-MM-dd") + ' ' + face->GetTime().toString("HH:mm:ss");
    }

    std::unique_ptr<VelkClock> face = make<VelkClock>();
};

TEST_F(VelkClockTest, ShowsTheComputersTime)
{
    openAs(VelkClock::Computer);
    EXPECT_TRUE(face->gateways().isEmpty());
    EXPECT_EQ(shown(), "2026-05-04 12:00:00");
    face->FormatTime = VelkClock::Long;
    EXPECT_EQ(face->timeText(), "12:00:00") << "without a time zone";
    int repaints = 0;
    QObject::connect(face.get(), &SheetObject::changed, [&] { ++repaints; });
    clock.advance(61'000);
    EXPECT_EQ(shown(), "2026-05-04 12:01:01");
    EXPECT_EQ(repaints, 61);
    receive("*#13**0*14*30*00*001##");
    EXPECT_EQ(shown(), "2026-05-04 12:01:01");
    qbl->GOOnLine(false);
    EXPECT_EQ(face->timeText(), "--,--,--");
    EXPECT_EQ(face->dateText(), "--/--/----");
}

TEST_F(VelkClockTest, AsksItsGatewayEveryTenMinutes)
{
    face->gatewaySilenced();
    clock.advance(60'000);
    EXPECT_THAT(sent, IsEmpty()) << "the gateway hasn't told who it is";
    face->gatewayIdentified({});
    EXPECT_THAT(takeSent(), ElementsAre("*#13**0##", "*#13**1##"));
    clock.advance(600'000);
    EXPECT_THAT(sent, IsEmpty());
    clock.advance(1000);
    EXPECT_EQ(takeSent().size(), 2);
    qbl->Upd_WSStato(0, gateway, {}, 1);
    clock.advance(1000);
    EXPECT_EQ(takeSent().size(), 2);
    face->CleanUPData();
    clock.advance(1000);
    EXPECT_EQ(takeSent().size(), 2) << "the operator has the whole house asked again";

    face->Attivo = false;
    clock.advance(1'200'000);
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(VelkClockTest, RunsOnFromTheLastAnswerAlsoPastMidnight)
{
    face->Attivo = false; // Another clock of the gateway asks.
    receive("*#13**0*23*59*50*102##");
    EXPECT_EQ(face->dateText(), "--/--/----");
    receive("*#13**1*04*24*12*2026##");
    EXPECT_EQ(shown(), "2026-12-24 23:59:50");
    EXPECT_EQ(face->GetGMT(), -2);
    // A corrected clock of the computer is no business of the gateway's.
    clock.setDateTime(QDateTime({2030, 1, 1}, {0, 0}));
    clock.advance(20'000);
    EXPECT_EQ(shown(), "2026-12-25 00:00:10");

    receive("*#13**22*08*00*01*003*05*01*02*2027##");
    EXPECT_EQ(shown(), "2027-02-01 08:00:01");
    receive("*#13**0*25*00*00##*#13**1*04*31*02*2027##*#13**0*7##");
    EXPECT_EQ(shown(), "2027-02-01 08:00:01") << "no such time or date";
    receive("*#13**22*23*59*58*003*05*01*02*2027##*#13**0*23*59*59*003##");
    receive("*#13**1*02*02*02*2027##");
    clock.advance(2000);
    EXPECT_EQ(shown(), "2027-02-02 00:00:01") << "midnight came between time and date";
    loseGateway();
    EXPECT_FALSE(face->GetTime().isValid());
}

TEST_F(VelkClockTest, SetsTheGateway)
{
    const QDateTime saturday({2026, 12, 26}, {9, 5, 7});
    face->SetDateTime(saturday, 1);
    face->SetDateTime(saturday, -5);
    EXPECT_THAT(takeSent(),
        ElementsAre("*#13**#1*06*26*12*2026##", "*#13**#0*09*05*07*001##",
            "*#13**#1*06*26*12*2026##", "*#13**#0*09*05*07*105##"));
    receive("*#13**#1*06*26*12*2026##*#13**#0*09*05*07*105##");
    EXPECT_EQ(shown(), "2026-12-26 09:05:07");
    EXPECT_EQ(face->GetGMT(), -5);
    receive("*#13**#1*06*26*12*2026##*#13**#0*22*30*00*001##");
    EXPECT_EQ(shown(), "2026-12-26 22:30:00") << "from morning to evening on the same day";

    qbl->GOOnLine(false);
    face->SetDateTime(saturday, 1);
    EXPECT_THAT(sent, IsEmpty());
}
