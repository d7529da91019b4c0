#include "common/Temperature.h"

#include "toolkit/Numbers.h"

#include <QLocale>

using namespace Qt::StringLiterals;

double TemperatureValue(QStringView field)
{
    const double value = LeadingNumber(field.mid(1)) / 10;
    return field.startsWith(u'1') ? -value : value;
}

QString TemperatureField(double celsius)
{
    const int tenths = qRound(celsius * 10);
    return u"%1%2"_s.arg(tenths < 0 ? 1 : 0).arg(std::abs(tenths), 3, 10, '0'_L1);
}

QString TemperatureNumber(double celsius)
{
    return NumText(celsius).replace(u'.', QLocale().decimalPoint());
}

QString TemperatureText(double celsius)
{
    return TemperatureNumber(celsius) % u"°C";
}
