#pragma once

#include <QString>

/// What a radio tuner is tuned to.
struct Tuner
{
    int band = 0;
    int frequency = 0; ///< In hundredths of a megahertz, so that steps stay exact.
    int station = 0;
    QString text = {}; ///< From the station (RDS); or where a search is going.
    bool isSeeking = false;

    double megahertz() const { return frequency / 100.0; }

    /// Takes a reported frequency in hundredths; there are four bands, counted from `firstBand`.
    /// Any other band changes nothing.
    void tune(QStringView band, int firstBand, double frequency);

    /// Starts a search that ends with the next frequency.
    void seek(bool up);
    /// The frequency that the tuner stopped at, in any band.
    void endSearch();
    /// One step of the FM band; past its end it stays there or begins at the other end.
    void step(bool up, bool wraps);
};
