#pragma once

#include "objects/energy/MeterSeries.h"

#include <QDateTime>
#include <QMap>

/// What a meter has told of the day, the month and the year that were last asked for. A value of -1
/// has not arrived. No value that may have changed since is older than DateUpdate.
class MeterHistory
{
public:
    struct Day
    {
        QDate date;
        bool wasOver = false; ///< When it was asked for.
        QDateTime DateUpdate = {};
        double V_Ist = -1; ///< The present value.
        double V_Med = -1;
        double V_Tot = -1;
        MeterSeries DataPoints = {}; ///< By hour, from 1.
    };
    struct Month
    {
        QDate date; ///< Its first day.
        bool wasOver = false;
        QDateTime DateUpdate = {};
        double V_Tot = -1;
        double V_Med = -1;
        MeterSeries DataPointsbyD = {}; ///< By day, from 1.
        MeterSeries DataPointsbyH = {}; ///< The average of each hour, from 1.
    };
    struct Year
    {
        QDate newest; ///< First day of the last of its twelve months.
        QDateTime DateUpdate = {};
        QMap<int, double> DataPoints = {}; ///< By month, from 1; those that have arrived.
    };

    Day day;
    Month month;
    Year year;

    // A request goes out. What was told of a period that was over stays true, so that the answers
    // fill its gaps. Any other starts without values.
    void beginDay(const QDate &date);
    void beginMonth(const QDate &date);
    void beginYear(const QDate &date);

    /// A frame of the meter. Energy meters measure their averages themselves.
    void take(const VelkFrame &frame, bool isEnergy);

private:
    void takeSeries(const VelkFrame &frame);
    void takeMonth(const QDate &date, double total, bool isEnergy);
};
