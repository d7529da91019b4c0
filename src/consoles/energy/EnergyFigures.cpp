#include "consoles/energy/EnergyFigures.h"

#include "common/Formats.h"
#include "common/Language.h"
#include "consoles/energy/EnergyPeriod.h"
#include "consoles/energy/Measure.h"
#include "toolkit/Clock.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int HoursOfDay = 24;
constexpr int MonthsOfYear = 12;

/// "Tot:2.50 kWh".
QString write(int text, const QString &value, const QString &unit)
{
    return GetLangString(text).replace("%1"_L1, value + u' ' + unit);
}

QString amount(int text, const Measure &measure, double counted)
{
    return write(text, measure.text(counted), measure.quantity());
}

BarChart::Bar bar(int number, const Measure &measure, double counted)
{
    return {QString::number(number), measure.value(counted), measure.text(counted)};
}

/// The first ones of a series; none while no value has come.
QList<BarChart::Bar> bars(const Measure &measure, const MeterSeries &series, int count)
{
    QList<BarChart::Bar> bars;
    for (int i = 1; i <= count && !series.isEmpty(); ++i)
        bars.append(bar(i, measure, series[i]));
    return bars;
}

/// "Data 05/26 update to …"; nothing before a value came.
QString title(const QDate &date, const QString &datePattern, const QDateTime &updated,
    const QString &updatedPattern)
{
    return updated.isValid() ? GetLangString(2238).arg(
               screenDate(date.startOfDay(), datePattern), screenDate(updated, updatedPattern))
                             : QString();
}

void showDay(EnergyFigures &figures, const MeterHistory::Day &day, const QDate &chosen,
    const Measure &measure)
{
    figures.total = amount(2226, measure, day.V_Tot);
    const QDate shown = day.date.isValid() ? day.date : chosen;
    if (shown == Clock::now().date() && day.V_Ist >= 0)
        figures.second = write(2227, measure.text(day.V_Ist), measure.rate());
    figures.heading = GetLangString(2231);
    figures.chart = {.title = title(day.date, u"dd/MM/yy"_s, day.DateUpdate, u"HH:mm"_s),
        .across = GetLangString(2231),
        .upright = measure.quantity(),
        .bars = bars(measure, day.DataPoints, HoursOfDay)};
}

void showMonth(EnergyFigures &figures, const MeterHistory::Month &month, const QDate &chosen,
    bool byHour, const Measure &measure)
{
    const int days = (month.date.isValid() ? month.date : chosen).daysInMonth();
    figures.total = amount(2226, measure, month.V_Tot);
    figures.second = amount(2230, measure, month.V_Med);
    figures.heading = GetLangString(byHour ? 2231 : 2232);
    figures.chart = {
        .title = title(month.date, u"MM/yy"_s, month.DateUpdate, u"dd MMM yyyy HH:mm"_s),
        .across = GetLangString(byHour ? 2231 : 2233),
        .upright = measure.quantity(),
        .bars = byHour ? bars(measure, month.DataPointsbyH, HoursOfDay)
                       : bars(measure, month.DataPointsbyD, days)};
}

void showYear(EnergyFigures &figures, const MeterHistory::Year &year, const Measure &measure)
{
    figures.total = amount(2226, measure, -1);
    figures.heading = GetLangString(2235);
    figures.chart.across = GetLangString(2234);
    figures.chart.upright = measure.quantity();
    if (year.DataPoints.isEmpty())
        return;
    double total = 0;
    for (int back = MonthsOfYear - 1; back >= 0; --back) {
        const int month = year.newest.addMonths(-back).month();
        const double counted = year.DataPoints.value(month, -1);
        figures.chart.bars.append(bar(month, measure, counted));
        total += counted;
    }
    if (year.DataPoints.size() == MonthsOfYear)
        figures.total = amount(2226, measure, total);
    figures.chart.title = GetLangString(2237).arg(screenDate(year.DateUpdate, u"dd/MM/yy HH:mm"_s));
}

} // namespace

EnergyFigures::EnergyFigures(const Contaimpulsi &meters, int number, const EnergyPeriod &period,
    bool byHour, const Tariff *tariff)
{
    const MeterInterface *const meter = meters.GetInterface(number);
    if (!meter)
        return;
    const Measure measure(meters.family(), meter->Unit, tariff);
    if (period.view() == Contaimpulsi::DayView)
        showDay(*this, *meters.GetData_D(number), period.date(), measure);
    else if (period.view() == Contaimpulsi::MonthView)
        showMonth(*this, *meters.GetData_M(number), period.date(), byHour, measure);
    else
        showYear(*this, *meters.GetData_Y(number), measure);
}
