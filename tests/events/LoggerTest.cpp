#include "events/Logger.h"

#include "../FullDisk.h"
#include "EventTest.h"

#include <QElapsedTimer>
#include <QFileInfo>

namespace {

/// The log of a run. The time is turned by hand.
class LoggerTest : public EventTest
{
protected:
    LoggerTest()
    {
        QObject::connect(&*log, &Logger::delayed, [this] { ++told; });
    }
    QString written()
    {
        return rows(u"SELECT DESCRI_PROVENIENZA FROM LISTA_EVENTI ORDER BY rowid"_s);
    }

    ManualClock clock;
    std::optional<Logger> log{*database};
    int told = 0;
};

} // namespace

TEST_F(LoggerTest, WaitsInOrderForADatabaseThatAnotherProgramHolds)
{
    Database other(path);
    Evento event;
    for (const QString &number : {u"1"_s, u"2"_s}) {
        other.run(u"BEGIN IMMEDIATE"_s);
        QElapsedTimer time;
        time.start();
        event.DESCRI_PROVENIENZA = number;
        for (int i = 0; i < 40; ++i)
            log->InsertEvent(event);
        EXPECT_LT(time.elapsed(), 1000) << "only the first one tries";
        clock.advance(5000);
        EXPECT_EQ(log->waiting().size(), 40);
        other.run(u"COMMIT"_s);
        event.DESCRI_PROVENIENZA = u"last"_s;
        log->InsertEvent(event);
        clock.advance(1000);
        EXPECT_EQ(log->waiting().size(), 0);
    }
    EXPECT_EQ(told, 82) << "each of them had to wait";
    const QStringList all = written().split(u' ');
    EXPECT_EQ(all.size(), 82);
    EXPECT_EQ(all.mid(39, 3), QStringList({u"1"_s, u"last"_s, u"2"_s}));
}

TEST_F(LoggerTest, KeepsTheAlarmsOfAFullDisk)
{
    {
        const FullDisk disk(int(QFileInfo(path + "-wal"_L1).size()));
        log->InsertEvent(alarm(1, u"burglar"_s));
        Evento information;
        for (int i = 0; i < Logger::MostWaiting; ++i)
            log->InsertEvent(information);
        log->InsertEvent(alarm(2, u"fire"_s));
        EXPECT_FALSE(log->writeWaiting());
        EXPECT_EQ(log->waiting().size(), Logger::MostWaiting);
        EXPECT_EQ(log->lost(), Logger::MostWaiting + 2);
    }
    EXPECT_EQ(log->waiting().last().DESCRI_PROVENIENZA, u"fire");
    clock.advance(1000);
    EXPECT_EQ(written().simplified(), u"burglar");
    EXPECT_EQ(states(), u"1 1");
    EXPECT_EQ(log->waiting().size(), Logger::MostWaiting - 100) << "the user isn't kept waiting";
}
