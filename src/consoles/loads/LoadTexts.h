#pragma once

#include <QStringList>

class ElettroDLNK;
struct Tariff;

/// "3 - Oven"
QString loadName(const ElettroDLNK &load);

// What is said of a load with an actuator of its own.

/// "1h 30'", of steps of ten minutes.
QString forcingTime(double steps);
/// What it uses and what its two counters say since when, in rows of two texts; with a tariff as
/// money.
QList<QStringList> consumptionTexts(const ElettroDLNK &load, const Tariff *tariff);
/// When the counters were read; empty before.
QString countersDate(const ElettroDLNK &load);
