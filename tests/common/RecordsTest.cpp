/*
 * Checks two helpers for records: a table that keeps one record for each property index, and a
 * sort of objects by two named members.
 */
#include "common/SortCollection.h"
#include "common/Vars_Status.h"

#include <gmock/gmock.h>

#include <QTimer>

using testing::ElementsAre;

TEST(RecordsTest, StatusValuesAreReplacedInPlace)
{
    VarStatusTable looks;
    // Index 7 is written, then 0, then 7 again. The second write changes the value but not the
    // place, so 7 still comes before 0.
    looks[10110001].record(7).Value = "first";
    looks[10110001].record(0).Value = "second";
    looks[10110001].record(7).Value = "again";
    QStringList values;
    for (const Var_Status &record : looks.value(10110001))
        values.append(QString::number(record.PropertyIndex) + record.Value.toString());
    EXPECT_THAT(values, ElementsAre("7again", "0second"));
}

TEST(RecordsTest, SortsObjectsByTheirMembers)
{
    QObject parent;
    const auto object = [&parent](const QString &name, int interval) {
        auto *timer = new QTimer(&parent);
        timer->setObjectName(name);
        timer->setInterval(interval);
        return timer;
    };
    QTimer *ten = object("10", 1);
    QTimer *b = object("b", 1);
    QTimer *nineLate = object("9", 20);
    QTimer *nineEarly = object(" 9", 3);
    const QList<QTimer *> objects = {ten, b, nineLate, nineEarly};
    // The names "9" and " 9" count as equal and come before "10", so the interval decides between
    // them: with 0 the 20 precedes the 3, with 1 it follows. An unknown member leaves the order
    // alone.
    EXPECT_THAT(SortCollection(objects, "OBJECTNAME", "INTERVAL", 0),
        ElementsAre(nineLate, nineEarly, ten, b));
    EXPECT_THAT(SortCollection(objects, "OBJECTNAME", "INTERVAL", 1),
        ElementsAre(nineEarly, nineLate, ten, b));
    EXPECT_THAT(SortCollection(objects, "none", "", 0), ElementsAre(ten, b, nineLate, nineEarly));
}
