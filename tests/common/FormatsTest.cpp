#include "common/Formats.h"

#include "common/Addresses.h"
#include "common/Temperature.h"

#include <gmock/gmock.h>

#include <QLocale>
#include <QRegularExpression>

using testing::ElementsAre;

TEST(FormatsTest, NamesUnitsAndCurrencies)
{
    EXPECT_EQ(GetUnitLabel(1), "kW");
    EXPECT_EQ(GetUnitLabel(11), "m³");
    EXPECT_EQ(GetUnitLabel(19), "kW");
    EXPECT_EQ(GetUnitLabel(0) + GetUnitLabel(20), "");
    EXPECT_EQ(GetCurrencyCode(1) + GetCurrencyCode(15), "EURCHF");
    EXPECT_EQ(GetCurrencyCode(0) + GetCurrencyCode(16), "");
}

TEST(FormatsTest, WritesTemperaturesPricesAndDatesAsTheCountryDoes)
{
    struct Case
    {
        QLocale::Country country;
        const char *temperature;
        const char *price;
        const char *date;
    };
    const QLocale before;
    const QDateTime time({2026, 5, 4}, {7, 8});
    for (const Case &c : {Case{QLocale::UnitedStates, "-21.5°C", "1234.57", "04/05/26 07:08"},
             {QLocale::Germany, "-21,5°C", "1234,57", "04.05.26 07:08"},
             {QLocale::Netherlands, "-21,5°C", "1234,57", "04-05-26 07:08"},
             {QLocale::Finland, "-21,5°C", "1234,57", "04.05.26 07.08"}}) {
        QLocale::setDefault(QLocale(QLocale::AnyLanguage, c.country));
        EXPECT_EQ(TemperatureText(-21.5), QString::fromUtf8(c.temperature));
        EXPECT_EQ(screenNumber(1234.565, 2), c.price);
        EXPECT_EQ(screenDate(time, "dd/MM/yy HH:mm"), c.date);
    }
    QLocale::setDefault(before);
    EXPECT_EQ(screenNumber(1.005, 2), "1.01");
    EXPECT_EQ(screenNumber(-0.5, 0), "-1");
}

TEST(FormatsTest, AnyCountryReadsItsTimes)
{
    const QLocale before;
    const QString odd = "(?<!\\p{L})B|[,(\\[]\\W*$|UTC"; // What Qt leaves of a format.
    for (const QLocale &locale :
        QLocale::matchingLocales(QLocale::AnyLanguage, QLocale::AnyScript, QLocale::AnyCountry)) {
        QLocale::setDefault(locale);
        const QString minutes = locale.zeroDigit() + locale.toString(4);
        for (const auto type : {QLocale::ShortFormat, QLocale::LongFormat}) {
            const QString morning = screenTime({8, 4}, type);
            const QString evening = screenTime({20, 4}, type);
            const std::string where = QString(locale.name() + ": " + evening).toStdString();
            EXPECT_NE(morning, evening) << where;
            EXPECT_FALSE(evening.contains(QRegularExpression(odd))) << where;
            EXPECT_TRUE(type == QLocale::LongFormat || morning.contains(minutes)) << where;
        }
    }
    QLocale::setDefault(QLocale("zh_TW"));
    EXPECT_EQ(screenMoment(QDateTime({2026, 5, 4}, {20, 14})), "2026/5/4 下午8:14");
    QLocale::setDefault(before);
}

TEST(FormatsTest, WritesTimesAndIdentities)
{
    EXPECT_EQ(LogTime(QDateTime({2026, 5, 4}, {7, 8, 9})), "04/05/2026 07:08:09");
    const QRegularExpression form("^\\{[0-9A-F]{8}(-[0-9A-F]{4}){3}-[0-9A-F]{12}\\}$");
    EXPECT_TRUE(form.match(NewGUID()).hasMatch());
    EXPECT_NE(NewGUID(), NewGUID());
}

TEST(FormatsTest, HoursFromUtcLeaveOutDaylightSavingAndHalfHours)
{
    const QByteArray before = qgetenv("TZ");
    QList<int> hours;
    for (const char *zone : {"Europe/Rome", "Asia/Kolkata", "America/St_Johns", "UTC"}) {
        qputenv("TZ", zone);
        hours.append(GetTimeZoneBias());
    }
    before.isNull() ? qunsetenv("TZ") : qputenv("TZ", before);
    EXPECT_THAT(hours, ElementsAre(1, 5, -3, 0));
}

TEST(AddressesTest, WritesLightPointsWithOneOrTwoDigitsEach)
{
    struct Case
    {
        int area;
        int point;
        const char *address;
    };
    for (const Case &c : {Case{0, 3, "03"}, {0, 12, "0012"}, {10, 5, "1005"}, {10, 12, "1012"},
             {1, 5, "15"}, {1, 12, "0112"}})
        EXPECT_EQ(BuildAddrAPL(c.area, c.point), c.address);
}

TEST(AddressesTest, ReadsConfiguratorsInARowAsOneNumber)
{
    EXPECT_EQ(JoinDigits({0, 1, 2}), 12);
    EXPECT_EQ(JoinDigits({1, 0, 5}), 105);
    EXPECT_EQ(JoinDigits({0, 0}), 0);
    EXPECT_EQ(JoinDigits({99999, 99999, 9}), -1);
    EXPECT_EQ(JoinDigits({1, -2}), -1);
}

TEST(TemperatureTest, ReadsAndWritesTheFieldsOfFrames)
{
    for (const auto &[celsius, field] : {std::pair(21.5, "0215"), {-5, "1050"}, {40, "0400"},
             {0, "0000"}, {-12.3, "1123"}, {5.04, "0050"}}) {
        EXPECT_EQ(TemperatureField(celsius), field);
        EXPECT_NEAR(TemperatureValue(QString(field)), celsius, 0.05);
    }
    EXPECT_EQ(TemperatureText(20), QString::fromUtf8("20°C"));
    EXPECT_EQ(TemperatureText(-21.5), QString::fromUtf8("-21.5°C"));
}
