#include "consoles/energy/Measure.h"

#include "common/Formats.h"
#include "objects/energy/Contaimpulsi.h"
#include "project/Tariffs.h"

using namespace Qt::StringLiterals;

Measure::Measure(int family, int unit, const Tariff *tariff)
    : m_divisor(family == Contaimpulsi::Energy ? 1000 : 1),
      m_price(tariff ? tariff->TariffValue : 1)
{
    const bool isPower = unit == 1 || unit == 19;
    const QString label = tariff ? GetCurrencyCode(tariff->TariffCurrency) : GetUnitLabel(unit);
    m_quantity = isPower && !tariff ? label + u'h' : label;
    m_rate = tariff ? label + "/h"_L1 : label;
}

QString Measure::text(double counted) const
{
    return counted < 0 ? u"??"_s : screenNumber(value(counted), 2);
}
