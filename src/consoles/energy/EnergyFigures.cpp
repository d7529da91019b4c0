#include "consoles/energy/EnergyFigures.h"

#include "common/Formats.h"
#include "common/Language.h"
#include "consoles/energy/EnergyPeriod.h"
#include "project/Tariffs.h"
#include "toolkit/Clock.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int HoursOfDay = 24;
constexpr int MonthsOfYear = 12;

/// Turns what a meter counts into quantities or money.
class Measure
{
public:
    Measure(const Contaimpulsi &meters, const MeterInterface &meter, const Tariff *tariff)
        : m_divisor(meters.family() == Contaimpulsi::Energy ? 1000 : 1),
          m_price(tariff ? tariff->TariffValue : 1)
    {
        const bool isPower = meter.Unit == 1 || meter.Unit == 19;
        const QString unit = GetUnitLabel(meter.Unit);
        const QString currency = tariff ? GetCurrencyCode(tariff->TariffCurrency) : QString();
        quantity = tariff ? currency : isPower ? unit + u'h' : unit;
        m_rate = tariff ? currency + "/h"_L1 : unit;
    }

    double value(double counted) const { return counted / m_divisor * m_price; }
    QString amount(int text, double counted) const { return write(text, counted, quantity); }
    QString rate(int text, double counted) const { return write(text, counted, m_rate); }

    BarChart::Bar bar(int number, double counted) const
    {
        return {QString::number(number), value(counted)};
    }
    /// The first ones of a series.
    QList<BarChart::Bar> bars(const MeterSeries &series, int count) const
    {
        QList<BarChart::Bar> bars;
        for (int i = 1; i <= count; ++i)
            bars.append(bar(i, series[i]));
        return bars;
    }

    QString quantity;

private:
    QString write(int text, double counted, const QString &unit) const
    {
        const QString number = counted < 0 ? u"??"_s : screenNumber(value(counted), 2);
        return GetLangString(text).replace("%1"_L1, number) + u' ' + unit;
    }

    double m_divisor;
    double m_price;
    QString m_rate;
};

/// "Data 05/26 update to …"; nothing before the meter was asked.
QString title(const QDate &date, const QString &datePattern, const QDateTime &asked,
    const QString &askedPattern)
{
    return asked.isValid() ? GetLangString(2238).arg(
               screenDate(date.startOfDay(), datePattern), screenDate(asked, askedPattern))
                           : QString();
}

void showDay(EnergyFigures &figures, const MeterHistory::Day &day, const Measure &measure)
{
    figures.total = measure.amount(2226, day.V_Tot);
    if (day.date == Clock::now().date() && day.V_Ist >= 0)
        figures.second = measure.rate(2227, day.V_Ist);
    figures.heading = GetLangString(2231);
    figures.chart = {.title = title(day.date, u"dd/MM/yy"_s, day.DateRequest, u"HH:mm"_s),
        .across = GetLangString(2231),
        .upright = measure.quantity,
        .bars = measure.bars(day.DataPoints, HoursOfDay)};
}

void showMonth(EnergyFigures &figures, const MeterHistory::Month &month, const QDate &chosen,
    bool byHour, const Measure &measure)
{
    const int days = (month.date.isValid() ? month.date : chosen).daysInMonth();
    figures.total = measure.amount(2226, month.V_Tot);
    figures.second = measure.amount(2230, month.V_Med);
    figures.heading = GetLangString(byHour ? 2231 : 2232);
    figures.chart = {
        .title = title(month.date, u"MM/yy"_s, month.DateRequest, u"dd MMM yyyy HH:mm"_s),
        .across = GetLangString(byHour ? 2231 : 2233),
        .upright = measure.quantity,
        .bars = byHour ? measure.bars(month.DataPointsbyH, HoursOfDay)
                       : measure.bars(month.DataPointsbyD, days)};
}

void showYear(EnergyFigures &figures, const MeterHistory::Year &year, const Measure &measure)
{
    const bool isAsked = year.DateRequest.isValid();
    const QDate newest = isAsked ? year.newest : Clock::now().date();
    double total = 0;
    figures.heading = GetLangString(2235);
    figures.chart.across = GetLangString(2234);
    figures.chart.upright = measure.quantity;
    for (int back = MonthsOfYear - 1; back >= 0; --back) {
        const int month = newest.addMonths(-back).month();
        figures.chart.bars.append(measure.bar(month, year.DataPoints[month]));
        total += year.DataPoints[month];
    }
    figures.total = measure.amount(2226, isAsked ? total : -1);
    if (isAsked)
        figures.chart.title =
            GetLangString(2237).arg(screenDate(year.DateRequest, u"dd/MM/yy HH:mm"_s));
}

} // namespace

EnergyFigures::EnergyFigures(const Contaimpulsi &meters, int number, const EnergyPeriod &period,
    bool byHour, const Tariff *tariff)
{
    const MeterInterface *const meter = meters.GetInterface(number);
    if (!meter)
        return;
    const Measure measure(meters, *meter, tariff);
    if (period.view() == Contaimpulsi::DayView)
        showDay(*this, *meters.GetData_D(number), measure);
    else if (period.view() == Contaimpulsi::MonthView)
        showMonth(*this, *meters.GetData_M(number), period.date(), byHour, measure);
    else
        showYear(*this, *meters.GetData_Y(number), measure);
}
