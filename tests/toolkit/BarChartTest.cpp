#include "toolkit/BarChart.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QHelpEvent>
#include <QToolTip>

#include <cmath>

using namespace Qt::StringLiterals;

TEST(BarChartTest, LeavesRoomForTheGreatestValue)
{
    const struct
    {
        double greatest;
        double step;
    } cases[] = {{0, 0.2}, {1, 0.2}, {1.01, 0.25}, {2.79, 0.6}, {5, 1}, {5.1, 1.5}, {41, 10},
        {100000, 20000}, {0.003, 0.0006}, {-4, 0.2}, {INFINITY, 0.2}};
    for (const auto &[greatest, step] : cases)
        EXPECT_DOUBLE_EQ(BarChart::step(greatest), step) << greatest;
}

TEST(BarChartTest, LabelsHaveTheDecimalsThatTellThemApart)
{
    for (const auto &[value, format] :
        {std::pair(0.0003, u"0.00000"_s), {2.79, u"0.0"_s}, {1.1, u"0.00"_s}, {8000, u"0"_s}}) {
        BarChart chart;
        chart.resize(400, 200);
        chart.setData({{}, {}, {}, {{u"1"_s, value}}});
        const QImage picture = chart.grab().toImage();
        chart.AxisY.Format = format;
        EXPECT_EQ(picture, chart.grab().toImage()) << value;
    }
}

TEST(BarChartTest, DrawsBarsAndTellsTheirValues)
{
    BarChart chart;
    chart.resize(400, 200);
    chart.setData(
        {u"Title"_s, u"Days"_s, u"KWh"_s, {{u"1"_s, 5}, {u"2"_s, 0}, {u"3"_s, 2.5, u"2.50"_s}}});
    const QImage picture = chart.grab().toImage();
    const auto height = [&](int x) {
        int pixels = 0;
        for (int y = 0; y < picture.height(); ++y)
            pixels += picture.pixelColor(x, y) == toColour(chart.BarColor);
        return pixels;
    };
    EXPECT_GT(height(80), 100);
    EXPECT_EQ(height(210), 0);
    EXPECT_NEAR(height(340), height(80) / 2, 1);

    QHelpEvent help(QEvent::ToolTip, {340, 100}, {340, 100});
    QCoreApplication::sendEvent(&chart, &help);
    EXPECT_EQ(QToolTip::text(), u"<span>3: 2.50 KWh</span>");
}
