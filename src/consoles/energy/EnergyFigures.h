#pragma once

#include "toolkit/BarChart.h"

class Contaimpulsi;
class EnergyPeriod;
struct Tariff;

/// What a meter has counted in a period, in the words and units that the operator reads.
struct EnergyFigures
{
    /// One of the meters of the group, by its number. With a tariff all values are money. A month
    /// is told by its days or by the hours of the day.
    EnergyFigures(const Contaimpulsi &meters, int number, const EnergyPeriod &period, bool byHour,
        const Tariff *tariff);

    QString total;
    QString second;  ///< The present value, or the average of a month.
    QString heading; ///< Of what stands in a table beside the values.
    BarChart::Data chart;
};
