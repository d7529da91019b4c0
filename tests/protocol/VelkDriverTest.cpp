#include "GatewayTest.h"

#include "protocol/VELK_Prot.h"

#include <QRegularExpression>
#include <QTemporaryDir>

#include <fcntl.h>
#include <net/if.h>
#include <net/route.h>
#include <netinet/in.h>
#include <sched.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

using VelkDriverTest = GatewayTest;

TEST_F(VelkDriverTest, BringsAnswersFrameByFrameAndEventsFromTheMonitor)
{
    gateway.addDevice(u"light 11"_s);
    gateway.addDevice(u"light 12"_s);
    goOnLine();
    EXPECT_EQ(driver.Status_ACT(), 0);

    driver.SendACTExtTAG(u"*1*1*11##*#1*1##"_s, 1, u"ILL,1,1"_s);
    ASSERT_TRUE(waitUntil([&] { return answers.size() == 4 && events.size() == 1; }));
    EXPECT_THAT(answers,
        ElementsAre(Answer{u"*1*1*11##"_s, u"*#*1##"_s, u"ILL,1,1"_s},
            Answer{u"*#1*1##"_s, u"*1*1*11##"_s, u"ILL,1,1"_s},
            Answer{u"*#1*1##"_s, u"*1*0*12##"_s, u"ILL,1,1"_s},
            Answer{u"*#1*1##"_s, u"*#*1##"_s, u"ILL,1,1"_s}));
    EXPECT_EQ(events.first(), u"*1*1*11##");

    EXPECT_NE(driver.Status_ACT(), 0);
    clock.advance(30'000);
    EXPECT_EQ(driver.Status_ACT(), 0) << "an idle command session takes up a place on the gateway";
    EXPECT_TRUE(isAnswering());
}

TEST_F(VelkDriverTest, ServesUrgentQueuesFirstAndKeepsEachFramesServiceType)
{
    goOnLine();
    driver.SendACTExtTAG(u"*#13**10##"_s, 3, {}); // Opens the session, but others are more urgent.
    driver.SendACTExtTAG(u"*#13**11##"_s, 3, {});
    driver.ACTServiceType = 9;
    driver.SendACTExtTAG(u"*#13**12##"_s, 2, {});
    driver.ACTServiceType = 0;
    driver.SendACTExtTAG(u"*#13**13##"_s, 1, {});
    ASSERT_TRUE(isAnswering());
    EXPECT_THAT(heard,
        ElementsAre(
            u"*#13**13##"_s, u"*#13**12##"_s, u"*#13**10##"_s, u"*#13**11##"_s, u"*#13**15##"_s));
    EXPECT_THAT(told.filter(u"service type"_s),
        ElementsAre(u"session open, service type 0"_s, u"session open, service type 9"_s,
            u"session open, service type 0"_s));
}

TEST_F(VelkDriverTest, AClickWaitsForAnOlderOneOnlyWhereBothReachTheSameDevice)
{
    for (const QString &device :
        {u"light 11"_s, u"shutter 21"_s, u"scenariomodule 31"_s, u"heating"_s, u"camera 1"_s})
        ASSERT_EQ(gateway.addDevice(device), QString());
    goOnLine();
    const QString lamps = u"*1*0*11##*1*0*12##*1*0*13##"_s;
    const struct
    {
        QString button; ///< Three frames that wait already.
        QString click;
        int place; ///< So many of them go first.
    } cases[] = {
        {lamps, u"*1*1*12##"_s, 2},
        {lamps, u"*#1*12*#1*150*255##"_s, 2},
        {lamps, u"*#1*12##"_s, 3},
        {lamps, u"*1*1*1##"_s, 3},
        {lamps, u"*0*1*21##"_s, 3},
        {lamps, u"*2*0*12##"_s, 0},
        {u"*1*0*0##*1*0*13##*4*303*#0##"_s, u"*1*1*12##"_s, 1},
        {u"*1*0*11##*1*0*#2##*1*0*13##"_s, u"*1*1*12##"_s, 2},
        {u"*1*0*11##*1*0*00##*1*0*13##"_s, u"*1*1*02##"_s, 2},
        {u"*1*0*12#4#01##*1*0*14##*1*0*13##"_s, u"*1*1*0112##"_s, 0},
        {u"*1*0*11##*1*0*14##*0*2*31##"_s, u"*2*0*12##"_s, 3},
        {u"*6*0*4001##*1*0*14##*1*0*13##"_s, u"*6*0*4002##"_s, 1},
    };
    for (const auto &[button, click, place] : cases) {
        SCOPED_TRACE(qPrintable(button + u' ' + click));
        clock.advance(30'000); // All wait for a new session.
        heard.clear();
        driver.SendACTExtTAG(button, 2, {});
        driver.SendACTExtTAG(click, 1, {});
        ASSERT_TRUE(isAnswering());
        EXPECT_EQ(heard.indexOf(click), place) << qPrintable(heard.join(u' '));
    }

    // A click that waits holds up no other.
    clock.advance(30'000);
    heard.clear();
    driver.SendACTExtTAG(lamps, 2, {});
    driver.SendACTExtTAG(u"*1*1*12##*2*0*21##"_s, 1, {});
    ASSERT_TRUE(isAnswering());
    EXPECT_EQ(heard.first(), u"*2*0*21##");
}

TEST_F(VelkDriverTest, RepeatsARefusedFrameTwiceAndDeliversTheLastRefusal)
{
    goOnLine();
    gateway.behaviour = Behaviour::Refusing;
    driver.SendACTExtTAG(u"*1*1*11##"_s, 1, u"A"_s);
    const qint64 start = Clock::monotonic();
    ASSERT_TRUE(passUntil([&] { return !answers.isEmpty(); }, 20));
    EXPECT_GE(Clock::monotonic() - start, 400);
    EXPECT_EQ(heard.size(), 3);
    EXPECT_THAT(answers, ElementsAre(Answer{u"*1*1*11##"_s, u"*#*0##"_s, u"A"_s}));
    gateway.behaviour = Behaviour::Normal;
    EXPECT_TRUE(isAnswering());
}

TEST_F(VelkDriverTest, GoesOnWhileARefusedRequestWaitsForItsNextTry)
{
    gateway.addDevice(u"light 11"_s);
    goOnLine();
    gateway.behaviour = Behaviour::Refusing;
    driver.SendACTExtTAG(u"*#1*11##"_s, 3, u"A"_s);
    ASSERT_TRUE(waitUntil([&] { return !answers.isEmpty(); }));
    gateway.behaviour = Behaviour::Normal;
    EXPECT_TRUE(isAnswering());
    EXPECT_THAT(heard, ElementsAre(u"*#1*11##"_s, u"*#13**15##"_s));

    gateway.behaviour = Behaviour::Refusing;
    clock.advance(200);
    ASSERT_TRUE(waitUntil([&] { return heard.size() == 3; }));
    gateway.behaviour = Behaviour::Normal;
    ASSERT_TRUE(isAnswering());
    clock.advance(1999);
    ASSERT_TRUE(isAnswering());
    EXPECT_EQ(heard.count(u"*#1*11##"_s), 2);
    clock.advance(1);
    ASSERT_TRUE(waitUntil([&] { return answers.last().sent == u"*#1*11##"; }));
    EXPECT_EQ(answers.count({u"*#1*11##"_s, u"*#*0##"_s, u"A"_s}), 1);
    EXPECT_EQ(answers.count({u"*#1*11##"_s, u"*1*0*11##"_s, {}}), 1)
        << "whoever asked has gone on, but the lamp's state is news";
}

TEST_F(VelkDriverTest, KeepsTheOrderOfRefusedCommandsWhileRequestsGoOn)
{
    gateway.addDevice(u"light 11"_s);
    goOnLine();
    gateway.behaviour = Behaviour::Refusing;
    driver.SendACTExtTAG(u"*1*1*11##"_s, 2, {});
    ASSERT_TRUE(waitUntil([&] { return heard.size() == 1; }));
    gateway.behaviour = Behaviour::Normal;
    driver.SendACTExtTAG(u"*1*0*11##*#1*11##*1*1*11##"_s, 1, u"A"_s);
    EXPECT_TRUE(isAnswering());
    EXPECT_THAT(events, IsEmpty());
    EXPECT_FALSE(heard.contains(u"*#1*11##"_s)) << "it would bring the state before the click";
    clock.advance(200);
    ASSERT_TRUE(waitUntil([&] { return events.size() == 3; }));
    EXPECT_THAT(events, ElementsAre(u"*1*1*11##"_s, u"*1*0*11##"_s, u"*1*1*11##"_s));
    EXPECT_TRUE(answers.contains({u"*#1*11##"_s, u"*1*0*11##"_s, u"A"_s}));
}

TEST_F(VelkDriverTest, ACommandWaitsHalfASecondForADeviceThatNeverAnswers)
{
    gateway.addDevice(u"light 11"_s);
    gateway.addDevice(u"mute 15"_s);
    goOnLine();
    const auto isAsked = [&](int times) {
        return waitUntil([&] { return heard.count(u"*#1*15##"_s) == times; });
    };
    driver.SendACTExtTAG(u"*#1*15##"_s, 3, u"A"_s);
    ASSERT_TRUE(isAsked(1));
    clock.advance(100);
    driver.SendACTExtTAG(u"*1*1*11##"_s, 1, {});
    clock.advance(399);
    EXPECT_FALSE(told.contains(u"session closed"_s));
    clock.advance(1);
    ASSERT_TRUE(waitUntil([&] { return events.size() == 1; }));
    EXPECT_EQ(gateway.sessionCount(), 2) << "the monitor session and one for commands";

    clock.advance(599);
    EXPECT_TRUE(isAnswering()) << "other requests needn't wait until the operator is done";
    EXPECT_TRUE(isAsked(1));
    clock.advance(1);
    ASSERT_TRUE(isAsked(2));
    clock.advance(2000);
    driver.SendACTExtTAG(u"*1*0*11##"_s, 1, {});
    clock.advance(0);
    ASSERT_TRUE(waitUntil([&] { return events.size() == 2; })) << "it was silent long enough";

    // An operator who never rests must not keep the one who asked waiting for ever.
    for (int i = 0; i < 15; ++i) {
        driver.SendACTExtTAG(u"*1*1*11##"_s, 1, {});
        clock.advance(900);
        ASSERT_TRUE(waitUntil([&] { return events.size() == 3 + i; }));
    }
    EXPECT_THAT(errors, ElementsAre(std::pair<int, QString>(VELK_Prot::NoAnswer, u"*#1*15##"_s)));
    EXPECT_EQ(heard.count(u"*1*1*11##"_s), 16);
}

TEST_F(VelkDriverTest, AClickBreaksNothingOffForGood)
{
    gateway.addDevice(u"light 11"_s);
    gateway.addDevice(u"mute 0 system=13"_s);
    goOnLine();
    const QString question = u"*1013*13#1#127*0##"_s; // Whether the gateway manages something.
    driver.SendACTExtTAG(question, 3, u"KO,1,127"_s);
    ASSERT_TRUE(waitUntil([&] { return heard.size() == 1; }));
    driver.SendACTExtTAG(u"*1*1*11##"_s, 1, {});
    clock.advance(500);
    ASSERT_TRUE(waitUntil([&] { return events.size() == 1; }));
    clock.advance(500);
    ASSERT_TRUE(waitUntil([&] { return heard.size() == 3; }));
    EXPECT_EQ(heard.last(), question);
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(VelkDriverTest, ALessonIsNotEndedByAQuestionThatItHasBrokenOff)
{
    gateway.addDevice(u"light 11"_s);
    gateway.addDevice(u"mute 15"_s);
    goOnLine();
    for (const QString &tag : {u"A"_s, QString()}) {
        SCOPED_TRACE(qPrintable(tag));
        told.clear();
        events.clear();
        driver.ACTServiceType = 0;
        driver.SendACTExtTAG(u"*#1*15##"_s, 3, tag);
        ASSERT_TRUE(waitUntil([&] { return heard.endsWith(u"*#1*15##"_s); }));
        driver.ACTServiceType = 9;
        for (int click = 1; click <= 2; ++click) {
            driver.SendACTExtTAG(u"*1*1*11##"_s, 1, {});
            clock.advance(500);
            ASSERT_TRUE(waitUntil([&] { return events.size() == click; }));
            clock.advance(2000);
            // Nobody else would repeat one without a tag.
            ASSERT_TRUE(waitUntil([&] { return tag == u"A" || heard.endsWith(u"*#1*15##"_s); }));
        }
        EXPECT_EQ(told.count(u"session open, service type 0"_s), 1);
        EXPECT_EQ(told.count(u"session open, service type 9"_s), tag == u"A" ? 1 : 2);
    }
}

TEST_F(VelkDriverTest, OnlyAGatewayThatDoesntListenMakesFramesOld)
{
    gateway.addDevice(u"light 11"_s);
    gateway.addDevice(u"mute 15"_s);
    goOnLine();
    gateway.behaviour = Behaviour::Slow;
    for (int i = 0; i < 13; ++i)
        driver.SendACTExtTAG(u"*#1*11##"_s, 3, {});
    ASSERT_TRUE(passUntil([&] { return heard.size() == 12; }));
    driver.SendACTExtTAG(u"*1*1*11##"_s, 1, {});
    ASSERT_TRUE(passUntil([&] { return heard.count(u"*#1*11##"_s) == 14; }));
    EXPECT_THAT(errors, IsEmpty()) << "a click drops no question that waits for its turn";

    gateway.behaviour = Behaviour::Normal;
    ASSERT_TRUE(passUntil([&] { return answers.size() == 27; }));
    driver.SendACTExtTAG(u"*#1*15##"_s, 3, u"A"_s);
    ASSERT_TRUE(waitUntil([&] { return heard.last() == u"*#1*15##"; }));
    driver.SendACTExtTAG(u"*1*0*11##"_s, 1, {});
    gateway.behaviour = Behaviour::Silent;
    clock.advance(9999);
    EXPECT_THAT(errors, IsEmpty());
    clock.advance(1);
    EXPECT_THAT(errors, ElementsAre(std::pair<int, QString>(VELK_Prot::NotSent, u"*1*0*11##"_s)));
}

TEST_F(VelkDriverTest, AConsoleThatAsksASlowGatewayForAYearHoldsUpNoClick)
{
    for (const QString &device :
        {u"meter 1"_s, u"light 51"_s, u"light 52"_s, u"heating"_s, u"zone 3"_s})
        ASSERT_EQ(gateway.addDevice(device), QString());
    goOnLine();
    gateway.behaviour = Behaviour::Slow;
    const QString button = u"*1*1*51##*1*1*52##"_s;
    driver.SendACTExtTAG(button, 2, {});
    for (int month = 1; month <= 12; ++month)
        driver.SendACTExtTAG(u"*#18*51*52#25#%1##"_s.arg(month), 1, {});
    ASSERT_TRUE(passUntil([&] { return heard.size() == 4; }));
    EXPECT_EQ(heard.mid(0, 2).join(QString()), button);

    // The last one is a click in the heating console, which goes step by step.
    for (const QString &click : {u"*1*0*51##"_s, u"*4*40*3##*#4*3##*4*311*#3##"_s}) {
        SCOPED_TRACE(qPrintable(click));
        const qsizetype before = heard.size();
        const qint64 clickedAt = Clock::monotonic();
        driver.SendACTExtTAG(click, 2, {});
        ASSERT_TRUE(passUntil([&] { return click.endsWith(heard.last()); }));
        EXPECT_LT(Clock::monotonic() - clickedAt, 10'000);
        EXPECT_EQ(heard.mid(before).join(QString()), click);
    }
    EXPECT_TRUE(passUntil([&] {
        return std::ranges::count_if(answers, [](const Answer &answer) {
            return answer.sent.startsWith(u"*#18") && answer.received == u"*#*1##";
        }) == 12;
    })) << "and each month is told";
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(VelkDriverTest, OneLostAnswerDropsNothingElse)
{
    gateway.addDevice(u"meter 1"_s);
    gateway.addDevice(u"light 11"_s);
    goOnLine();
    for (const QString &frame : {u"*#18*51*53##"_s, u"*1*1*11##"_s}) {
        SCOPED_TRACE(qPrintable(frame));
        heard.clear();
        gateway.behaviour = Behaviour::Slow;
        driver.SendACTExtTAG(frame.repeated(15), 1, {});
        ASSERT_TRUE(passUntil([&] { return heard.size() == 12; }));
        gateway.behaviour = Behaviour::Silent;
        ASSERT_TRUE(passUntil([&] { return heard.size() == 13; }));
        gateway.behaviour = Behaviour::Slow;
        const int last = frame.startsWith(u"*#") ? 16 : 15; // Only a question is repeated.
        EXPECT_TRUE(passUntil([&] { return heard.size() == last; }));
    }
    EXPECT_THAT(errors, ElementsAre(std::pair<int, QString>(VELK_Prot::NoAnswer, u"*1*1*11##"_s)));
}

TEST_F(VelkDriverTest, ADeviceThatNeverAnswersIsWaitedForOnce)
{
    gateway.addDevice(u"mute 112 system=18"_s);
    gateway.addDevice(u"light 11"_s);
    goOnLine();
    for (const QString &question : {u"*#18*112*250##"_s, u"*#18*112*212##"_s, u"*#1*11##"_s})
        driver.SendACTExtTAG(question, 3, u"A"_s);
    ASSERT_TRUE(waitUntil([&] { return heard.size() == 1; }));
    clock.advance(5000);
    ASSERT_TRUE(waitUntil([&] { return answers.size() == 2; }));
    EXPECT_THAT(errors,
        ElementsAre(std::pair<int, QString>(VELK_Prot::NoAnswer, u"*#18*112*250##"_s),
            std::pair<int, QString>(VELK_Prot::NotSent, u"*#18*112*212##"_s)));
    EXPECT_THAT(heard, ElementsAre(u"*#18*112*250##"_s, u"*#1*11##"_s));
}

TEST_F(VelkDriverTest, AsksASilentGatewayAgainButNeverRepeatsACommand)
{
    gateway.addDevice(u"light 11"_s);
    goOnLine();
    ASSERT_TRUE(isAnswering());
    heard.clear();

    gateway.behaviour = Behaviour::Silent;
    driver.SendACTExtTAG(u"*1*1*11##"_s, 1, {});
    ASSERT_TRUE(waitUntil([&] { return heard.size() == 1; }));
    gateway.behaviour = Behaviour::Normal;
    clock.advance(8000); // Its confirmation by the system comes a moment late.
    EXPECT_THAT(errors, ElementsAre(std::pair<int, QString>(VELK_Prot::NoAnswer, u"*1*1*11##"_s)));

    ASSERT_TRUE(isAnswering());
    gateway.behaviour = Behaviour::Silent;
    driver.SendACTExtTAG(u"*#1*11##"_s, 3, {});
    ASSERT_TRUE(waitUntil([&] { return heard.last() == u"*#1*11##"; }));
    gateway.behaviour = Behaviour::Normal;
    clock.advance(5000);
    ASSERT_TRUE(waitUntil([&] { return answers.last().sent == u"*#1*11##"; }));

    EXPECT_EQ(heard.count(u"*1*1*11##"_s), 1);
    EXPECT_EQ(heard.count(u"*#1*11##"_s), 2);
    EXPECT_EQ(errors.size(), 1);
    EXPECT_THAT(onLine, IsEmpty()) << "the monitor session is another one";
}

TEST_F(VelkDriverTest, ASceneLosesNoLampWhenTheGatewayEndsItsSessions)
{
    QStringList scene;
    for (int lamp = 11; lamp < 19; ++lamp) {
        gateway.addDevice(u"light %1"_s.arg(lamp));
        scene.append(u"*1*1*%1##"_s.arg(lamp));
    }
    goOnLine();
    gateway.behaviour = Behaviour::Leaving;
    ASSERT_TRUE(isAnswering()); // A run begins with questions, which tell what it does.
    ASSERT_TRUE(waitUntil([&] { return driver.Status_ACT() == 0; }));
    heard.clear();
    driver.SendACTExtTAG(scene.join(QString()), 1, {});
    EXPECT_TRUE(waitUntil([&] { return heard.size() + errors.size() == scene.size(); }));
    EXPECT_EQ(heard, scene);
}

TEST_F(VelkDriverTest, AGatewayThatHasEndedOneSessionKeepsTheOthers)
{
    gateway.addDevice(u"light 11"_s);
    gateway.addDevice(u"missing 15"_s);
    goOnLine();
    // It ends one when it refuses a question, later one since it needs the place for somebody else.
    for (const QString &last : {u"*#1*15##"_s, u"*#1*11##"_s}) {
        SCOPED_TRACE(qPrintable(last));
        gateway.behaviour = Behaviour::Leaving;
        driver.SendACTExtTAG(last, 3, u"A"_s);
        ASSERT_TRUE(waitUntil([&] { return heard.endsWith(last) && driver.Status_ACT() == 0; }));
        gateway.behaviour = Behaviour::Normal;
        told.clear();
        driver.SendACTExtTAG(u"*1*1*11##"_s.repeated(8), 1, {});
        ASSERT_TRUE(isAnswering());
        EXPECT_EQ(told.count(u"session open, service type 0"_s), 1);
    }
}

TEST_F(VelkDriverTest, AnIdleSessionLeavesItsPlaceToOtherPanels)
{
    gateway.addDevice(u"light 11"_s);
    gateway.addDevice(u"scenariomodule 19"_s);
    goOnLine();
    const struct
    {
        int serviceType;
        QString first;
        int patience;
    } cases[] = {
        {0, u"*1*1*11##"_s, 2000},
        {9, u"*#13**15##"_s, 2000},
        // Whoever teaches a scenario module may think for a while about what comes next.
        {9, u"*1*1*11##"_s, 30'000},
        {9, u"*0*41#1*19##"_s, 2000},
    };
    for (const auto &[serviceType, first, patience] : cases) {
        SCOPED_TRACE(qPrintable(QString::number(serviceType) + first));
        driver.ACTServiceType = serviceType;
        driver.SendACTExtTAG(first, 1, {});
        ASSERT_TRUE(isAnswering());
        clock.advance(patience - 1);
        EXPECT_NE(driver.Status_ACT(), 0) << "the next click may come soon";
        clock.advance(1);
        EXPECT_EQ(driver.Status_ACT(), 0);
    }
}

TEST_F(VelkDriverTest, ACommandThatTheGatewayRepeatsTellsNoState)
{
    gateway.addDevice(u"light 11"_s);
    gateway.addDevice(u"light 12"_s);
    goOnLine();
    const QString scene = u"*1*1*11##*1*0*12##"_s;
    for (const auto when : {Qt::DirectConnection, Qt::QueuedConnection}) {
        SCOPED_TRACE(when == Qt::DirectConnection ? "before it accepts it" : "afterwards");
        const auto repeating = QObject::connect(
            &gateway, &SimulatedGateway::frameReceived, &gateway,
            [&](const QString &frame) {
                if (scene.contains(frame))
                    gateway.sendRaw(frame.toLatin1());
            },
            when);
        driver.SendACTExtTAG(scene, 1, u"A"_s);
        ASSERT_TRUE(waitUntil([&] { return answers.size() == 2; }));
        gateway.sendRaw("*1*0*13##"); // The late answer to a question.
        ASSERT_TRUE(waitUntil([&] { return answers.size() == 3; }));
        EXPECT_TRUE(answers
            == QList({Answer{u"*1*1*11##"_s, u"*#*1##"_s, u"A"_s},
                Answer{u"*1*0*12##"_s, u"*#*1##"_s, u"A"_s}, Answer{{}, u"*1*0*13##"_s, {}}}));
        QObject::disconnect(repeating);
        answers.clear();
    }
    driver.SendACTExtTAG(u"*1*1*11##*#1*11##"_s, 1, {});
    ASSERT_TRUE(isAnswering());
    EXPECT_TRUE(answers.contains({u"*#1*11##"_s, u"*1*1*11##"_s, {}})) << "this was asked";
}

TEST_F(VelkDriverTest, CarriesOutACommandAlthoughTheSessionIsToClose)
{
    gateway.addDevice(u"light 11"_s);
    goOnLine();
    ASSERT_TRUE(isAnswering());
    driver.SendACTExtTAG(u"*1*1*11##"_s, 1, {});
    driver.SendACTExtTAG(u"*#1*11##"_s, 3, {});
    driver.CloseACT();
    EXPECT_TRUE(isAnswering());
    EXPECT_THAT(events, ElementsAre(u"*1*1*11##"_s));
    EXPECT_THAT(errors, ElementsAre(std::pair<int, QString>(VELK_Prot::NotSent, u"*#1*11##"_s)));
}

TEST_F(VelkDriverTest, ARefusedServiceTypeHoldsUpNoCommand)
{
    gateway.addDevice(u"light 11"_s);
    goOnLine();
    driver.ACTServiceType = 7;
    driver.SendACTExtTAG(u"*#13**15##"_s, 3, u"PP,1,1"_s);
    driver.ACTServiceType = 0;
    driver.SendACTExtTAG(u"*1*1*11##"_s, 1, {});
    const qint64 start = Clock::monotonic();
    ASSERT_TRUE(passUntil([&] { return heard.contains(u"*1*1*11##"_s); }, 100));
    EXPECT_LT(Clock::monotonic() - start, 3000);

    driver.ACTServiceType = 7; // As after "Learn", at a gateway that can't teach.
    driver.SendACTExtTAG(u"*1*0*11##"_s, 1, {});
    EXPECT_TRUE(waitUntil([&] { return heard.contains(u"*1*0*11##"_s); }));
}

TEST_F(VelkDriverTest, AModuleAlsoLearnsWhatWaitsForAFullGateway)
{
    gateway.addDevice(u"light 11"_s);
    goOnLine();
    gateway.behaviour = Behaviour::Full;
    driver.ACTServiceType = 9;
    driver.SendACTExtTAG(u"*1*1*11##"_s, 1, {});
    ASSERT_TRUE(waitUntil([&] { return told.count(u"session refused: no session free"_s) == 2; }));
    gateway.behaviour = Behaviour::Normal;
    ASSERT_TRUE(passUntil([&] { return heard.contains(u"*1*1*11##"_s); }));
    EXPECT_THAT(told.filter(u"service type"_s), ElementsAre(u"session open, service type 9"_s));

    // Another panel leaves the place just after the refusal.
    ASSERT_TRUE(waitUntil([&] { return !answers.isEmpty(); }));
    driver.CloseACT();
    told.clear();
    gateway.behaviour = Behaviour::Full;
    const auto leave = [this](const QString &, const QString &event) {
        if (event.startsWith(u"session refused"))
            gateway.behaviour = Behaviour::Normal;
    };
    QObject::connect(&gateway, &SimulatedGateway::told, &gateway, leave);
    driver.SendACTExtTAG(u"*1*0*11##"_s, 1, {});
    ASSERT_TRUE(passUntil([&] { return heard.contains(u"*1*0*11##"_s); }));
    EXPECT_THAT(told.filter(u"service type"_s), ElementsAre(u"session open, service type 9"_s));
}

TEST_F(VelkDriverTest, OldCommandsDontComeLateFromAGatewayThatDidNotListen)
{
    goOnLine();
    const auto pass = [this](int milliseconds) {
        const qint64 end = Clock::monotonic() + milliseconds;
        passUntil([&] { return Clock::monotonic() >= end; }, 500);
    };
    for (const Behaviour deaf : {Behaviour::Full, Behaviour::Silent}) {
        ASSERT_TRUE(isAnswering());
        heard.clear();
        if (deaf == Behaviour::Full)
            driver.CloseACT();
        gateway.behaviour = deaf;
        driver.SendACTExtTAG(u"*1*1*11##"_s, 1, {});
        driver.SendACTExtTAG(u"*1*0*11##"_s, 1, {});
        driver.SendACTExtTAG(u"*#13**10##"_s, 3, {});
        driver.SendACTExtTAG(u"*#13**11##"_s, 3, u"ILL,1,1"_s);
        pass(14'000);
        gateway.behaviour = Behaviour::Normal;
        ASSERT_TRUE(passUntil(
            [&] {
                return answers.last() == Answer{u"*#13**11##"_s, u"*#*1##"_s, u"ILL,1,1"_s};
            },
            100))
            << "somebody still waits for this answer";
        EXPECT_FALSE(heard.contains(u"*1*0*11##"_s));
        EXPECT_FALSE(heard.contains(u"*#13**10##"_s));
        EXPECT_THAT(onLine, IsEmpty());
    }
}

TEST_F(VelkDriverTest, ACommandGrowsOldBehindOneThatStaysUnanswered)
{
    gateway.addDevice(u"mute 12"_s);
    goOnLine();
    gateway.behaviour = Behaviour::Full;
    driver.SendACTExtTAG(u"*1*1*12##*1*1*11##"_s, 1, {});
    const qint64 clickedAt = Clock::monotonic();
    passUntil([&] { return Clock::monotonic() - clickedAt >= 6000; });
    gateway.behaviour = Behaviour::Normal;
    ASSERT_TRUE(passUntil([&] { return heard.size() == 1; }));
    clock.advance(8000);
    ASSERT_TRUE(isAnswering());
    EXPECT_FALSE(heard.contains(u"*1*1*11##"_s));
}

TEST_F(VelkDriverTest, ForgetsOldCommandsWhileTheComputerSleeps)
{
    gateway.addDevice(u"light 11"_s);
    goOnLine();
    for (const bool isToldAtOnce : {true, false}) {
        SCOPED_TRACE(isToldAtOnce);
        const auto sleep = [&] {
            const QSignalBlocker silence(isToldAtOnce ? nullptr : &Sleep::instance());
            clock.sleep(60'000);
        };
        ASSERT_TRUE(isAnswering());
        heard.clear();
        driver.SendACTExtTAG(u"*1*1*11##*1*0*11##"_s, 1, {});
        ASSERT_TRUE(waitUntil([&] { return heard.size() == 1; }));
        sleep();
        EXPECT_EQ(driver.Status_ACT() == 0, isToldAtOnce) << "the system repeats what was sent";
        clock.advance(isToldAtOnce ? 5000 : 0);
        ASSERT_TRUE(isAnswering());
        EXPECT_THAT(heard, ElementsAre(u"*1*1*11##"_s, u"*#13**15##"_s));

        gateway.close();
        ASSERT_TRUE(waitUntil([&] { return onLine.endsWith(false); }));
        driver.SendACTExtTAG(u"*1*0*11##"_s, 1, {});
        sleep();
        ASSERT_TRUE(gateway.listen());
        clock.advance(5000);
        ASSERT_TRUE(waitUntil([&] { return onLine.endsWith(true); }));
        ASSERT_TRUE(isAnswering());
        EXPECT_FALSE(heard.contains(u"*1*0*11##"_s));
    }
}

TEST_F(VelkDriverTest, ComesBackWithAGatewayThatDiedAndForgetsOldCommands)
{
    gateway.addDevice(u"light 11"_s);
    goOnLine();
    gateway.behaviour = Behaviour::Refusing;
    driver.SendACTExtTAG(u"*1*1*11##"_s, 1, {});
    driver.SendACTExtTAG(u"*1*0*11##"_s, 1, {});
    ASSERT_TRUE(waitUntil([&] { return heard.size() == 1; }));

    gateway.behaviour = Behaviour::Normal;
    gateway.close();
    ASSERT_TRUE(waitUntil([&] { return onLine == QList{false}; }));
    driver.SendACTExtTAG(u"*#1*1##"_s, 3, {});
    clock.advance(4000);
    driver.SendACTExtTAG(u"*#1*11##"_s, 3, {});
    clock.advance(6000);
    EXPECT_THAT(errors, ElementsAre(std::pair<int, QString>(VELK_Prot::NotSent, u"*#1*1##"_s)));

    ASSERT_TRUE(gateway.listen());
    ASSERT_TRUE(passUntil([&] { return onLine == QList{false, true}; }, 100));
    ASSERT_TRUE(isAnswering());
    EXPECT_THAT(heard.mid(1),
        testing::Not(testing::Contains(testing::AnyOf(u"*1*1*11##"_s, u"*1*0*11##"_s))));
}

/// Takes every session and reads nothing, so that a test sees how each of them ends.
class DeafGateway : public QTcpServer
{
public:
    ~DeafGateway() override
    {
        for (const int session : std::as_const(sessions))
            ::close(session);
    }

    static void accept(int session) { send(session, "*#*1##", 6, 0); }

    /// Gives the error with which the session ended, 0 for an ordinary end.
    static int readToEnd(int session, QByteArray &heard)
    {
        std::array<char, 1024> buffer;
        ssize_t size = 0;
        while ((size = recv(session, buffer.data(), buffer.size(), MSG_DONTWAIT)) > 0)
            heard.append(buffer.data(), size);
        return size < 0 ? errno : 0;
    }

    /// Leaves nothing of the last session on this computer.
    void forgetLast()
    {
        const int session = sessions.takeLast();
        const linger atOnce{1, 0};
        setsockopt(session, SOL_SOCKET, SO_LINGER, &atOnce, sizeof atOnce);
        ::close(session);
    }

    QList<int> sessions;
    quint16 lastPort = 0; ///< Where on this computer the last session began.
    bool isFull = false;

protected:
    void incomingConnection(qintptr socket) override
    {
        sessions.append(int(socket));
        sockaddr_in address{};
        socklen_t size = sizeof address;
        getpeername(int(socket), reinterpret_cast<sockaddr *>(&address), &size);
        lastPort = ntohs(address.sin_port);
        accept(int(socket)); // It is ready,
        if (isFull)
            shutdown(int(socket), SHUT_RDWR);
        else
            accept(int(socket)); // and the session is open.
    }
};

TEST_F(VelkDriverTest, OnlyTheLastCommandOfARunMayArriveAfterTheSession)
{
    const struct
    {
        const char *what;
        std::function<void(int monitorSession)> end;
        int error;
    } cases[] = {
        {"no answer", [&](int) { clock.advance(5000); }, ECONNRESET},
        {"gateway lost",
            [&](int monitorSession) {
                shutdown(monitorSession, SHUT_RDWR);
                waitUntil([&] { return onLine.endsWith(false); });
            },
            ECONNRESET},
        {"end of the run", [&](int) { driver.CleanUpVELK(); }, 0},
    };
    for (const auto &[what, end, error] : cases) {
        SCOPED_TRACE(what);
        DeafGateway deaf;
        ASSERT_TRUE(deaf.listen(QHostAddress::LocalHost));
        driver.RemotePort = QString::number(deaf.serverPort());
        driver.InitVELK();
        ASSERT_TRUE(waitUntil([&] { return onLine.endsWith(true); }));
        driver.SendACTExtTAG(u"*1*1*11##"_s, 1, u"A"_s);
        ASSERT_TRUE(waitUntil([&] { return deaf.sessions.size() == 2; }));
        DeafGateway::accept(deaf.sessions.last());
        ASSERT_TRUE(waitUntil([&] { return !answers.isEmpty(); }));
        answers.clear();

        driver.SendACTExtTAG(u"*1*0*11##"_s, 1, {});
        end(deaf.sessions[0]);
        QByteArray heard;
        EXPECT_EQ(DeafGateway::readToEnd(deaf.sessions[1], heard), error);
        EXPECT_TRUE(error || heard.endsWith("*1*0*11##"));
    }
}

/// Only from the port of the old session can a gateway tell that it is over.
TEST_F(VelkDriverTest, ASessionWhoseEndGotLostKeepsNoPlaceAtTheGateway)
{
    DeafGateway deaf;
    const struct
    {
        const char *what;
        std::function<void()> end;
        bool mayHaveGotLost;
    } cases[] = {
        {"no answer", [&] { clock.advance(8000); }, true},
        {"idle",
            [&] {
                DeafGateway::accept(deaf.sessions.last());
                waitUntil([&] { return !answers.isEmpty(); });
                clock.advance(30'000);
                deaf.forgetLast();
            },
            true},
        {"ended by the gateway", [&] { shutdown(deaf.sessions.last(), SHUT_RDWR); }, false},
    };
    const auto isClosed = [&] { return driver.Status_ACT() == 0; };
    ASSERT_TRUE(deaf.listen(QHostAddress::LocalHost));
    driver.RemotePort = QString::number(deaf.serverPort());
    for (const auto &[what, end, mayHaveGotLost] : cases) {
        SCOPED_TRACE(what);
        deaf.isFull = false;
        onLine.clear();
        driver.InitVELK();
        ASSERT_TRUE(waitUntil([&] { return onLine.endsWith(true); }));
        quint16 old = 0;
        for (int session = 1; session <= 2; ++session) {
            answers.clear();
            driver.SendACTExtTAG(u"*1*1*11##"_s, 1, {});
            QByteArray heard;
            ASSERT_TRUE(waitUntil([&] {
                DeafGateway::readToEnd(deaf.sessions.last(), heard);
                return heard.endsWith("*1*1*11##");
            }));
            old = deaf.lastPort;
            end();
            ASSERT_TRUE(waitUntil(isClosed));
        }

        // An old connection to somebody else may hold the port.
        const bool isFree = QTcpSocket().bind(QHostAddress::LocalHost, old);
        deaf.isFull = true;
        driver.SendACTExtTAG(u"*1*1*11##"_s, 1, {});
        for (const bool isBack : {false, mayHaveGotLost && isFree, false}) {
            ASSERT_TRUE(waitUntil(isClosed));
            EXPECT_EQ(deaf.lastPort == old, isBack);
            clock.advance(1000);
        }
    }
}

TEST_F(VelkDriverTest, AWeakNetworkHasMoreTimeForACommand)
{
    DeafGateway deaf;
    ASSERT_TRUE(deaf.listen(QHostAddress::LocalHost));
    const int smallest = 1;
    setsockopt(int(deaf.socketDescriptor()), SOL_SOCKET, SO_RCVBUF, &smallest, sizeof smallest);
    driver.RemotePort = QString::number(deaf.serverPort());
    driver.InitVELK();
    ASSERT_TRUE(waitUntil([&] { return onLine.endsWith(true); }));
    // Most of it stays on its way until the gateway reads.
    const QString command = u"*1*1*"_s + QString(100'000, u'1') + u"##"_s;
    driver.SendACTExtTAG(command, 1, u"A"_s);
    std::array<char, 100> begin;
    ASSERT_TRUE(waitUntil([&] {
        return deaf.sessions.size() == 2
            && recv(deaf.sessions[1], begin.data(), begin.size(), MSG_PEEK | MSG_DONTWAIT) == 100;
    }));

    clock.advance(7900);
    EXPECT_THAT(errors, IsEmpty());
    QByteArray heard;
    ASSERT_TRUE(waitUntil([&] {
        DeafGateway::readToEnd(deaf.sessions[1], heard);
        return heard.endsWith("##") && heard.size() > command.size();
    }));
    DeafGateway::accept(deaf.sessions[1]);
    EXPECT_TRUE(waitUntil([&] { return answers == QList{Answer{command, u"*#*1##"_s, u"A"_s}}; }));
}

/// A network to which this thread may go, with another address of this computer or none. Its
/// sessions stay where they began.
class OtherNetwork
{
public:
    explicit OtherNetwork(in_addr_t address) : m_home(current())
    {
        if (unshare(CLONE_NEWNET) != 0)
            return; // Only root may do so.
        m_other = current();
        const int control = socket(AF_INET, SOCK_DGRAM, 0);
        ifreq loopback{{"lo"}, {}};
        loopback.ifr_flags = IFF_UP;
        ioctl(control, SIOCSIFFLAGS, &loopback);
        // In place of 127.0.0.1, which the device has got by itself.
        setAddress(loopback.ifr_addr, address);
        ioctl(control, SIOCSIFADDR, &loopback);
        if (address != INADDR_ANY) {
            setAddress(loopback.ifr_netmask, INADDR_BROADCAST);
            ioctl(control, SIOCSIFNETMASK, &loopback);
            rtentry way{};
            setAddress(way.rt_dst, INADDR_LOOPBACK);
            way.rt_flags = RTF_UP | RTF_HOST;
            way.rt_dev = loopback.ifr_name;
            ioctl(control, SIOCADDRT, &way);
        }
        close(control);
        leave();
    }
    ~OtherNetwork()
    {
        leave();
        close(m_home);
        close(m_other);
    }

    bool enter() const { return setns(m_other, CLONE_NEWNET) == 0; }
    void leave() const { setns(m_home, CLONE_NEWNET); }

private:
    static int current() { return open("/proc/thread-self/ns/net", O_RDONLY | O_CLOEXEC); }
    static void setAddress(sockaddr &place, in_addr_t address)
    {
        reinterpret_cast<sockaddr_in &>(place) = {AF_INET, 0, {htonl(address)}, {}};
    }

    int m_home;
    int m_other = -1;
};

TEST_F(VelkDriverTest, ASessionEndsWhenOnlyAnotherAddressOfThisComputerLeadsToTheGateway)
{
    goOnLine();
    const OtherNetwork none(INADDR_ANY);
    const OtherNetwork other(INADDR_LOOPBACK + 1);
    if (!none.enter())
        GTEST_SKIP() << "only root can take the address away";
    clock.advance(5000);
    none.leave();
    gateway.report(u"*5*15*#1##"_s);
    EXPECT_TRUE(waitUntil([&] { return events.size() == 1; })) << "the address came back";

    other.enter();
    clock.advance(1000);
    other.leave();
    clock.advance(1000);
    other.enter();
    clock.advance(1000);
    EXPECT_THAT(onLine, IsEmpty()) << "one that is renewed is away for a moment";
    clock.advance(1000);
    EXPECT_THAT(onLine, ElementsAre(false));
    other.leave();
    clock.advance(5000);
    EXPECT_TRUE(waitUntil([&] { return onLine.endsWith(true); }));
}

TEST_F(VelkDriverTest, WaitsAMinuteAfterAWrongPassword)
{
    gateway.close();
    SimulatedGateway guarded(u"gateway 127.0.0.1 password=12345"_s);
    ASSERT_TRUE(guarded.listen());
    QStringList refused;
    QObject::connect(
        &guarded, &SimulatedGateway::told, &guarded, [&](const QString &, const QString &event) {
            if (event.contains(u"wrong password"))
                refused.append(event);
        });
    driver.RemotePort = QString::number(guarded.port());
    driver.PwdVelk = u"54321"_s;
    driver.InitVELK();
    ASSERT_TRUE(waitUntil([&] { return errors.size() == 1; }));
    EXPECT_EQ(errors.first().first, VELK_Prot::WrongPassword);
    clock.advance(59'000);
    EXPECT_EQ(guarded.sessionCount(), 0);
    clock.advance(1000);
    ASSERT_TRUE(waitUntil([&] { return errors.size() == 2; }));
    EXPECT_EQ(refused.size(), 2);
    EXPECT_THAT(onLine, IsEmpty());

    driver.PwdVelk = u"12345"_s;
    driver.InitVELK();
    EXPECT_TRUE(waitUntil([&] { return onLine == QList{true}; }));
}

TEST_F(VelkDriverTest, SurvivesWhateverAGatewaySends)
{
    goOnLine();
    gateway.sendRaw("*1*1*1");
    gateway.sendRaw("1#");
    gateway.sendRaw("#*1*0*11##*1*");
    ASSERT_TRUE(waitUntil([&] { return events.size() == 2; }));
    EXPECT_THAT(events, ElementsAre(u"*1*1*11##"_s, u"*1*0*11##"_s));

    const QByteArrayList rubbish = {QByteArray(10'000'000, '1'), "*1*\x01*11##", "\xC3\xA4##"};
    for (const QByteArray &bytes : rubbish) {
        onLine.clear();
        gateway.sendRaw(bytes);
        ASSERT_TRUE(waitUntil([&] { return onLine == QList{false}; }));
        clock.advance(5000);
        ASSERT_TRUE(waitUntil([&] { return onLine == QList({false, true}); }));
    }
    EXPECT_EQ(events.size(), 2);

    gateway.behaviour = Behaviour::Trickling;
    driver.SendACTExtTAG(u"*#13**15##"_s, 3, {});
    EXPECT_TRUE(passUntil([&] { return answers.size() == 2; }, 20));
    EXPECT_EQ(answers.value(0).received, u"*#13**15*2##");
}

TEST_F(VelkDriverTest, MayBeStoppedRestartedOrDestroyedWhileItReports)
{
    goOnLine();
    const auto restart =
        QObject::connect(&driver, &VelkDriver::RxFrameMON, &driver, [&] { driver.InitVELK(); });
    gateway.sendRaw("*1*1*11##*1*0*11##");
    ASSERT_TRUE(waitUntil([&] { return onLine == QList({false, true}); }));
    EXPECT_EQ(events.size(), 1) << "nothing of the old session may arrive after its end";
    QObject::disconnect(restart);

    auto *shortLived = new VelkDriver;
    shortLived->RemotePort = driver.RemotePort;
    bool isGone = false;
    QObject::connect(shortLived, &VelkDriver::RxFrameACTTAG, &driver, [&] {
        delete shortLived;
        isGone = true;
    });
    shortLived->InitVELK();
    shortLived->SendACTExtTAG(u"*#13**15##"_s, 3, u"A"_s);
    EXPECT_TRUE(waitUntil([&] { return isGone; }));
    EXPECT_TRUE(isAnswering());
}

TEST_F(VelkDriverTest, LogsTheConversationWithoutItsSecrets)
{
    const QTemporaryDir folder;
    SimulatedGateway guarded(u"gateway 127.0.0.1 password=12345"_s);
    ASSERT_TRUE(guarded.listen());
    QString gatewaysLog;
    QObject::connect(&guarded, &SimulatedGateway::told, &guarded,
        [&](const QString &session, const QString &event) {
            gatewaysLog += session + event + u'\n';
        });
    driver.Logging = true;
    driver.PathLog = folder.path();
    driver.RemotePort = QString::number(guarded.port());
    driver.PwdVelk = u"12345"_s;
    QString log;
    QObject::connect(&driver, &VelkDriver::LoggingMessage, &driver,
        [&](const QDateTime &, const QString &line) { log += line + u'\n'; });
    driver.InitVELK();
    ASSERT_TRUE(isAnswering());
    guarded.behaviour = Behaviour::Silent;
    driver.SendACTExtTAG(u"*1*1*11##"_s, 1, {});
    ASSERT_TRUE(passUntil([&] { return !errors.isEmpty(); }));
    driver.CleanUpVELK();

    QFile file(folder.filePath(u"VELK_04052026.LOG"_s));
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    const QString written = QString::fromUtf8(file.readAll());
    EXPECT_TRUE(log.contains(u"ACT\t127.0.0.1\tsent *#13**15##")) << qPrintable(log);
    EXPECT_TRUE(written.contains(u"ACT\t127.0.0.1\treceived *#13**15*2##"));
    EXPECT_TRUE(written.contains(u"ACT\t127.0.0.1\tgiven up *1*1*11##"));
    static const QRegularExpression secret(u"12345|[0-9a-f]{32}"_s);
    for (const QString &text : {log, written, gatewaysLog})
        EXPECT_FALSE(text.contains(secret)) << qPrintable(text);
}

TEST(VelkDriversTest, KeepAHundredGatewaysOnLine)
{
    std::vector<std::unique_ptr<SimulatedGateway>> gateways;
    std::vector<std::unique_ptr<VelkDriver>> drivers;
    int onLine = 0;
    for (int i = 1; i <= 100; ++i) {
        gateways.push_back(
            std::make_unique<SimulatedGateway>(u"gateway 127.0.0.%1 password=%1"_s.arg(i)));
        ASSERT_TRUE(gateways.back()->listen());
        drivers.push_back(std::make_unique<VelkDriver>());
        VelkDriver &driver = *drivers.back();
        driver.RemoteHost = gateways.back()->address().toString();
        driver.RemotePort = QString::number(gateways.back()->port());
        driver.PwdVelk = QString::number(i);
        QObject::connect(&driver, &VelkDriver::ChangeStatus, &driver,
            [&](int isOnline) { onLine += isOnline ? 1 : -1; });
        driver.InitVELK();
    }
    waitUntil([&] { return onLine == 100; });
    EXPECT_EQ(onLine, 100);
}
