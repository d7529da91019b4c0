#include "consoles/energy/EnergyPeriod.h"
#include "toolkit/Clock.h"
#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

namespace {

constexpr auto Day = Contaimpulsi::DayView;
constexpr auto Month = Contaimpulsi::MonthView;
constexpr auto Year = Contaimpulsi::YearView;

} // namespace

TEST(EnergyPeriodTest, GoesAsFarBackAsMetersRemember)
{
    const struct
    {
        QDate today;
        int family;
        Contaimpulsi::View view;
        QDate first; ///< A day earlier, or a month, isn't known any more.
    } cases[] = {
        {{2025, 5, 15}, Contaimpulsi::Energy, Day, {2023, 6, 1}},
        {{2025, 5, 15}, Contaimpulsi::Gas, Day, {2024, 6, 1}},
        {{2025, 5, 15}, Contaimpulsi::Energy, Month, {2023, 5, 1}},
        {{2025, 5, 15}, Contaimpulsi::Water, Month, {2024, 5, 1}},
        {{2025, 12, 31}, Contaimpulsi::Gas, Day, {2025, 1, 1}},
        {{2025, 12, 31}, Contaimpulsi::Energy, Day, {2024, 1, 1}},
        {{2025, 2, 28}, Contaimpulsi::HotWater, Month, {2024, 2, 1}},
    };
    for (const auto &c : cases) {
        const ManualClock clock(QDateTime(c.today, {12, 0}));
        EnergyPeriod period(c.family);
        period.setView(c.view);
        EXPECT_EQ(period.date(), c.today);
        period.step(1);
        EXPECT_EQ(period.date(), c.today) << "nobody knows tomorrow";
        EXPECT_FALSE(period.setDate(c.today.addMonths(1)));
        EXPECT_TRUE(period.setDate(c.first)) << c.today.toString().toStdString();
        period.step(-1);
        EXPECT_EQ(period.date(), c.first);
        EXPECT_FALSE(period.setDate(c.first.addDays(-1)));
        period.setView(Year);
        EXPECT_FALSE(period.setDate(c.today));
        period.step(-1);
        EXPECT_EQ(period.date(), c.today);
    }
}

/// Also over the end of a month, a leap day, and the nights in which clocks are changed.
TEST(EnergyPeriodTest, StepsByWholeDaysAndMonths)
{
    const QByteArray zone = qgetenv("TZ");
    qputenv("TZ", "Europe/Rome");
    const struct
    {
        QDateTime now;
        Contaimpulsi::View view;
        int steps;
        QString text;
    } cases[] = {
        {QDateTime({2026, 3, 30}, {0, 30}), Day, 1, u"29/03/26"_s},
        {QDateTime({2026, 3, 30}, {0, 30}), Day, 2, u"28/03/26"_s},
        {QDateTime({2026, 10, 26}, {23, 30}), Day, 2, u"24/10/26"_s},
        {QDateTime({2028, 3, 1}, {0, 0}), Day, 1, u"29/02/28"_s},
        {QDateTime({2026, 1, 1}, {0, 0}), Day, 1, u"31/12/25"_s},
        {QDateTime({2026, 3, 31}, {12, 0}), Month, 1, u"02/26"_s},
        {QDateTime({2026, 1, 31}, {12, 0}), Month, 2, u"11/25"_s},
        {QDateTime({2026, 1, 31}, {12, 0}), Year, 0, u"Last 12 months"_s},
    };
    for (const auto &c : cases) {
        const ManualClock clock(c.now);
        EnergyPeriod period(Contaimpulsi::Energy);
        period.setView(c.view);
        const QString today = period.text();
        for (int i = 0; i < c.steps; ++i)
            period.step(-1);
        EXPECT_EQ(period.text(), c.text);
        for (int i = 0; i < c.steps; ++i)
            period.step(1);
        EXPECT_EQ(period.text(), today);
    }
    zone.isNull() ? qunsetenv("TZ") : qputenv("TZ", zone);
}
