#pragma once

#include "objects/energy/Contaimpulsi.h"

/// The day, the month or the year that the operator looks at. Meters remember two years of energy
/// and one of everything else.
class EnergyPeriod
{
public:
    explicit EnergyPeriod(int family) : m_months(family == Contaimpulsi::Energy ? 24 : 12) { }

    Contaimpulsi::View view() const { return m_view; }
    /// In a month any of its days, in a year its last one.
    QDate date() const { return m_date; }
    QString text() const;

    /// Begins with today.
    void setView(Contaimpulsi::View view);
    /// False when the meters don't remember that date, and for years: the last one is always shown.
    bool setDate(const QDate &date);
    /// To the next day or month, or with -1 to the one before.
    void step(int periods);

private:
    const int m_months; ///< How far back the meters remember.
    Contaimpulsi::View m_view = Contaimpulsi::DayView;
    QDate m_date;
};
