#include "../MessageTest.h"
#include "../OwnHome.h"
#include "../StandIn.h"
#include "../WaitUntil.h"
#include "ConversationClock.h"

#include "app/MDIForm1.h"
#include "common/AppConfig.h"
#include "common/FileDialogs.h"
#include "common/Language.h"
#include "common/Program.h"
#include "common/ProgramSettings.h"
#include "events/EventDatabase.h"
#include "events/EventWindow.h"
#include "multimedia/AlarmSound.h"
#include "objects/actuators/AttLuciQBL30.h"
#include "objects/gateway/WSData.h"
#include "objects/household/CentraleAILNK.h"
#include "project/Project.h"
#include "simulator/SimulatedGateway.h"

#include <QApplication>
#include <QDialog>
#include <QPushButton>

using namespace Qt::StringLiterals;
using ::testing::ElementsAre;

namespace {

/// A house of two flats behind the interfaces of one gateway. Both lamps have the same address and
/// name there, both are lit, which is an alarm, and the house is armed.
class EventLogTest : public MessageTest
{
protected:
    EventLogTest()
    {
        const QString events = DataFolder() + "/Logging/dat/LogQuorvane.mdb"_L1;
        QDir().mkpath(QFileInfo(events).path());
        EXPECT_TRUE(QFile::copy(
            QCoreApplication::applicationDirPath() + "/../share/quorvane/system/LogQuorvane.bck"_L1,
            events));
        QFile::setPermissions(events, QFile::ReadOwner | QFile::WriteOwner);

        auto project = std::make_unique<Project>();
        project->settings()->enable_alarmmanager = true;
        project->settings()->tipo_progetto = 1;
        Sheet *sheet = project->addSheet(u"House"_s);
        for (const QString &line : {u"light 11#4#01 level=100"_s, u"light 11#4#02 level=100"_s,
                 u"alarm zones=2 armed=1"_s})
            EXPECT_EQ(gateway.addDevice(line), QString());
        EXPECT_TRUE(gateway.listen());
        for (const int flat : {1, 2}) {
            lamps[flat] = new AttLuciQBL30;
            for (const auto &[name, value] : {std::pair{"Configuratore_A", 1},
                     {"Configuratore_PL", 1}, {"LivelloQBL", 4}, {"AddInterFaceQBL", flat},
                     {"AllarmON", 1}, {"AttMode", 1}, {"PortIp", int(gateway.port())}})
                lamps[flat]->setProperty(name, value);
            sheet->add(lamps[flat]);
        }
        sheet->add(new CentraleAILNK);
        database.emplace(events, project->settings()->id_progetto, EventDatabase::ModeResidential);
        window.setProject(std::move(project));
        window.show();
    }
    ~EventLogTest() override { leave(u"cmdDesign"_s); }

    void run()
    {
        Unattended::isOn = true;
        window.commands.ab_ToolClick(window.ab.Tools(u"btRun"_s));
        clock.pass(9000);
    }
    void leave(const QString &button)
    {
        QTimer answers;
        QObject::connect(&answers, &QTimer::timeout, [&] {
            if (QWidget *dialog = QApplication::activeModalWidget())
                dialog->findChild<QPushButton *>(button)->click();
        });
        answers.start(1);
        window.commands.ab_ToolClick(window.ab.Tools(u"btStop"_s));
    }
    void report(const QString &frames)
    {
        gateway.report(frames);
        clock.pass(500);
    }

    /// What of the installation is written: "+A=1 PL=1" for the start of an alarm.
    QStringList takeEvents()
    {
        QStringList events;
        QSqlQuery query = database->run(
            u"SELECT TIPO_EVENTO, PROVENIENZA_EVENTO, rowid FROM LISTA_EVENTI WHERE rowid>? AND "
            "PORTA_INTERFACCIA<>''"_s,
            {lastEvent});
        while (query.next()) {
            const int type = query.value(0).toInt();
            events.append(QString(type == AlarmStarts ? u'+'
                                  : type == AlarmEnds ? u'-'
                                                      : u' ')
                + query.value(1).toString());
            lastEvent = query.value(2).toInt();
        }
        return events;
    }

    OwnHome home;
    ConversationClock clock;
    SimulatedGateway gateway;
    QTemporaryDir folder;
    MDIForm1 window{folder.path()};
    AttLuciQBL30 *lamps[3] = {};
    std::optional<EventDatabase> database;
    int lastEvent = 0;
};

} // namespace

TEST_F(EventLogTest, AnAlarmLastsFromItsBeginToItsEnd)
{
    run();
    EXPECT_EQ(takeEvents(), QStringList({u"+A=1 PL=1"_s, u"+A=1 PL=1"_s}));
    report(u"*5*15*#2##"_s);
    EXPECT_EQ(takeEvents(), QStringList({u"+Zone 2"_s}));

    const std::pair<const char *, std::function<void()>> interruptions[] = {
        {"the gateway was away",
            [&] {
                gateway.close();
                clock.pass(60'000);
                EXPECT_EQ(lamps[1]->Status(), Actuator::Unknown);
                gateway.listen();
                clock.pass(60'000);
            }},
        {"a pause",
            [&] {
                leave(u"cmdOK"_s);
                EXPECT_EQ(lamps[1]->Status(), Actuator::Unknown);
                run();
            }},
        {"a new run in which the lamp has another name",
            [&] {
                leave(u"cmdDesign"_s);
                EXPECT_EQ(lamps[1]->Status(), AttLuciQBL30::Off);
                lamps[1]->setTagString(u"Hall"_s);
                run();
            }},
    };
    for (const auto &[name, interrupt] : interruptions) {
        interrupt();
        EXPECT_EQ(lamps[1]->Status(), AttLuciQBL30::On) << name;
        EXPECT_EQ(takeEvents(), QStringList()) << name;
        EXPECT_EQ(database->alarmsWithoutEnd()->size(), 3) << name;
    }

    lamps[2]->release({});
    clock.pass(500);
    EXPECT_EQ(takeEvents(), QStringList({u"-A=1 PL=1"_s}));
    report(u"*5*9*##"_s);
    report(u"*5*8*##"_s);
    EXPECT_EQ(takeEvents(), QStringList({u" Control unit"_s, u"-Zone 2"_s, u" Control unit"_s}));
    EXPECT_EQ(database->alarmsWithoutEnd()->size(), 1) << "the lamp of the other flat";
}

TEST_F(EventLogTest, AlarmsRingWithTheSoundThatTheOperatorChooses)
{
    const StandIn player(u"paplay"_s, "cat >$$ && mv $$ sound && echo >>rings\n");
    QFile standard(u":/sounds/alarm.wav"_s);
    ASSERT_TRUE(standard.open(QFile::ReadOnly));
    const QByteArray sound = standard.readAll();
    const auto write = [&](const QByteArray &content) {
        QFile file(folder.filePath(QString::number(content.size())));
        EXPECT_TRUE(file.open(QFile::WriteOnly) && file.write(content) == content.size());
        return file.fileName();
    };
    // One that takes too long is ended, so the time stands still until it has played.
    qsizetype rings = -1;
    const auto isHeard = [&](const QByteArray &content) {
        return waitUntil([&] {
            const qsizetype heard = player.note(u"rings"_s).size();
            if (std::exchange(rings, heard) != heard)
                clock.pass(AlarmSound::Interval);
            return player.note(u"sound"_s) == content;
        });
    };
    ProgramSettings::WavAllarm = write(sound + '1');
    run();
    EXPECT_TRUE(isHeard(sound + '1'));

    DialogAnswers::file = [&](const FileDialog &, bool) { return write(sound + "22"); };
    QTimer::singleShot(0, [] {
        auto *const options = qobject_cast<QDialog *>(QApplication::activeModalWidget());
        options->findChild<QPushButton *>(u"cmdChangeFolder"_s)->click();
        options->accept();
    });
    window.commands.run(u"frmOptRunTime"_s);
    DialogAnswers::file = nullptr;
    EXPECT_TRUE(isHeard(sound + "22"));
    ProgramSettings::WavAllarm.clear();
}

TEST_F(EventLogTest, AnAlarmThatCantBeWrittenIsNeitherLostNorSilent)
{
    const auto &bell = *window.findChild<QWidget *>(u"imgAllarm"_s);
    const auto isBellSeen = [&] {
        const bool wasVisible = bell.isVisible();
        clock.pass(1500);
        return wasVisible || bell.isVisible();
    };
    const auto pause = [this] {
        leave(u"cmdOK"_s);
        clock.pass(10);
    };
    database->run(u"BEGIN IMMEDIATE"_s); // As another program does.
    for (int told = 1; told <= 2; ++told) {
        run();
        EXPECT_EQ(messages, QStringList(told, GetLangString(2625))) << "once a run";
        EXPECT_TRUE(isBellSeen());
        pause();
    }
    database->run(u"COMMIT"_s);
    clock.pass(1000);
    EXPECT_EQ(takeEvents(), QStringList({u"+A=1 PL=1"_s, u"+A=1 PL=1"_s}));

    run();
    database->run(u"BEGIN IMMEDIATE"_s);
    pause();
    EXPECT_EQ(messages.size(), 2) << "nothing is lost as long as the program goes on";
    window.project()->setProjectModified(false);
    window.close();
    EXPECT_TRUE(messages.last().startsWith(GetLangString(2626).replace(u"%1"_s, u"1"_s)));
    database->run(u"COMMIT"_s);
}

/// Every device that is well may be the end of an alarm while none can be read.
class UnreadableEventLogTest : public EventLogTest
{
protected:
    UnreadableEventLogTest()
    {
        database->run(u"PRAGMA journal_mode=DELETE"_s).next();
        database->run(u"BEGIN EXCLUSIVE"_s);
        run();
        leave(u"cmdOK"_s);
    }
};

TEST_F(UnreadableEventLogTest, WritesInThePauseWhatIsNews)
{
    database->run(u"COMMIT"_s);
    clock.pass(1000);
    EXPECT_EQ(takeEvents(), QStringList({u"+A=1 PL=1"_s, u"+A=1 PL=1"_s}));
}

TEST_F(UnreadableEventLogTest, TellsOnlyWhatIsLost)
{
    window.setProject(std::make_unique<Project>());
    const QString count = QString::number(4); // Start and end of the run, and two alarms.
    EXPECT_TRUE(messages.last().startsWith(GetLangString(2626).replace(u"%1"_s, count)));
    EXPECT_EQ(messages.last().count(u'\n'), 4);
    database->run(u"COMMIT"_s);
}

TEST_F(EventLogTest, AnAlarmThatWasResetStillEnds)
{
    run();
    ASSERT_TRUE(database->ACT_FORCE_RESET(1));
    leave(u"cmdOK"_s);
    run();
    takeEvents();
    lamps[1]->release({});
    clock.pass(500);
    EXPECT_EQ(takeEvents(), QStringList({u"-A=1 PL=1"_s}));
    EXPECT_EQ(database->alarmsWithoutEnd()->size(), 1) << "that of the other flat";
}

/// Nobody has named them.
TEST_F(EventLogTest, AlarmsNameTheirGatewayApartFromAnotherOne)
{
    for (const QString &address : {u"127.0.0.1"_s, u"127.0.0.9"_s}) {
        auto *const server = new WSData;
        server->setServerIp(address);
        server->setProperty("PortIp", int(gateway.port()));
        window.project()->sheets().first()->add(server);
    }
    run();
    QSqlQuery alarms =
        database->run(u"SELECT DESCRI_INTERFACCIA FROM LISTA_EVENTI WHERE TIPO_EVENTO=1"_s);
    ASSERT_TRUE(alarms.next());
    EXPECT_TRUE(alarms.value(0).toString().endsWith(" 127.0.0.1"_L1));
}

TEST_F(EventLogTest, TheListOfAlarmsClosesWithTheRun)
{
    const auto open = [this] {
        window.commands.ab_ToolClick(window.ab.Tools(u"btAllarme"_s));
        return QPointer<EventWindow>(window.findChild<EventWindow *>());
    };
    run();
    const QPointer<EventWindow> list = open();
    ASSERT_TRUE(list && list->isVisible());
    list->move(0, 130);
    list->resize(list->width(), 444);
    leave(u"cmdOK"_s);
    EXPECT_FALSE(list);
    EXPECT_EQ(open()->y(), 130);
    EXPECT_EQ(open()->height(), 444);

    QSqlQuery start = database->run(u"SELECT PARAM_EVENTO FROM LISTA_EVENTI"_s);
    ASSERT_TRUE(start.next());
    EXPECT_EQ(start.value(0), APPConfig.AppName);
}

TEST_F(EventLogTest, ALogOutOfTheDesktopEndsTheMonitoring)
{
    run();
    QTimer::singleShot(0, [] { QApplication::exit(); });
    QApplication::exec();
    QSqlQuery events =
        database->run(u"SELECT DESCRI_EVENTO FROM LISTA_EVENTI ORDER BY rowid DESC"_s);
    ASSERT_TRUE(events.next());
    EXPECT_EQ(events.value(0).toString(), GetLangString(322));
}

TEST_F(EventLogTest, AMeasuredFaultEndsWhenTheLampIsFoundSound)
{
    lamps[1]->setProperty("AllarmON", false);
    lamps[1]->setProperty("AllarmGUASTO", true);
    const std::pair<const char *, std::function<void()>> occasions[] = {
        {"an update",
            [&] {
                window.commands.ab_ToolClick(window.ab.Tools(u"btUpdQBL"_s));
                clock.pass(1000);
            }},
        {"the gateway was away",
            [&] {
                gateway.close();
                clock.pass(1000);
                gateway.listen();
                clock.pass(10'000);
            }},
        {"a new run",
            [&] {
                leave(u"cmdDesign"_s);
                run();
            }},
    };
    run();
    for (const auto &[name, occasion] : occasions) {
        takeEvents();
        report(u"*#1001*11#4#01*7*00000000##"_s);
        EXPECT_EQ(takeEvents(), QStringList({u"+A=1 PL=1"_s})) << name;
        occasion();
        EXPECT_EQ(takeEvents(), QStringList({u"-A=1 PL=1"_s})) << name;
        EXPECT_FALSE(lamps[1]->hasFault() || lamps[1]->IsAllarmed()) << name;
    }
}

TEST_F(EventLogTest, HoldsWhatOnlyWarnsOfARunThatStartsByItself)
{
    lamps[2]->setProperty("AddInterFaceQBL", 1);
    lamps[2]->setProperty("Configuratore_G1", 2);
    run();
    EXPECT_THAT(messages, testing::IsEmpty()) << "nobody may be there to answer";
    EXPECT_TRUE(Program::mode().isRun());
    QSqlQuery query = database->run(
        u"SELECT DESCRI_EVENTO FROM LISTA_EVENTI WHERE DESCRI_EVENTO LIKE 'Actuator:%' AND VALORE='House-2'"_s);
    ASSERT_TRUE(query.next());
    EXPECT_FALSE(query.next()) << "once";
}
