#include "ConsoleAtWork.h"

#include "objects/energy/Contaimpulsi.h"
#include "toolkit/BarChart.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// The console of a house with two groups of energy meters and one for water behind a gateway.
class EnergyConsoleTest : public ConsoleAtWork
{
protected:
    void start()
    {
        for (const char *device : {"meter 1 power=1200", "meter 2 power=3000", "meter 7 power=12"})
            EXPECT_EQ(gateway.addDevice(QString::fromLatin1(device)), QString());
        Tariffs prices;
        prices.Add({.ID = 1, .TariffValue = 0.25});
        window.project()->setTariffs(prices);
        house = &addGroup(
            Contaimpulsi::Energy, {{1, u"House"_s, 1, 1, 1}, {2, u"Heat pump"_s, 1, 1, 0}});
        workshop = &addGroup(
            Contaimpulsi::Energy, {{2, u"The same"_s, 1, 1, 0}, {3, u"Workshop"_s, 1, 1, 0}});
        water = &addGroup(Contaimpulsi::Water, {{7, u"Water"_s, 3, 1, 0}});
        begin();
        console = openOf(*house);
        takeHeard();
    }
    Contaimpulsi &addGroup(int family, const QList<MeterInterface> &interfaces)
    {
        auto &meters = add<Contaimpulsi>();
        meters.setProperty("TariffFamilies", family);
        meters.setInterfaces(interfaces);
        return meters;
    }
    ConsoleWindow *openOf(Contaimpulsi &meters)
    {
        const QList<ConsoleWindow *> before = consoles.all();
        consoles.open(&meters);
        for (ConsoleWindow *each : consoles.all()) {
            if (!before.contains(each))
                return each;
        }
        return nullptr;
    }

    ConsoleFace &pane(const char *name) const
    {
        return *console->findChild<ConsoleFace *>(QString::fromLatin1(name));
    }
    /// Presses it so often on the pane where a date is entered.
    void adjust(int code, int times = 1)
    {
        for (int i = 0; i < times; ++i) {
            emit pane("frmLeftImpulse").pressed(code, 0);
            emit pane("frmLeftImpulse").released(code, 0);
        }
    }
    QString date() const
    {
        return captionOf(pane("frmLeftImpulse"), 124) % u'/'
            % captionOf(pane("frmLeftImpulse"), 125) % u'/'
            % captionOf(pane("frmLeftImpulse"), 126);
    }
    const BarChart::Data &chart() const { return console->face().control<BarChart>(999)->data(); }
    SkinnedGrid &lines() const { return *pane("frmListImpulse").control<SkinnedGrid>(399); }
    QString value(int row) const
    {
        const auto &table = *pane("frmRegImpulse").control<SkinnedGrid>(426);
        return table.text(row, 0) % u": "_s % table.text(row, 1);
    }

    Contaimpulsi *house = nullptr;
    Contaimpulsi *workshop = nullptr;
    Contaimpulsi *water = nullptr;
};

} // namespace

/// Day, month and year agree with one another, since the meter has counted the same.
TEST_F(EnergyConsoleTest, ShowsWhatTheMeterHasCounted)
{
    start();
    EXPECT_EQ(caption(101), u"IP:%1 - Electricity line - House"_s.arg(ownAddress()));
    EXPECT_EQ(caption(129), u"Tot:?? kWh");
    EXPECT_TRUE(press(68));
    EXPECT_EQ(caption(118), u"03/05/26");
    EXPECT_THAT(takeHeard(), IsEmpty()) << "only when told to";
    EXPECT_TRUE(press(147));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*18*57#5#3*51##"_s));
    const QString ofDay = caption(129).section(u':', 1).section(u' ', 0, 0);
    double sum = 0;
    for (const BarChart::Bar &bar : chart().bars)
        sum += bar.value;
    EXPECT_NEAR(sum, ofDay.toDouble(), 0.005);
    EXPECT_GT(sum, 20);

    EXPECT_TRUE(press(43));
    EXPECT_TRUE(press(68));
    EXPECT_TRUE(press(56));
    EXPECT_FALSE(console->face().control<MyButton>(146)->ToggleValue());
    EXPECT_TRUE(press(147));
    EXPECT_EQ(takeHeard().size(), 3);
    EXPECT_EQ(value(0), u"Day: kWh");
    EXPECT_EQ(value(3), u"3: "_s + ofDay);
    EXPECT_EQ(value(31), u"31: 0.00");
    const QString ofMonth = caption(129);
    EXPECT_TRUE(press(198));
    EXPECT_EQ(value(24).section(u':', 0, 0), u"24");
    EXPECT_EQ(pane("frmRegImpulse").control<SkinnedGrid>(426)->Rows(), 25);

    EXPECT_TRUE(press(44));
    EXPECT_FALSE(press(198));
    EXPECT_FALSE(press(56));
    EXPECT_TRUE(press(147));
    clock.pass(1000);
    EXPECT_EQ(takeHeard().size(), 12);
    EXPECT_GT(caption(129).section(u':', 1).section(u' ', 0, 0).toDouble(), 5000);
    EXPECT_EQ(value(1), u"5: "_s + ofMonth.section(u':', 1).section(u' ', 0, 0));
    EXPECT_EQ(value(12).section(u':', 0, 0), u"6");
    EXPECT_EQ(chart().bars.last().label, u"5");

    EXPECT_TRUE(press(199));
    EXPECT_EQ(value(0), u"Month: EUR");
    EXPECT_TRUE(press(240));
    EXPECT_EQ(value(0), u"Month: kWh");
}

TEST_F(EnergyConsoleTest, ListsEachMeterOnceAndShowsTheOneChosen)
{
    start();
    QStringList names;
    for (int row = 0; row < lines().Rows(); ++row)
        names.append(lines().text(row, 0));
    EXPECT_THAT(names, ElementsAre(u"House"_s, u"Heat pump"_s, u"Workshop"_s));
    EXPECT_TRUE(press(147));
    EXPECT_THAT(takeHeard(),
        ElementsAre(u"*#18*51*#1200#1*255##"_s, u"*#18*51*54##"_s, u"*18*57#5#4*51##"_s));
    EXPECT_TRUE(caption(139).endsWith(u"kW"_s)) << caption(139).toStdString();
    EXPECT_TRUE(press(199));
    EXPECT_TRUE(caption(139).endsWith(u"EUR/h"_s));

    // A click on another group chooses its first meter. The present value ends, and so does money,
    // for this meter has no price.
    EXPECT_TRUE(press(43));
    consoles.open(workshop);
    clock.pass(200);
    EXPECT_EQ(lines().currentRow(), 1);
    EXPECT_EQ(caption(129), u"Tot:?? kWh");
    EXPECT_FALSE(press(199));
    EXPECT_FALSE(press(240));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#18*51*#1200#1*0##"_s));
    EXPECT_TRUE(press(43));
    consoles.open(house);
    EXPECT_EQ(lines().currentRow(), 1) << "it is one of these";
    EXPECT_EQ(caption(118), u"05/26");
    clickCell(pane("frmListImpulse"), 399, 0);
    EXPECT_EQ(caption(118), u"04/05/26");
    EXPECT_EQ(caption(139), u"") << "what was true when another meter was chosen";

    EXPECT_TRUE(press(147));
    takeHeard();
    EXPECT_TRUE(press(1));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#18*51*#1200#1*0##"_s));
    consoles.open(house);
    EXPECT_TRUE(press(199)) << "quantities again";

    console = openOf(*water);
    EXPECT_EQ(caption(101), u"IP:%1 - Water - Water"_s.arg(ownAddress()));
    takeHeard();
    clock.pass(23'000);
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#18*57*1134##"_s, u"*#18*57*1134##"_s));
}

TEST_F(EnergyConsoleTest, TakesADateFromTheOperator)
{
    start();
    EXPECT_EQ(date(), u"04/05/2026");
    adjust(59, 4);
    adjust(61);
    EXPECT_EQ(date(), u"31/04/2026");
    EXPECT_TRUE(click(pane("frmLeftImpulse"), 209));
    EXPECT_EQ(caption(118), u"01/05/26") << "April has thirty days";
    EXPECT_THAT(takeHeard(), ElementsAre(u"*18*57#5#1*51##"_s));
    adjust(62);
    EXPECT_EQ(date(), u"31/04/2026");
    adjust(63, 5);
    EXPECT_EQ(date(), u"31/04/2024");
    EXPECT_TRUE(click(pane("frmLeftImpulse"), 209));
    EXPECT_EQ(caption(118), u"01/05/26") << "nobody remembers that day";
    EXPECT_THAT(takeHeard(), IsEmpty());

    EXPECT_TRUE(press(43));
    EXPECT_EQ(date(), u"/05/2026");
    EXPECT_FALSE(click(pane("frmLeftImpulse"), 58));
    adjust(61, 6);
    adjust(63);
    EXPECT_TRUE(click(pane("frmLeftImpulse"), 209));
    EXPECT_EQ(caption(118), u"11/25");
    EXPECT_EQ(chart().bars.size(), 30);
    EXPECT_EQ(takeHeard().size(), 3);

    EXPECT_TRUE(press(44));
    EXPECT_EQ(date(), u"//");
    EXPECT_FALSE(click(pane("frmLeftImpulse"), 209));
}

TEST_F(EnergyConsoleTest, WhoWatchesTodayGoesOnAfterMidnight)
{
    clock.setDateTime(QDateTime({2026, 5, 4}, {23, 59, 50}));
    start();
    EXPECT_TRUE(press(147));
    EXPECT_TRUE(caption(139).startsWith(u"Inst:"_s));
    takeHeard();
    clock.pass(12'000);
    EXPECT_EQ(caption(118), u"05/05/26");
    EXPECT_EQ(caption(129), u"Tot:?? kWh");
    EXPECT_THAT(chart().bars, IsEmpty());
    EXPECT_THAT(takeHeard(), IsEmpty()) << "for the gateway it may be yesterday";
    EXPECT_TRUE(caption(139).startsWith(u"Inst:"_s));
    EXPECT_TRUE(press(43)); // Whatever is looked at meanwhile.
    clock.pass(60'000);
    EXPECT_TRUE(press(146));
    EXPECT_EQ(chart().title, u"Data 05/05/26 update to 00:01");
    EXPECT_TRUE(caption(139).startsWith(u"Inst:"_s));

    // One that has chosen another day keeps it.
    EXPECT_TRUE(press(68));
    clock.setDateTime(QDateTime({2026, 5, 6}, {0, 0, 10}));
    clock.pass(2000);
    EXPECT_EQ(caption(118), u"04/05/26");
}

TEST_F(EnergyConsoleTest, TheLastTwelveMonthsGoOnWithANewOne)
{
    start();
    EXPECT_TRUE(press(43));
    clock.setDateTime(QDateTime({2026, 6, 1}, {0, 10}));
    clock.pass(1000);
    EXPECT_EQ(caption(118), u"05/26") << "the month that is shown stays";

    EXPECT_TRUE(press(44));
    clock.setDateTime(QDateTime({2026, 7, 1}, {0, 10}));
    clock.pass(1000);
    EXPECT_TRUE(press(147));
    clock.pass(1000);
    EXPECT_EQ(chart().bars.last().label, u"7");
}

/// The night in which clocks go forward has 23 hours, and the day is shown whole.
TEST_F(EnergyConsoleTest, ShowsTheDayOnWhichClocksAreChanged)
{
    const QByteArray zone = qgetenv("TZ");
    qputenv("TZ", "Europe/Rome");
    clock.setDateTime(QDateTime({2026, 3, 30}, {0, 30}));
    start();
    EXPECT_TRUE(press(68));
    EXPECT_TRUE(press(147));
    EXPECT_EQ(chart().title, u"Data 29/03/26 update to 00:30");
    EXPECT_EQ(value(3), u"3: 0.00") << "from two to three there is no time";
    EXPECT_NE(value(2), u"2: 0.00");
    EXPECT_NE(value(24), u"24: 0.00");
    zone.isNull() ? qunsetenv("TZ") : qputenv("TZ", zone);
}
