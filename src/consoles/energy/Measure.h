#pragma once

#include <QString>

struct Tariff;

/// Turns what a meter counts into quantities or, with a tariff, into money.
class Measure
{
public:
    /// See Contaimpulsi::Family and GetUnitLabel().
    Measure(int family, int unit, const Tariff *tariff);

    const QString &quantity() const { return m_quantity; } ///< "kWh", "m³", "EUR".
    const QString &rate() const { return m_rate; }         ///< "kW", "m³", "EUR/h".
    double value(double counted) const { return counted / m_divisor * m_price; }
    /// With two decimals; "??" for a negative one, which isn't known.
    QString text(double counted) const;

private:
    double m_divisor;
    double m_price;
    QString m_quantity;
    QString m_rate;
};
