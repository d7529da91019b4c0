#include "ConsoleAtWork.h"

#include "objects/sound/Ampli.h"
#include "objects/sound/Sorgente.h"
#include "toolkit/GSlider.h"

#include <QTableWidget>
#include <QTest>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class SoundConsoleTest : public ConsoleAtWork
{
protected:
    /// A radio and a player for the whole house.
    void startHouse()
    {
        EXPECT_EQ(gateway.addDevice(u"tuner 1 on=1 players=1"_s), QString());
        for (const int number : {1, 2}) {
            auto &source = add<Sorgente>();
            source.Canale = number;
            source.TipoSorgente = number == 1 ? Sorgente::Radio : Sorgente::Input;
            source.Etichetta = number == 1 ? u"Radio"_s : u"Player"_s;
            sources.append(&source);
        }
        open(*sources.first());
        EXPECT_TRUE(press(42));
        heard.clear();
    }
    void startMatrix()
    {
        EXPECT_EQ(gateway.addDevice(u"matrix sources=4"_s), QString());
        auto &matrix = add<Sorgente>();
        matrix.setSystemType(1);
        matrix.SetMMSource(1, true, u"Radio"_s, Sorgente::Radio);
        matrix.SetMMSource(2, true, u"Player"_s, Sorgente::Input);
        matrix.SetMMSource(4, true, u"Tuner"_s, Sorgente::Radio);
        open(matrix);
        EXPECT_TRUE(press(42));
        heard.clear();
    }
    void open(Sorgente &source)
    {
        begin();
        consoles.open(&source);
        console = consoles.all().value(0);
        ASSERT_TRUE(console);
        clock.pass(200);
    }

    ConsolePane &pane(const QString &name) const
    {
        return *console->findChild<ConsolePane *>(name);
    }
    using ConsoleAtWork::press;
    bool press(const QString &name, int code) { return click(pane(name), code); }
    void choose(int row)
    {
        clickCell(pane(u"frmListS"_s), 413, row);
        clock.pass(200);
    }
    QString tuning() const
    {
        const auto *grid = console->face().control<SkinnedGrid>(416);
        return grid->isShown() ? grid->text(0, 1) + u'|' + grid->text(0, 3) : QString();
    }
    bool isShown(int code) const
    {
        return console->face().control<SkinnedControl>(code)->isShown();
    }

    QList<Sorgente *> sources;
};

} // namespace

/// Each button, all that the gateway hears of it, and what is shown when it has answered.
TEST_F(SoundConsoleTest, EveryButtonReachesTheHouse)
{
    startHouse();
    const struct
    {
        QString pane;
        int button;
        QStringList heard;
        QString shown;
    } cases[] = {
        {{}, 72, {u"*16*6001*101##"_s}, u"104.60 FM|5"_s},
        {{}, 73, {u"*16*6101*101##"_s}, u"101.30 FM|4"_s},
        {u"frmRegS"_s, 81, {u"*#16*101*#7*3##"_s}, u"98.00 FM|3"_s},
        {u"frmRegS"_s, 84, {}, u"98.00 FM|3"_s}, // MEM
        {u"frmRegS"_s, 80, {u"*#16*101*#10*2##"_s}, u"98.00 FM|3"_s},
        {u"frmRegS"_s, 192, {}, u"98.00 FM|3"_s}, // The next memories
        {u"frmRegS"_s, 79, {u"*#22*2#1*#6*6##"_s}, u"107.90 FM|6"_s},
        {{}, 74, {u"*16*23*100##"_s}, {}},
        {{}, 74, {u"*16*23*100##"_s, u"*16*101*101##"_s}, u"107.90 FM|6"_s},
        {{}, 42,
            {u"*#1022*2#1*4##"_s, u"*#16*101*7##"_s, u"*#16*101*6##"_s, u"*#16*100*5##"_s,
                u"*16*101*101##"_s},
            u"107.90 FM|6"_s},
    };
    for (const auto &c : cases) {
        EXPECT_TRUE(c.pane.isEmpty() ? press(c.button) : press(c.pane, c.button)) << c.button;
        EXPECT_EQ(takeHeard(), c.heard) << c.button;
        EXPECT_EQ(tuning(), c.shown) << c.button;
    }
}

TEST_F(SoundConsoleTest, ShowsWhatPlays)
{
    startHouse();
    EXPECT_EQ(caption(101), u"Sources-"_s + ownAddress());
    EXPECT_EQ(caption(128), u"Radio"_s);
    EXPECT_EQ(caption(130), u"Radio 4"_s);

    choose(1);
    EXPECT_EQ(takeHeard(), QStringList{u"*16*3*102##"_s});
    const struct
    {
        QString report; ///< As if somebody switched elsewhere in the house.
        QString name;
        QString text;
        int row;
        bool isRadio;
        bool canStep;
    } cases[] = {
        {{}, u"Player"_s, {}, 1, false, true},
        {u"*16*3*101##"_s, u"Radio"_s, u"Radio 4"_s, 0, true, true},
        {u"*16*3*104##"_s, {}, u"Not configured"_s, -1, false, false},
        {u"*16*3*102##"_s, u"Player"_s, {}, 1, false, true},
    };
    for (const auto &c : cases) {
        gateway.report(c.report);
        clock.pass(3000);
        EXPECT_EQ(caption(128), c.name);
        EXPECT_EQ(caption(130), c.text);
        EXPECT_EQ(pane(u"frmListS"_s).control<SkinnedGrid>(413)->currentRow(), c.row);
        EXPECT_EQ(isShown(71), c.isRadio);
        EXPECT_EQ(isShown(72), c.canStep);
        EXPECT_EQ(isShown(73), c.isRadio);
    }

    gateway.behaviour = Behaviour::Silent;
    EXPECT_TRUE(press(42));
    clock.pass(3000);
    EXPECT_EQ(caption(128), u"Player"_s) << "as long as nobody tells of another";
    gateway.close();
    clock.pass(3000);
    EXPECT_EQ(caption(128) + caption(130), u"??"_s) << "nobody knows";
    gateway.behaviour = Behaviour::Normal;
    EXPECT_TRUE(gateway.listen());
    clock.pass(60'000);
    gateway.report(u"*16*3*102##"_s);
    clock.pass(10'000);
    EXPECT_EQ(caption(128), u"Player"_s);

    // Opened from its object, a source plays; one that does already is told nothing.
    takeHeard();
    consoles.open(sources[1]);
    clock.pass(200);
    EXPECT_THAT(takeHeard(), IsEmpty());
    consoles.open(sources[0]);
    EXPECT_EQ(caption(128), u"Radio"_s) << "at once";
    clock.pass(200);
    EXPECT_EQ(takeHeard().value(0), u"*16*3*101##"_s);
}

TEST_F(SoundConsoleTest, ArrowsSearchOrGoInSteps)
{
    startHouse();
    ConsolePane &tuner = pane(u"frmRegS"_s);
    EXPECT_TRUE(press(71));
    EXPECT_TRUE(tuner.isExposed());
    const auto hold = [&](int code, int milliseconds) {
        emit tuner.pressed(code, 0);
        clock.pass(milliseconds);
        emit tuner.released(code, 0);
        clock.pass(200);
        return takeHeard();
    };
    EXPECT_THAT(hold(75, 3000), ElementsAre(u"*16*5000*101##"_s));
    EXPECT_EQ(captionOf(tuner, 120), u"103.00"_s);

    EXPECT_TRUE(press(u"frmRegS"_s, 78));
    EXPECT_TRUE(press(u"frmRegS"_s, 78)) << "the one that is pressed stays so";
    EXPECT_THAT(hold(76, 500), ElementsAre(u"*16*5101*101##"_s, u"*#16*101*6##"_s));
    EXPECT_EQ(captionOf(tuner, 120), u"102.95"_s);
    const QStringList steps = hold(75, 2350);
    EXPECT_EQ(steps.count(u"*16*5001*101##"_s), 5) << "one, after two seconds more";
    EXPECT_EQ(steps.last(), u"*#16*101*6##"_s);
    EXPECT_EQ(captionOf(tuner, 120), u"103.20"_s);
}

/// While "MEM" is pressed a memory button overwrites a station: that must not outlast its purpose.
TEST_F(SoundConsoleTest, StoringEndsByItself)
{
    startHouse();
    const auto *const store = pane(u"frmRegS"_s).control<MyButton>(84);
    const std::function<void()> ends[] = {
        [&] { clock.pass(10'100); },
        [&] { press(u"frmRegS"_s, 84); },
        [&] { press(u"frmRegS"_s, 77); },
        [&] { emit pane(u"frmRegS"_s).pressed(75, 0); },
        [&] { press(72); },
        [&] { emit pane(u"frmListS"_s).clicked(16, 0); },
        [&] {
            gateway.report(u"*16*3*102##"_s);
            clock.pass(200);
        },
    };
    for (const auto &end : ends) {
        EXPECT_TRUE(press(u"frmRegS"_s, 84));
        EXPECT_TRUE(store->ToggleValue());
        end();
        EXPECT_FALSE(store->ToggleValue()) << &end - ends;
    }
}

TEST_F(SoundConsoleTest, AMatrixWithoutSourcesHasNoConsole)
{
    auto &matrix = add<Sorgente>();
    matrix.setSystemType(1);
    begin();
    consoles.open(&matrix);
    EXPECT_THAT(messages, ElementsAre(u"No Source enabled"_s));
    EXPECT_TRUE(consoles.all().isEmpty());
}

TEST_F(SoundConsoleTest, RoomsOfAMatrixGetTheChosenSource)
{
    startMatrix();
    ConsolePane &rooms = pane(u"frmMatrix"_s);
    const auto ticked = [&] {
        QList<int> found;
        const QImage tick = rooms.picture(u"imgchecked"_s).toImage();
        for (int room = 0; room < 8; ++room) {
            const auto &table = rooms.control<SkinnedGrid>(423 + room / 4)->table();
            const QVariant shown = table.item(room % 4, 0)->data(Qt::DecorationRole);
            if (shown.value<QPixmap>().toImage() == tick)
                found.append(room + 1);
        }
        return found;
    };
    EXPECT_EQ(caption(128), u"Radio"_s);
    EXPECT_THAT(ticked(), IsEmpty());

    clickCell(rooms, 423, 2);
    clickCell(rooms, 424, 0);
    clickCell(rooms, 424, 1, 1); // A name is no tick.
    clock.pass(4000);
    EXPECT_THAT(ticked(), ElementsAre(3, 5)) << "they wait for the button";
    EXPECT_THAT(takeHeard(), IsEmpty());
    EXPECT_TRUE(press(u"frmMatrix"_s, 209));
    EXPECT_THAT(takeHeard(),
        ElementsAre(u"*22*35#4#3#1*3#3#0##"_s, u"*22*35#4#5#1*3#5#0##"_s, u"*#22*6*13##"_s));

    // What was ticked for one source is never sent to another.
    clickCell(rooms, 423, 0);
    choose(1);
    EXPECT_EQ(caption(128), u"Player"_s);
    EXPECT_THAT(ticked(), IsEmpty());
    EXPECT_TRUE(press(u"frmMatrix"_s, 209));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*22*1#4#1#2#2##"_s, u"*#22*6*13##"_s));

    choose(0);
    EXPECT_THAT(takeHeard(), IsEmpty()) << "the first source needs no command";
    EXPECT_THAT(ticked(), ElementsAre(3, 5));
    EXPECT_TRUE(press(u"frmMatrix"_s, 208));
    EXPECT_EQ(ticked().size(), 8);

    choose(2);
    EXPECT_EQ(caption(128), u"Tuner"_s);
    EXPECT_TRUE(press(72));
    EXPECT_THAT(takeHeard(), ElementsAre(u"*22*1#4#1#2#4##"_s, u"*22*9*2#4##"_s));
    EXPECT_EQ(tuning(), u"104.60 FM|5"_s);
}

namespace {

class AmplifierConsoleTest : public ConsoleAtWork
{
protected:
    void start(const QString &device, Ampli::Type type)
    {
        EXPECT_EQ(gateway.addDevice(device), QString());
        amplifier = &add<Ampli>();
        amplifier->Configuratore_A = 2;
        amplifier->Configuratore_PF = 1;
        amplifier->setAmpliType(type);
        begin();
        consoles.openByLongPress(amplifier);
        console = consoles.all().value(0);
        ASSERT_TRUE(console);
        equaliser = console->panes().value(0);
        EXPECT_TRUE(click(console->face(), 42));
        heard.clear();
    }
    GSlider &slider(const ConsoleFace &face, int code) const
    {
        return *face.control<GSlider>(code);
    }
    void slide(const ConsoleFace &face, int code, double value)
    {
        slider(face, code).setValue(value);
        emit slider(face, code).changed(value);
        clock.pass(200);
    }
    bool isPressed(int code) const
    {
        return console->face().control<MyButton>(code)->ToggleValue();
    }

    Ampli *amplifier = nullptr;
    ConsolePane *equaliser = nullptr;
};

} // namespace

TEST_F(AmplifierConsoleTest, EveryControlReachesTheAmplifier)
{
    start(u"poweramplifier 21 volume=18 on=1"_s, Ampli::Power);
    EXPECT_TRUE(amplifier->InhibitClick) << "the release of the long press switches nothing";
    EXPECT_EQ(slider(console->face(), 212).Value(), 5) << "asked for by the console alone";
    const QString to = u"*#22*3#2#1*#"_s;
    const struct
    {
        int slider;
        double value;
        QString heard;
    } sliders[] = {{217, 25, u"1*25"_s}, {211, 7, u"2*7"_s}, {212, 3, u"4*3"_s},
        {213, 9, u"18*1*9*0"_s}, {230, 40, u"17*010"_s}, {230, 30, u"17*10"_s},
        {230, 20, u"17*110"_s}};
    for (const auto &c : sliders) {
        slide(console->face(), c.slider, c.value);
        EXPECT_THAT(takeHeard(), ElementsAre(to + c.heard + u"##"_s));
        clock.pass(5000);
        EXPECT_EQ(slider(console->face(), c.slider).Value(), c.value) << "as it reports";
    }
    slide(console->face(), 217, 11);
    console->CloseMe();
    gateway.report(u"*#22*3#2#1*1*6##"_s);
    clock.pass(600'000);
    console->open();
    EXPECT_EQ(slider(console->face(), 217).Value(), 6) << "set elsewhere while it was closed";
    takeHeard();
    slide(*equaliser, 223, -4);
    EXPECT_THAT(takeHeard(), ElementsAre(to + u"21*0*0*-4*0*0*0*0*0##"_s));

    const struct
    {
        bool isBelow;
        int button;
        QStringList heard;
    } buttons[] = {
        {false, 218, {u"*22*55*3#2#1##"_s}},
        {false, 231, {u"*22*56*3#2#1##"_s}},
        {false, 214, {u"*#22*3#2#1*#20*0##"_s}},
        {true, 217, {}},
        {true, 220, {u"*22*57#16*3#2#1##"_s}},
        {true, 218, {}},
        {true, 218, {}},
        {true, 218, {}}, // There are only three.
        {true, 220, {u"*22*57#18*3#2#1##"_s}},
        {false, 215, {}}, // It is on.
        {false, 216, {u"*22*0#4#2*3#2#1##"_s}},
    };
    EXPECT_TRUE(click(*equaliser, 229));
    for (const auto &c : buttons) {
        clock.pass(5000);
        EXPECT_TRUE(click(c.isBelow ? *equaliser : console->face(), c.button)) << c.button;
        EXPECT_EQ(takeHeard(), c.heard) << c.button;
    }
    EXPECT_FALSE(equaliser->isExposed());
}

TEST_F(AmplifierConsoleTest, ShowsWhatTheAmplifierReports)
{
    start(u"poweramplifier 21 volume=18"_s, Ampli::Power);
    const auto report = [this](const QString &power) {
        gateway.report(u"*#22*3#2#1*12*%1##"_s.arg(power));
        clock.pass(200);
    };
    const struct
    {
        std::function<void()> change;
        bool on;
        bool off;
        bool canSwitch;
        bool canTune;
    } cases[] = {{[&] { report(u"1"_s); }, true, false, true, true},
        {[&] { report(u"0"_s); }, false, true, true, false},
        {[this] {
             int step = 0;
             amplifier->VerStato(false, step, 0);
         },
            false, false, false, false}};
    for (const auto &c : cases) {
        c.change();
        console->refresh();
        EXPECT_EQ(isPressed(215), c.on);
        EXPECT_EQ(isPressed(216), c.off);
        for (const int code : {215, 216, 217})
            EXPECT_EQ(console->face().control<SkinnedControl>(code)->isEnabled(), c.canSwitch);
        for (const int code : {211, 212, 213, 214, 218, 230, 231})
            EXPECT_EQ(console->face().control<SkinnedControl>(code)->isEnabled(), c.canTune);
        for (const int code : {221, 228, 229})
            EXPECT_EQ(equaliser->control<SkinnedControl>(code)->isEnabled(), c.canTune);
    }

    report(u"0"_s);
    console->refresh();
    QTest::mouseClick(console->face().control<MyButton>(215), Qt::LeftButton);
    EXPECT_FALSE(isPressed(215)) << "a click only sends";
    clock.pass(1000);
    EXPECT_TRUE(isPressed(215));
    slide(console->face(), 217, 25);
    EXPECT_TRUE(click(console->face(), 216));
    clock.pass(1000);
    EXPECT_TRUE(isPressed(216)) << "also while the volume stays in view";
}

TEST_F(AmplifierConsoleTest, PlainAmplifiersFollowToo)
{
    start(u"amplifier 21 volume=12"_s, Ampli::Plain);
    EXPECT_TRUE(click(console->face(), 215));
    slide(console->face(), 217, 20);
    clock.pass(5000);
    EXPECT_TRUE(isPressed(215));
    EXPECT_EQ(amplifier->volume(), 20);
    EXPECT_EQ(slider(console->face(), 217).Value(), 20);
}
