#pragma once

#include <QList>
#include <QString>

class CentraleAILNK;

/// What the rows of the alarm console show of a burglar alarm. They are known by their codes in the
/// skin, which also has their looks.
namespace AlarmRows {
enum Row {
    State = 1000,
    Battery = 1002,
    Zones = 1003,
    OtherZones = 1004,
    Technical = 1119,
    Gateway = 1120,
    Alarm = 1121, ///< Seen only in an alarm.
};

struct Cell
{
    int width; ///< In columns.
    QString text;
    QList<int> looks; ///< Of the row, one upon the other.
};

QString heading(int row);
/// The cells behind the heading.
QList<Cell> cells(int row, const CentraleAILNK &unit);
/// Some cell tells of an alarm.
bool isAlarmed(const CentraleAILNK &unit);
}
