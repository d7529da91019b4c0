#pragma once

#include <QString>

/// A meter on the bus, as the installer describes it.
struct MeterInterface
{
    int Address = 0; ///< Its number on the bus, from 1.
    QString Description = {};
    int Unit = 0;          ///< See GetUnitLabel().
    int MagnitudeType = 0; ///< 1 what is used, 2 what is produced.
    int TariffID = 0;      ///< The tariff of the project that prices what it counts.

    bool operator==(const MeterInterface &) const = default;
};
