#include "ConsoleAtWork.h"

#include "objects/energy/StopGo.h"

#include <QTableWidget>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// The console of a basic breaker (1), one that tests itself (2) and one with times to set (3).
class BreakerConsoleTest : public ConsoleAtWork
{
protected:
    BreakerConsoleTest()
    {
        for (int number = 1; number <= 3; ++number) {
            EXPECT_EQ(gateway.addDevice(u"breaker %1"_s.arg(number)), QString());
            auto &breaker = add<StopGo>();
            breaker.setProperty("Configuratore_A3", number);
            breaker.setProperty("StopGoType", number);
            breaker.Etichetta.clear();
            breakers.append(&breaker);
        }
        begin();
        consoles.open(breakers[0]);
        console = consoles.all().value(0);
        EXPECT_TRUE(press(42));
        heard.clear();
    }

    /// Waits until the breaker has answered what the console asks it.
    void open(int number)
    {
        consoles.open(breakers[number - 1]);
        clock.pass(200);
        heard.clear();
    }
    QString cell(int code, int row, int column = 1) const
    {
        return console->face().control<SkinnedGrid>(code)->text(row, column);
    }
    /// Codes that only some types, pages or states have.
    QList<int> seen() const
    {
        QList<int> codes;
        for (const int code : {97, 98, 99, 100, 107, 110, 111, 137, 138, 145, 160, 161, 162, 164,
                 167, 169, 418, 419, 422, 425}) {
            if (console->face().control<SkinnedControl>(code)->isVisible())
                codes.append(code);
        }
        return codes;
    }
    void tell(int number, const QString &bits)
    {
        gateway.report(u"*#18*1%1*250*%2##"_s.arg(number).arg(bits));
        clock.pass(200);
    }

    QList<StopGo *> breakers;
};

} // namespace

TEST_F(BreakerConsoleTest, ShowsWhatATypeHasInEachState)
{
    const struct
    {
        int breaker;
        QString bits;
        QList<int> seen;
    } cases[] = {
        {1, u"0"_s, {97, 418}},
        {1, u"11000000001"_s, {97, 137, 138, 160, 161, 418}},
        {2, u"0"_s, {98, 99, 100, 164, 425}},
        {3, u"0"_s, {98, 110, 167, 169, 425}},
        {3, u"1"_s, {98, 107, 111, 167, 169, 425}},
    };
    for (const auto &c : cases) {
        open(c.breaker);
        tell(c.breaker, c.bits);
        EXPECT_EQ(seen(), c.seen) << c.breaker << ' ' << c.bits.toStdString();
    }
    EXPECT_TRUE(press(44));
    EXPECT_EQ(seen(), QList<int>({145, 162, 419, 422}));
    EXPECT_FALSE(press(42)) << "it asks for states";

    // Nothing is known while the gateway is silent.
    gateway.close();
    clock.pass(1000);
    press(43);
    EXPECT_EQ(seen(), QList<int>({167, 169, 425}));
    EXPECT_EQ(cell(425, 1), u"??");
    EXPECT_EQ(caption(167), u"??");
    EXPECT_TRUE(press(28));
    EXPECT_EQ(caption(167), u"??") << "there is nothing to count from";
}

/// Each button, what the gateway hears, and what is shown when it has answered.
TEST_F(BreakerConsoleTest, EveryButtonReachesTheBreaker)
{
    const struct
    {
        int breaker;
        int button;
        QStringList heard;
        int row;
        QString shown;
    } cases[] = {
        {1, 97, {u"*18*27*11##"_s, u"*#18*11*250##"_s}, 2, u"Disabled"_s},
        {1, 97, {u"*18*26*11##"_s, u"*#18*11*250##"_s}, 2, u"Enabled"_s},
        {2, 98, {u"*18*27*12##"_s, u"*#18*12*250##"_s}, 2, u"Disabled"_s},
        {2, 100, {u"*18*24*12##"_s}, 3, u"Disabled"_s},
        {2, 100, {u"*18*23*12##"_s}, 3, u"Enabled"_s},
        {2, 99, {u"*18*25*12##"_s}, 1, u"Closed"_s},
        {3, 110, {u"*18*22*13##"_s}, 1, u"Open"_s},
        {3, 107, {u"*18*29*13##"_s, u"*#18*13*250##"_s}, 3, u"Disabled"_s},
        {3, 107, {u"*18*28*13##"_s, u"*#18*13*250##"_s}, 3, u"Enabled"_s},
        {3, 111, {u"*18*21*13##"_s}, 1, u"Closed"_s},
    };
    for (const auto &c : cases) {
        open(c.breaker);
        EXPECT_TRUE(press(c.button)) << c.button;
        EXPECT_EQ(takeHeard(), c.heard) << c.button;
        EXPECT_EQ(cell(c.breaker == 1 ? 418 : 425, c.row), c.shown) << c.button;
    }
    press(42);
    EXPECT_EQ(takeHeard(),
        QStringList({u"*#18*11*250##"_s, u"*#18*12*250##"_s, u"*#18*12*212##"_s, u"*#18*13*250##"_s,
            u"*#18*13*214##"_s, u"*#18*13*213##"_s}));
    press(44);
    press(145);
    EXPECT_EQ(takeHeard().size(), 9);
    EXPECT_EQ(cell(419, 2), u"15") << "it was opened once more";
    EXPECT_EQ(cell(422, 1), u"2.7 Ω");
    EXPECT_FALSE(caption(162).contains(u"??"));
}

TEST_F(BreakerConsoleTest, SettingsReachTheBreakerTheyWereMadeFor)
{
    open(3);
    for (int i = 0; i < 7; ++i)
        EXPECT_TRUE(press(28));
    EXPECT_EQ(caption(167), u"10") << "the most, from 5";
    EXPECT_THAT(takeHeard(), IsEmpty());
    clock.pass(1000);
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#18*13*#213*10##"_s, u"*#18*13*213##"_s));

    // The operator goes on to another breaker at once.
    press(25);
    consoles.open(breakers[1]);
    clock.pass(100);
    EXPECT_THAT(takeHeard(),
        ElementsAre(
            u"*#18*13*#214*14##"_s, u"*#18*13*214##"_s, u"*#18*12*250##"_s, u"*#18*12*212##"_s));
    EXPECT_EQ(caption(164), u"28");

    // What the breaker refuses gives way to its own value.
    gateway.report(u"*#18*12*212*28##"_s);
    press(26);
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#18*12*#212*29##"_s, u"*#18*12*212##"_s));
    gateway.report(u"*#18*12*212*20##"_s);
    clock.pass(5000);
    EXPECT_EQ(caption(164), u"29");
    clock.pass(7000);
    EXPECT_NE(caption(164), u"28");
}

/// The breaker doesn't report it by itself.
TEST_F(BreakerConsoleTest, ShowsWhatAnotherPanelHasSet)
{
    Connector()->SendVelkCmd(ownAddress(), u"20000"_s, {}, u"*18*27*11##"_s, 1);
    clock.pass(200);
    EXPECT_EQ(cell(418, 2), u"Enabled");
    console->CloseMe();
    consoles.open(breakers[0]);
    clock.pass(200);
    EXPECT_EQ(cell(418, 2), u"Disabled");
    EXPECT_THAT(takeHeard(), ElementsAre(u"*18*27*11##"_s, u"*#18*11*250##"_s));
}

TEST_F(BreakerConsoleTest, TheListMarksFaultsAndChooses)
{
    auto &pane = *console->findChild<ConsolePane *>(u"frmListSG"_s);
    const auto &list = *pane.control<SkinnedGrid>(411);
    const auto isMarked = [&list](int row) {
        return !list.table().item(row, 1)->data(Qt::DecorationRole).value<QPixmap>().isNull();
    };
    EXPECT_EQ(list.text(2, 0), u"ZazoZezAv 3");
    tell(2, u"1"_s);
    tell(3, u"10001"_s);
    EXPECT_FALSE(isMarked(1));
    EXPECT_TRUE(isMarked(2));
    press(44);
    clickCell(pane, 411, 2);
    EXPECT_EQ(cell(425, 1, 2), u"Ground");
    EXPECT_EQ(list.currentRow(), 2);
    EXPECT_EQ(caption(101), u"ZazoZezAv 3-"_s + ownAddress());
}
