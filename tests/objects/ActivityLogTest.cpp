#include "objects/ActivityLog.h"

#include "../OwnHome.h"
#include "common/Program.h"
#include "toolkit/Clock.h"

TEST(ActivityLogTest, WritesWhileItIsSwitchedOn)
{
    const OwnHome home;
    const ManualClock clock(QDateTime({2026, 5, 4}, {7, 8, 9}));
    QFile log(DataFolder() + "/LOGS/Activity_04052026.LOG");
    WriteActivityLog({"off"});
    EXPECT_FALSE(log.exists());
    Program::ActivityLogEnabled = true;
    WriteActivityLog({"Light", "a\tb\nc", ""});
    WriteActivityLog({"2"});
    Program::ActivityLogEnabled = false;
    ASSERT_TRUE(log.open(QFile::ReadOnly));
    EXPECT_EQ(log.readAll(), "04/05/2026 07:08:09\tLight\ta b c\t\t\n04/05/2026 07:08:09\t2\t\n");
}
