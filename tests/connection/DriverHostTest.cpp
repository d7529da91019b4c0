/*
 * Checks what the host writes to its activity log, in memory and on disk, and what the connection
 * answers while no driver runs. The log test works in a data folder of its own and removes it at
 * the end.
 */
#include "connection/DriverHost.h"

#include "common/Folders.h"
#include "common/Program.h"
#include "connection/ClassQBL.h"
#include "toolkit/Clock.h"

#include <QDir>

using namespace Qt::StringLiterals;

namespace {

TEST(DriverHost, KeepsAnActivityLog)
{
    // This fixed time shows up twice below, as 04/05/2026 12:00:00 in the line and as 04052026 in
    // the file name.
    const ManualClock clock(QDateTime({2026, 5, 4}, {12, 0}));
    ASSERT_TRUE(SetUserDataFolder(u"Quorvane_test"_s));
    Program::AppVersionText = u"Quorvane (3.1.21)"_s;
    ClassQBL connection;
    DriverHost &host = connection.host();
    const GatewayLog &log = host.log();

    host.logService(u"unheard"_s);
    connection.Logging = true;
    host.logService(u"Attivazione servizio"_s);
    // One above the set level, so it is left out, as was the line logged before Logging was on.
    host.logService(u"detail"_s, Program::GatewayLogLevel + 1);
    EXPECT_EQ(log.stringList(),
        QStringList(u"04/05/2026 12:00:00\tQuorvane (3.1.21)\tSYS\t\tAttivazione servizio"_s));

    host.log().isOn = false;
    host.InsLog(u"unticked"_s);
    host.log().isOn = true;
    QFile file(LogFolder() + u"/test_connection_04052026.LOG"_s);
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    EXPECT_EQ(file.readAll(), log.stringList().first().toUtf8() + "\r\n");

    // MaxLines more entries push out the first line, so the list stays at its limit and begins
    // with 0.
    for (int i = 0; i < GatewayLog::MaxLines; ++i)
        host.InsLog(QString::number(i));
    EXPECT_EQ(log.rowCount(), GatewayLog::MaxLines);
    EXPECT_EQ(log.stringList().first(), u"0");
    QDir(DataFolder()).removeRecursively();
}

TEST(DriverHost, TakesNothingBetweenTheRuns)
{
    ClassQBL connection;
    QString message;
    EXPECT_EQ(connection.host().SendVelkGeneralCmdTAG({}, &message), DriverHost::NotActive);
    EXPECT_EQ(message, u"No connection with the system");
    EXPECT_EQ(connection.GetACTServiceType({}, {}, {}), DriverHost::NotActive);
    EXPECT_EQ(connection.OpenQBL(), -1) << "not the network medium";
}

} // namespace
