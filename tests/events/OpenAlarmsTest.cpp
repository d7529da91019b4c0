#include "events/OpenAlarms.h"

#include "EventTest.h"
#include "events/Logger.h"

class OpenAlarmsTest : public EventTest
{
protected:
    static Evento event(const QString &key, EventType type = AlarmStarts)
    {
        Evento event = alarm(0);
        event.CHIAVE_ALLARME = key;
        event.TIPO_EVENTO = type;
        return event;
    }
    /// As a run does it; false when it is no news.
    bool tell(Evento event)
    {
        const bool isNews = alarms->follow(event);
        if (isNews)
            log->InsertEvent(event);
        return isNews;
    }
    /// The program ends and starts again.
    void startAnew()
    {
        alarms.reset();
        log.reset();
        open(EventDatabase::ModeResidential);
        log.emplace(*database);
        alarms.emplace(*log);
    }

    ManualClock clock;
    std::optional<Logger> log{*database};
    std::optional<OpenAlarms> alarms{*log};
};

TEST_F(OpenAlarmsTest, AnAlarmEndsWithItsOwnDeviceInWhateverRun)
{
    EXPECT_TRUE(tell(event(u"flat 1"_s)));
    EXPECT_TRUE(tell(event(u"flat 2"_s)));
    EXPECT_FALSE(tell(event(u"flat 1"_s))) << "it goes on";
    EXPECT_FALSE(tell(event(u"flat 3"_s, AlarmEnds)));
    EXPECT_EQ(states(), u"1 1 1 1") << "equal texts don't make them one";

    startAnew();
    EXPECT_EQ(alarms->count(), 2);
    EXPECT_FALSE(tell(event(u"flat 2"_s)));
    Evento renamed = event(u"flat 1"_s, AlarmEnds);
    renamed.DESCRI_PROVENIENZA = u"Lampe"_s;
    EXPECT_TRUE(tell(renamed));
    EXPECT_EQ(states(), u"1 2 1 1");
    EXPECT_EQ(alarms->count(), 1);
}

TEST_F(OpenAlarmsTest, CountsWhatWaitsToBeWrittenAndWhatOperatorsReset)
{
    EXPECT_TRUE(tell(event(u"written"_s)));
    Database other(path);
    other.run(u"BEGIN IMMEDIATE"_s);
    EXPECT_TRUE(tell(event(u"waiting"_s)));
    EXPECT_EQ(alarms->count(), 2);
    alarms.emplace(*log);
    EXPECT_EQ(alarms->count(), 2) << "in the next run too";
    EXPECT_FALSE(tell(event(u"waiting"_s)));
    other.run(u"COMMIT"_s);

    EXPECT_TRUE(database->ACT_FORCE_RESET(1));
    EXPECT_EQ(alarms->count(), 1) << "nobody has seen the other one yet";
    EXPECT_TRUE(tell(event(u"written"_s))) << "a new one of the same device";
    clock.advance(1000);
    EXPECT_EQ(alarms->count(), 2);
    EXPECT_EQ(countOpen(), 2);
}

TEST_F(OpenAlarmsTest, AnAlarmThatWasResetHasAnEndAsWell)
{
    const auto ends = [this] {
        return rows(
            u"SELECT DATA_FINE_EVENTO IS NOT NULL FROM TRATTAMENTO_EVENTI ORDER BY rowid"_s);
    };
    for (const bool isAnew : {false, true}) {
        EXPECT_TRUE(tell(event(u"lamp"_s)));
        EXPECT_TRUE(database->ACT_FORCE_RESET(isAnew ? 4 : 1));
        if (isAnew)
            startAnew();
        EXPECT_EQ(alarms->count(), 0);
        EXPECT_FALSE(alarms->goesOn(u"lamp"_s));
        EXPECT_TRUE(tell(event(u"lamp"_s, AlarmEnds)));
        EXPECT_FALSE(tell(event(u"lamp"_s, AlarmEnds))) << "once";
        if (isAnew)
            break;
        EXPECT_EQ(ends(), u"1");

        // The device tells of it once more, which is a new alarm. They end together.
        EXPECT_TRUE(tell(event(u"lamp"_s)));
        EXPECT_TRUE(database->ACT_FORCE_RESET(2));
        EXPECT_TRUE(tell(event(u"lamp"_s)));
        EXPECT_EQ(alarms->count(), 1);
        startAnew();
        EXPECT_EQ(ends(), u"1 0 0");
        EXPECT_TRUE(tell(event(u"lamp"_s, AlarmEnds)));
        EXPECT_EQ(ends(), u"1 1 1");
        EXPECT_EQ(states(), u"1 3 1 3 1 2");
    }
    EXPECT_EQ(ends(), u"1 1 1 1");
}

/// What waits meanwhile may be the begin or end of an alarm that earlier runs have left open.
TEST_F(OpenAlarmsTest, LearnsLaterWhatItCouldntRead)
{
    EXPECT_TRUE(tell(event(u"hall"_s)));
    EXPECT_TRUE(tell(event(u"roof"_s)));
    alarms.reset();
    log.reset();
    database.reset();
    Database other(path);
    other.run(u"PRAGMA journal_mode=DELETE"_s).next();
    ASSERT_TRUE(other.run(u"BEGIN EXCLUSIVE"_s).isActive());
    startAnew();
    tell(event(u"hall"_s));
    tell(event(u"roof"_s, AlarmEnds));
    tell(event(u"door"_s, AlarmEnds));
    tell(event(u"door"_s));
    EXPECT_EQ(alarms->count(), 2);
    other.run(u"COMMIT"_s);

    clock.advance(1000);
    EXPECT_EQ(log->waiting().size(), 0);
    EXPECT_EQ(states(), u"1 1 1 2 1 1") << "the hall's is the old one, the roof's is over";
    EXPECT_EQ(alarms->count(), 2);
}

/// Earlier versions wrote no keys.
TEST_F(OpenAlarmsTest, AnAlarmWithoutKeyIsKnownByItsTexts)
{
    Evento old = alarm(1, u"01.02.03.04 "_s + QString(60, u'x'));
    ASSERT_TRUE(database->insert(old));
    startAnew();
    old.CHIAVE_ALLARME = u"lamp"_s;
    EXPECT_FALSE(tell(old)) << "it is the same one";
    EXPECT_EQ(alarms->count(), 1);
    startAnew();
    EXPECT_TRUE(tell(event(u"lamp"_s, AlarmEnds)));
    EXPECT_EQ(states(), u"1 2");

    EXPECT_TRUE(tell(event(u"010.0.0.01|lamp"_s)));
    startAnew();
    EXPECT_TRUE(tell(event(u"10.0.0.1|lamp"_s, AlarmEnds))) << "they kept zeros of addresses too";
}
