#include "../WaitUntil.h"
#include "EventTest.h"

#include <QElapsedTimer>
#include <QProcess>

#include <sys/syscall.h>
#include <unistd.h>

using Result = EventDatabase::Result;

namespace {
/// How often a thread beside the main one has had the disk hold an event.
std::atomic<int> secured;
}

/// Stands in for the system's own.
extern "C" int fdatasync(int file)
{
    const QString path = QFile::symLinkTarget(u"/proc/self/fd/%1"_s.arg(file));
    const int result = int(syscall(SYS_fdatasync, file));
    if (gettid() != getpid() && path.endsWith("-wal"_L1))
        ++secured;
    return result;
}

TEST_F(EventTest, AnAlarmIsTreatedStepByStep)
{
    ASSERT_TRUE(database->insert(alarm(1))) << database->lastError().toStdString();
    EXPECT_EQ(countOpen(), 1);
    EXPECT_EQ(states(), u"1 1");

    EXPECT_EQ(database->setState(1, InCharge, u"Called the electrician"_s), Result::Done);
    EXPECT_EQ(database->setState(1, Closed, {}), Result::AlarmGoesOn);
    EXPECT_FALSE(QFile::exists(path + EventDatabase::Suspicion))
        << "the next start would read it all";
    EXPECT_EQ(states(), u"2 1");
    ASSERT_TRUE(database->insert(endOf(1)));
    EXPECT_EQ(countOpen(), 0);
    EXPECT_TRUE(database->hasOpenTreatment());
    EXPECT_EQ(database->setState(1, Closed, u"New lamp"_s), Result::Done);
    EXPECT_EQ(states(), u"3 2");
    EXPECT_FALSE(database->hasOpenTreatment());
    EXPECT_EQ(
        rows(u"SELECT TIPO_EVENTO, STATO_ULTIMO_TRATT_VAR FROM LISTA_EVENTI ORDER BY rowid"_s),
        u"1 3 3 3 2 3 4 3")
        << "every event of the alarm shows its state";
    EXPECT_EQ(rows(u"SELECT NOTA FROM TRATTAMENTO_EVENTI"_s), u"New lamp");
    EXPECT_EQ(rows(u"SELECT DESCRI_CATEGORIA, DESCRI_TIPO_EVENTO FROM LISTA_EVENTI LIMIT 1"_s),
        u"Warning Alarm start");
}

TEST_F(EventTest, AForcedResetIsFinal)
{
    ASSERT_TRUE(database->insert(alarm(1)));
    ASSERT_TRUE(database->insert(alarm(2)));
    EXPECT_TRUE(database->ACT_FORCE_RESET(2));
    EXPECT_TRUE(database->ACT_FORCE_RESET(2)) << "it is over already";
    EXPECT_EQ(states(), u"1 1 1 3");
    ASSERT_TRUE(database->insert(endOf(2)));
    EXPECT_EQ(states(), u"1 1 1 3");
}

/// As the first start after an update may find it: another program writes at that moment.
TEST_F(EventTest, AnOldDatabaseGetsWhatItLacksAsSoonAsItCanBeWritten)
{
    ASSERT_TRUE(database->insert(alarm(1)));
    makeOld();
    Database other(path);
    ASSERT_TRUE(other.run(u"BEGIN EXCLUSIVE"_s).isActive());
    QElapsedTimer time;
    time.start();
    open(EventDatabase::ModeResidential);
    EXPECT_FALSE(database->insert(alarm(2)));
    EXPECT_FALSE(database->upgrade());
    EXPECT_FALSE(database->alarmsWithoutEnd());
    EXPECT_LT(time.elapsed(), 1000) << "the user would wait";
    other.run(u"ROLLBACK"_s);

    EXPECT_TRUE(database->upgrade());
    EXPECT_TRUE(database->insert(alarm(2)));
    EXPECT_EQ(countOpen(), 2);
    EXPECT_EQ(rows(u"SELECT DATA_EVENTO_TICK>0 FROM LISTA_EVENTI ORDER BY rowid"_s), u"0 1");
    EXPECT_EQ(rows(u"PRAGMA journal_mode"_s), u"wal");
}

TEST_F(EventTest, AnOldDatabaseWithADamagedPageStillTakesEvents)
{
    database->run(u"WITH RECURSIVE N(n) AS (SELECT 1 UNION ALL SELECT n+1 FROM N WHERE n<300) "
                  "INSERT INTO TRATTAMENTO_EVENTI (ID_TRATT_EVENTO, ID_LISTA_EVENTI, NOTA) "
                  "SELECT n, n, printf('Note %d', n) FROM N"_s);
    makeOld();
    QFile file(path);
    ASSERT_TRUE(file.open(QFile::ReadWrite));
    const qint64 inPage = file.readAll().indexOf("Note 150");
    file.seek(inPage - inPage % 4096);
    file.write("damaged");
    file.close();

    open(EventDatabase::ModeResidential);
    EXPECT_TRUE(database->insert(alarm(1)));
    EXPECT_TRUE(QFile::exists(path + EventDatabase::Suspicion)) << "its alarms can't be listed";
}

TEST_F(EventTest, AlarmsAreUnknownWhileAnotherProgramKeepsThemFromBeingRead)
{
    ASSERT_TRUE(database->insert(alarm(1)));
    EXPECT_EQ(rows(u"PRAGMA journal_mode=DELETE"_s), u"delete"); // As on some shares.
    Database other(path);
    ASSERT_TRUE(other.run(u"BEGIN EXCLUSIVE"_s).isActive());
    EXPECT_FALSE(database->alarmsWithoutEnd());
    other.run(u"ROLLBACK"_s);
    EXPECT_TRUE(database->upgrade());
    EXPECT_EQ(countOpen(), 1);
}

TEST_F(EventTest, APowerCutTakesNoEventAlong)
{
    for (int number = 1; number <= 3; ++number) {
        secured = 0;
        ASSERT_TRUE(database->insert(alarm(number)));
        EXPECT_TRUE(waitUntil([] { return secured == 1; })) << number;
    }
}

TEST_F(EventTest, NeedsLittleRoomBesideTheEvents)
{
    for (int i = 1; i <= 200; ++i)
        ASSERT_TRUE(database->insert(alarm(i)));
    EXPECT_LT(QFile(path + "-wal"_L1).size(), 700'000);
}

TEST_F(EventTest, WhatIsNoAlarmIsOnlyListed)
{
    Evento event;
    event.ID_EVENTO = u"nonsense'); DROP TABLE LISTA_EVENTI; --"_s;
    event.DESCRI_EVENTO = QString(300, u'x');
    ASSERT_TRUE(database->insert(event));
    EXPECT_EQ(states(), u"");
    EXPECT_EQ(
        rows(u"SELECT LENGTH(ID_EVENTO), LENGTH(DESCRI_EVENTO) FROM LISTA_EVENTI"_s), u"38 100");
    const EventDatabase missing(folder.filePath(u"none.mdb"_s), project, database->mode());
    EXPECT_FALSE(missing.isSound());
}

TEST_F(EventTest, AtHomeTheEndOfAnAlarmClosesIt)
{
    open(EventDatabase::ModeHome);
    ASSERT_TRUE(database->insert(alarm(1)));
    ASSERT_TRUE(database->insert(endOf(1)));
    EXPECT_EQ(states(), u"3 3");
}

/// Goes on in a process of its own until the test below kills it.
class EventWriter : public EventTest
{
};

TEST_F(EventWriter, DISABLED_WritesAlarms)
{
    path = qEnvironmentVariable("EVENTS");
    open(EventDatabase::ModeResidential);
    for (int number = 1; number <= 20'000; ++number) {
        if (database->insert(alarm(number, QString::number(number))))
            fprintf(stderr, "written\n");
    }
}

TEST_F(EventTest, AProgramKilledInTheMiddleOfAThousandAlarmsLosesNone)
{
    for (const int enough : {1, 137, 600}) {
        QProcess writer;
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert(u"EVENTS"_s, path);
        writer.setProcessEnvironment(environment);
        writer.setReadChannel(QProcess::StandardError);
        writer.start(QCoreApplication::applicationFilePath(),
            {u"--gtest_also_run_disabled_tests"_s, u"--gtest_filter=EventWriter.*"_s});
        QByteArray told;
        while (told.count("written") < enough && writer.waitForReadyRead(30'000))
            told += writer.readAll();
        writer.kill();
        writer.waitForFinished();
        told += writer.readAll();
        const int written = int(told.count("written"));
        ASSERT_GE(written, enough);
        ASSERT_LT(written, 20'000) << "killed too late to show anything";

        open(EventDatabase::ModeResidential);
        EXPECT_EQ(rows(u"PRAGMA integrity_check"_s), u"ok");
        const QStringList counts =
            rows(u"SELECT COUNT(*), COUNT(DISTINCT ID_EVENTO) FROM LISTA_EVENTI"_s).split(u' ');
        EXPECT_GE(counts[0].toInt(), written);
        EXPECT_LE(counts[0].toInt(), written + 1) << "one may be written and not yet told";
        EXPECT_EQ(counts[0], counts[1]);
        EXPECT_EQ(countOpen(), counts[0].toInt());
        database->run(u"DELETE FROM LISTA_EVENTI"_s);
        database->run(u"DELETE FROM TRATTAMENTO_EVENTI"_s);
    }
}
