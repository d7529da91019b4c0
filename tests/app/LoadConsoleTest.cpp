#include "ConsoleAtWork.h"

#include "objects/household/ElettroDLNK.h"

#include <QDialog>
#include <QTableWidget>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class LoadConsoleTest : public ConsoleAtWork
{
protected:
    ElettroDLNK &addLoad(ElettroDLNK::Type type, int address, const QString &name = {})
    {
        const QString kind = type == ElettroDLNK::Managed ? u"managedload"_s : u"load"_s;
        EXPECT_EQ(gateway.addDevice(kind + u' ' + QString::number(address)), QString());
        auto &load = add<ElettroDLNK>();
        load.setActuatorType(type);
        load.setADDCarico(address);
        load.Etichetta = name;
        return load;
    }
    void open(ElettroDLNK &load)
    {
        consoles.open(&load);
        console = consoles.all().value(0);
        grid = console->face().control<SkinnedGrid>(load.isManaged() ? 428 : 405);
    }

    void pressCell(int row, int column)
    {
        emit console->face().cellClicked(grid->code(), row, column);
        clock.pass(200);
    }
    bool hasPicture(int row, int column) const
    {
        const QVariant picture = grid->table().item(row, column)->data(Qt::DecorationRole);
        return !picture.value<QPixmap>().isNull();
    }
    void report(const QString &frame)
    {
        gateway.report(frame);
        clock.pass(200);
    }

    SkinnedGrid *grid = nullptr;
};

} // namespace

TEST_F(LoadConsoleTest, LoadsOfACentralUnitAreForcedWhenTheyAreDetached)
{
    ElettroDLNK &oven = addLoad(ElettroDLNK::Controlled, 3, u"Oven"_s);
    addLoad(ElettroDLNK::Controlled, 1);
    begin();
    open(oven);
    EXPECT_EQ(grid->currentRow(), 1) << "the one that was clicked on the sheet";
    EXPECT_FALSE(hasPicture(0, 1)) << "nothing is known yet";
    EXPECT_TRUE(press(42));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*#3##"_s));
    EXPECT_EQ(grid->text(0, 0), u"1 - Load");
    EXPECT_EQ(grid->text(1, 0), u"3 - Oven");
    EXPECT_TRUE(hasPicture(1, 1));
    EXPECT_FALSE(hasPicture(1, 2));
    pressCell(1, 2);
    EXPECT_THAT(takeHeard(), IsEmpty());

    report(u"*3*0*#3##"_s);
    EXPECT_TRUE(hasPicture(1, 2));
    pressCell(1, 1);
    EXPECT_THAT(takeHeard(), IsEmpty());
    pressCell(1, 2);
    EXPECT_THAT(takeHeard(), ElementsAre(u"*3*2*#3##"_s));
    EXPECT_FALSE(hasPicture(1, 2)) << "it is on again";
}

namespace {

/// A boiler (12) and a car (3) with actuators, the boiler with its details open. Behind another
/// gateway there is a load with the boiler's number.
class ManagedLoadTest : public LoadConsoleTest
{
protected:
    ManagedLoadTest()
    {
        Tariffs prices;
        prices.Add({.ID = 4, .TariffValue = 0.2});
        window.project()->setTariffs(prices);
        ElettroDLNK &boiler = addLoad(ElettroDLNK::Managed, 12, u"Boiler"_s);
        boiler.ActuatorVerBTariff = 4;
        addLoad(ElettroDLNK::Managed, 3).ActuatorVerBType = 0;
        auto &far = add<ElettroDLNK>();
        far.setServerIp(u"127.0.0.1"_s);
        far.setActuatorType(ElettroDLNK::Managed);
        far.setADDCarico(12);
        begin();
        open(boiler);
        press(42);
        pressCell(1, 3);
        pane = console->findChild<ConsolePane *>(u"frmRegCB"_s);
        EXPECT_EQ(captionOf(*pane, 101), u"12 - Boiler");
        EXPECT_EQ(takeHeard().last(), u"*#18*712#0*#1200#1*255##");
    }
    bool pressInPane(int code) { return click(*pane, code); }
    QString value(int row) const { return pane->control<SkinnedGrid>(429)->text(row, 1); }

    ConsolePane *pane = nullptr;
};

} // namespace

/// Each button, and what the gateway hears of it.
TEST_F(ManagedLoadTest, EveryButtonReachesTheLoad)
{
    const auto hold = [this](int code) {
        emit pane->pressed(code, 0);
        emit pane->released(code, 0);
    };
    hold(24);
    hold(24);
    hold(25);
    const struct
    {
        int button;
        QStringList heard;
        QStringList counters;
    } cases[] = {
        {177, {u"*18*73#2*712#0##"_s}, {u"??"_s, u"??"_s}},
        {176, {u"*18*74*712#0##"_s}, {u"??"_s, u"??"_s}},
        {42, {u"*#18*712#0*72#1##"_s, u"*#18*712#0*72#2##"_s}, {u"12.50"_s, u"486.30"_s}},
        {189, {u"*18*75#1*712#0##"_s}, {u"0.00"_s, u"486.30"_s}},
        {190, {u"*18*75#2*712#0##"_s}, {u"0.00"_s, u"0.00"_s}},
    };
    for (const auto &c : cases) {
        EXPECT_TRUE(pressInPane(c.button)) << c.button;
        EXPECT_EQ(takeHeard(), c.heard) << c.button;
        EXPECT_EQ(QStringList({value(2), value(4)}), c.counters) << c.button;
    }
    emit pane->cellClicked(429, 4, 2);
    emit pane->cellClicked(429, 4, 1);
    emit pane->cellClicked(429, 3, 2);
    clock.pass(100);
    EXPECT_THAT(takeHeard(), ElementsAre(u"*18*75#2*712#0##"_s));
    EXPECT_THAT(std::exchange(messages, {}),
        ElementsAre(u"1 → 0\n12 - Boiler\nContinue?"_s, u"2 → 0\n12 - Boiler\nContinue?"_s,
            u"2 → 0\n12 - Boiler\nContinue?"_s));
    answer = AnswerNo;
    EXPECT_TRUE(pressInPane(189));
    EXPECT_THAT(takeHeard(), IsEmpty());

    report(u"*#18*712#0*71*1*0*0*0*0*0##"_s);
    EXPECT_FALSE(pressInPane(177) || pressInPane(176)) << "a detached load is forced in the list";
    pressCell(1, 2);
    EXPECT_THAT(takeHeard(), ElementsAre(u"*18*73#*712#0##"_s));
    EXPECT_TRUE(pressInPane(176));
}

TEST_F(ManagedLoadTest, AQuestionKeepsItsConsoleWhenTheMainWindowIsMinimised)
{
    DialogAnswers::message = [this](auto...) {
        QDialog question(&window);
        question.setModal(true);
        question.show();
        window.setWindowState(Qt::WindowMinimized);
        return AnswerYes;
    };
    EXPECT_TRUE(pressInPane(189));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*18*75#1*712#0##"_s));
    EXPECT_TRUE(console->isVisible());
    window.setWindowState(Qt::WindowNoState);
    window.setWindowState(Qt::WindowMinimized);
    EXPECT_FALSE(console->isVisible());
}

TEST_F(ManagedLoadTest, ValuesAreEnergyOrMoney)
{
    report(u"*#18*712#0*113*1500##"_s);
    EXPECT_EQ(value(0), u"1.50 kW");
    EXPECT_TRUE(pressInPane(199));
    EXPECT_EQ(value(0), u"0.30 EUR/h");
    EXPECT_FALSE(pressInPane(199));
    EXPECT_TRUE(pressInPane(240));
    EXPECT_EQ(value(0), u"1.50 kW");
}

/// The load tells what it uses as long as its details are open, and no longer.
TEST_F(ManagedLoadTest, DetailsFollowTheirLoad)
{
    const QString on = u"*#18*712#0*#1200#1*255##"_s;
    const QString off = u"*#18*712#0*#1200#1*0##"_s;
    press(42);
    EXPECT_THAT(
        takeHeard(), testing::UnorderedElementsAre(u"*#18*712#0*71##"_s, u"*#18*73#0*71##"_s, on));

    pressCell(2, 3); // A load without counters.
    EXPECT_THAT(takeHeard(), ElementsAre(off));
    EXPECT_TRUE(pane->isVisible());
    for (const int code : {42, 189, 199, 429})
        EXPECT_FALSE(pane->control<SkinnedControl>(code)->isVisible()) << code;
    EXPECT_TRUE(pressInPane(177));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*18*73#1*73#0##"_s));
    pressCell(2, 3);
    EXPECT_FALSE(pane->isVisible());

    const std::function<void()> endings[] = {
        [this] { pressInPane(1); }, [this] { console->CloseMe(); }, [this] { pressCell(1, 3); }};
    for (const auto &end : endings) {
        console->open();
        pressCell(1, 3);
        EXPECT_THAT(takeHeard(), ElementsAre(on));
        end();
        clock.pass(200);
        EXPECT_THAT(takeHeard(), ElementsAre(off));
    }
}

TEST_F(ManagedLoadTest, DetailsStayWithTheirLoadWhenAnotherGatewayIsShown)
{
    const auto isMarked = [this] {
        return grid->table().item(1, 3)->data(Qt::DecorationRole).value<QPixmap>().cacheKey()
            == console->face().picture(u"imgInfoCDown"_s).cacheKey();
    };
    EXPECT_TRUE(isMarked());
    auto &gateways = *console->findChild<ConsolePane *>(u"frmLstCarichiB"_s);
    clickCell(gateways, 406, 1);
    EXPECT_EQ(grid->Rows(), 2);
    EXPECT_FALSE(isMarked());
    EXPECT_TRUE(pressInPane(177));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*18*73#1*712#0##"_s));
}
