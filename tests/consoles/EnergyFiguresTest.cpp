#include "consoles/energy/EnergyFigures.h"
#include "../objects/DeviceTest.h"
#include "consoles/energy/EnergyPeriod.h"
#include "project/Tariffs.h"

using namespace Qt::StringLiterals;

namespace {

constexpr auto Day = Contaimpulsi::DayView;
constexpr auto Month = Contaimpulsi::MonthView;
constexpr auto Year = Contaimpulsi::YearView;

/// The meter 12 of a family. It is noon on the fourth of May 2026.
class EnergyFiguresTest : public DeviceTest
{
protected:
    void measure(int family, int unit)
    {
        meters = make<Contaimpulsi>();
        meters->setProperty("TariffFamilies", family);
        meters->SetInterface({.Address = 12, .Unit = unit});
    }
    /// What is shown after the gateway has answered.
    EnergyFigures ask(Contaimpulsi::View view, const QDate &date, const QString &answers,
        const Tariff *tariff = nullptr, bool byHour = false)
    {
        EnergyPeriod period(meters->family());
        period.setView(view);
        EXPECT_TRUE(view == Year || period.setDate(date));
        meters->RefreshData(1, view, period.date());
        receive(answers);
        return {*meters, 1, period, byHour, tariff};
    }

    const QDate today{2026, 5, 4};
    std::unique_ptr<Contaimpulsi> meters;
};

} // namespace

TEST_F(EnergyFiguresTest, AreQuantitiesOrMoney)
{
    const QString answers = u"*#18*512*54*2500##*#18*512*113*1500##*#18*512*511#5#4*9*250##"
                            "*#18*512*56#5#4*4*0*250*0##"_s; // Hour 9 in bytes too.
    const Tariff tariff{.TariffValue = 0.2};
    const Tariff inDollars{.TariffValue = 1.005, .TariffCurrency = 2};
    const struct
    {
        int family;
        int unit;
        const Tariff *tariff;
        QStringList shown; ///< Total, present value, unit of the chart.
        double ninthHour;
    } cases[] = {
        {1, 1, nullptr, {u"Tot:2.50 kWh"_s, u"Inst:1.50 kW"_s, u"kWh"_s}, 0.25},
        {1, 1, &tariff, {u"Tot:0.50 EUR"_s, u"Inst:0.30 EUR/h"_s, u"EUR"_s}, 0.05},
        {1, 1, &inDollars, {u"Tot:2.51 USD"_s, u"Inst:1.51 USD/h"_s, u"USD"_s}, 0.25125},
        {2, 10, nullptr, {u"Tot:2500.00 m³"_s, u"Inst:1500.00 m³"_s, u"m³"_s}, 250},
        {3, 19, nullptr, {u"Tot:2500.00 kWh"_s, u"Inst:1500.00 kW"_s, u"kWh"_s}, 250},
        {4, 3, &tariff, {u"Tot:500.00 EUR"_s, u"Inst:300.00 EUR/h"_s, u"EUR"_s}, 50},
    };
    for (const auto &c : cases) {
        measure(c.family, c.unit);
        const EnergyFigures figures = ask(Day, today, answers, c.tariff);
        EXPECT_EQ(QStringList({figures.total, figures.second, figures.chart.upright}), c.shown);
        ASSERT_EQ(figures.chart.bars.size(), 24);
        EXPECT_DOUBLE_EQ(figures.chart.bars[8].value, c.ninthHour);
        EXPECT_EQ(figures.chart.bars[8].label, u"9");
    }
}

TEST_F(EnergyFiguresTest, TellWhatIsNotKnown)
{
    measure(Contaimpulsi::Energy, 1);
    EnergyPeriod period(Contaimpulsi::Energy);
    for (const auto &[view, second] :
        {std::pair(Day, u""_s), {Month, u"Average:?? kWh"_s}, {Year, u""_s}}) {
        period.setView(view);
        meters->RefreshData(1, view, today);
        const EnergyFigures figures(*meters, 1, period, false, nullptr);
        EXPECT_EQ(figures.total, u"Tot:?? kWh");
        EXPECT_EQ(figures.second, second);
        EXPECT_EQ(figures.chart.title, u"");
        EXPECT_TRUE(figures.chart.bars.isEmpty()) << "zeros would be values";
    }
    const EnergyFigures yesterday =
        ask(Day, today.addDays(-1), u"*#18*512*113*1500##*#18*512*511#5#3*25*700##"_s);
    EXPECT_EQ(yesterday.total, u"Tot:0.70 kWh");
    EXPECT_EQ(yesterday.second, u"") << "the present value isn't yesterday's";
    EXPECT_EQ(yesterday.chart.title, u"Data 03/05/26 update to 12:00");
    EXPECT_EQ(ask(Day, today.addYears(-1), u"*#18*512*511#5#4*25*700##"_s).total, u"Tot:?? kWh")
        << "the meter tells today's";
    const EnergyFigures old =
        ask(Month, today.addYears(-2), u"*#18*512*52#24#5*62000##*#18*512*514#5*1*700##"_s);
    EXPECT_EQ(old.total, u"Tot:62.00 kWh");
    EXPECT_EQ(old.second, u"Average:2.00 kWh");
    EXPECT_TRUE(old.chart.bars.isEmpty()) << "they are of the year after";
}

/// Some answers get lost on their way.
TEST_F(EnergyFiguresTest, AreShownOnceAllOfThemHasArrived)
{
    const auto texts = [](const EnergyFigures &figures, int count) {
        QStringList texts{figures.total};
        for (const BarChart::Bar &bar : figures.chart.bars.first(count))
            texts.append(bar.text);
        return texts.join(u' ');
    };
    measure(Contaimpulsi::Heat, 19);
    const QDate yesterday = today.addDays(-1);
    EXPECT_EQ(texts(ask(Day, yesterday, u"*#18*512*511#5#3*2*7##*#18*512*511#5#3*25*9##"_s), 3),
        u"Tot:9.00 kWh ?? 7.00 ??");
    clock.advance(60'000);
    EXPECT_EQ(ask(Day, yesterday, {}).chart.title, u"Data 03/05/26 update to 12:00");
    const EnergyFigures filled = ask(Day, yesterday, u"*#18*512*511#5#3*1*2##"_s);
    EXPECT_EQ(texts(filled, 3), u"Tot:9.00 kWh 2.00 7.00 ??");
    EXPECT_EQ(filled.chart.title, u"Data 03/05/26 update to 12:01");

    const QDate april{2026, 4, 1};
    const QString secondHalf = u"*#18*512*510#4*3*176*0*5##"_s;
    EXPECT_EQ(texts(ask(Month, april, secondHalf), 4), u"Tot:?? kWh ?? ?? ?? 5.00");
    EXPECT_EQ(texts(ask(Month, april, u"*#18*512*510#4*2*0*1*10##"_s), 4),
        u"Tot:?? kWh ?? 1.00 2736.00 5.00");

    // Today goes on, and so does its month.
    const auto minutes = [this](int passed) { clock.advance(passed * 60'000); };
    const QString hour = u"*#18*512*511#5#4*1*3##"_s;
    EXPECT_EQ(texts(ask(Day, today, u"*#18*512*54*4##"_s + hour), 0), u"Tot:4.00 kWh");
    minutes(60);
    const EnergyFigures later = ask(Day, today, hour);
    EXPECT_EQ(texts(later, 2), u"Tot:?? kWh 3.00 ??");
    EXPECT_EQ(later.chart.title, u"Data 04/05/26 update to 13:01");
    minutes(24 * 60);
    EXPECT_EQ(texts(ask(Day, today, u"*#18*512*511#5#4*2*3##"_s), 2), u"Tot:?? kWh ?? 3.00");

    ask(Month, today, u"*#18*512*53*8##*#18*512*513#5*1*8##"_s);
    minutes(60);
    ask(Year, today, u"*#18*512*53*9##"_s);
    EnergyPeriod month(Contaimpulsi::Heat);
    month.setView(Month);
    EXPECT_EQ(EnergyFigures(*meters, 1, month, false, nullptr).chart.title,
        u"Data 05/26 update to 05 May 2026 13:01")
        << "the days are no newer";
}

TEST_F(EnergyFiguresTest, ShowEachMonthWithItsDays)
{
    const struct
    {
        QDate date;
        int days;
    } cases[] = {{{2026, 4, 9}, 30}, {{2026, 2, 1}, 28}, {{2025, 12, 31}, 31}, {{2024, 6, 1}, 30}};
    measure(Contaimpulsi::Energy, 1);
    for (const auto &[date, days] : cases) {
        const QString answers =
            u"*#18*512*52#%1#%2*93000##*#18*512*513#%2*1*1000##*#18*512*513#%2*%3*3000##"
            "*#18*512*512#%2*24*400##*#18*512*512#%2*25*3100##"_s.arg(date.year() % 100)
                .arg(date.month())
                .arg(days);
        const EnergyFigures byDay = ask(Month, date, answers);
        EXPECT_EQ(byDay.total, u"Tot:93.00 kWh");
        EXPECT_EQ(byDay.second, u"Average:3.10 kWh");
        EXPECT_EQ(byDay.heading, u"Day");
        ASSERT_EQ(byDay.chart.bars.size(), days);
        EXPECT_EQ(byDay.chart.bars.first(), BarChart::Bar({u"1"_s, 1, u"1.00"_s}));
        EXPECT_EQ(byDay.chart.bars.last(), BarChart::Bar({QString::number(days), 3, u"3.00"_s}));
        const EnergyFigures byHour = ask(Month, date, answers, nullptr, true);
        if (date < today.addYears(-1)) {
            EXPECT_TRUE(byHour.chart.bars.isEmpty()) << "the meter tells those of a newer June";
            continue;
        }
        ASSERT_EQ(byHour.chart.bars.size(), 24);
        EXPECT_EQ(byHour.chart.bars.last(), BarChart::Bar({u"24"_s, 0.4, u"0.40"_s}));
        EXPECT_EQ(byHour.chart.across, u"Hours");
    }
    clock.setDateTime(QDateTime({2028, 2, 29}, {12, 0}));
    const QString first = u"*#18*512*513#2*1*1000##"_s;
    EXPECT_EQ(ask(Month, {2028, 2, 29}, first).chart.bars.size(), 29);
    EXPECT_EQ(
        ask(Month, {2027, 2, 1}, first).chart.title, u"Data 02/27 update to 29 Feb 2028 12:00");
    clock.setDateTime(QDateTime({2029, 2, 28}, {12, 0}));
    EXPECT_EQ(ask(Day, {2028, 2, 29}, u"*#18*512*511#2#29*25*700##"_s).total, u"Tot:0.70 kWh")
        << "the last one that there was";
}

TEST_F(EnergyFiguresTest, ShowTheYearFromItsOldestMonthOn)
{
    measure(Contaimpulsi::Gas, 10);
    const QString answers = u"*#18*512*53*30##*#18*512*52#26#4*60##*#18*512*52#25#6*11##"_s;
    const EnergyFigures part = ask(Year, today, answers);
    EXPECT_EQ(part.total, u"Tot:?? m³") << "nine answers are missing";
    QStringList months;
    for (const BarChart::Bar &bar : part.chart.bars)
        months.append(bar.label % u':' % bar.text);
    EXPECT_EQ(months.join(u' '),
        u"6:11.00 7:?? 8:?? 9:?? 10:?? 11:?? 12:?? 1:?? 2:?? 3:?? 4:60.00 5:30.00");
    EXPECT_EQ(part.chart.title, u"Last 12 months update to 04/05/26 12:00");

    // The meter is new: of the other months it says that there is nothing.
    QString others;
    for (int back = 2; back < 11; ++back)
        others += today.addMonths(-back).toString(u"'*#18*512*52#'yy#M'*4294967295##'"_s);
    EXPECT_EQ(ask(Year, today, others).total, u"Tot:?? m³") << "the present one goes on";
    EXPECT_EQ(ask(Year, today, u"*#18*512*53*40##"_s).total, u"Tot:111.00 m³");
}
