#include "events/OpenAlarms.h"

#include "EventTest.h"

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
    /// As a run does it; false when nothing was written.
    bool tell(Evento event) { return alarms->follow(event) && database->insert(event); }
    void startAnew() { alarms.emplace(*database); }

    std::optional<OpenAlarms> alarms{*database};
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
    Evento waiting = event(u"waiting"_s);
    EXPECT_TRUE(alarms->follow(waiting));
    EXPECT_TRUE(tell(event(u"written"_s)));
    EXPECT_EQ(alarms->count(), 2);

    EXPECT_TRUE(database->ACT_FORCE_RESET(1));
    EXPECT_EQ(alarms->count(), 1) << "nobody has seen the other one yet";
    EXPECT_TRUE(tell(event(u"written"_s))) << "a new one of the same device";
    EXPECT_TRUE(database->insert(waiting));
    EXPECT_EQ(alarms->count(), 2);
}

/// Earlier versions wrote no keys.
TEST_F(OpenAlarmsTest, AnAlarmWithoutKeyIsKnownByItsTexts)
{
    Evento old = alarm(1, QString(60, u'x'));
    ASSERT_TRUE(database->insert(old));
    startAnew();
    old.CHIAVE_ALLARME = u"lamp"_s;
    EXPECT_FALSE(tell(old)) << "it is the same one";
    EXPECT_EQ(alarms->count(), 1);
    EXPECT_TRUE(tell(event(u"lamp"_s, AlarmEnds)));
    EXPECT_EQ(states(), u"1 2");
}
