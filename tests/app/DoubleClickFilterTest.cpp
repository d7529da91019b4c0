#include "app/DoubleClickFilter.h"

#include "common/Program.h"
#include "objects/drawing/LabelView.h"
#include "objects/drawing/SheetLabel.h"
#include "toolkit/Clock.h"
#include "toolkit/GSlider.h"
#include "toolkit/MyButton.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QCloseEvent>
#include <QSignalSpy>
#include <QTest>

namespace {

/// A window in which one thing opens another that covers it.
class DoubleClickFilterTest : public testing::Test
{
protected:
    DoubleClickFilterTest()
    {
        Program::mode().set(ProgramMode::Run);
        qApp->installEventFilter(&filter);
        window.resize(300, 100);
        icon.resize(100, 100);
        lamp.setGeometry(100, 0, 100, 100);
        console.resize(100, 100);
        console.hide();
        QObject::connect(&icon, &MyButton::clicked, &console, &QWidget::show);
        window.show();
    }
    ~DoubleClickFilterTest() override { Program::mode().set(ProgramMode::Design); }

    void mouse(QEvent::Type type, const QPoint &at) { mouse(type, at, window); }
    void mouse(QEvent::Type type, const QPoint &at, const QWidget &on)
    {
        const bool isMove = type == QEvent::MouseMove;
        qt_handleMouseEvent(on.windowHandle(), at, on.mapToGlobal(at),
            type == QEvent::MouseButtonRelease ? Qt::NoButton : Qt::LeftButton,
            isMove ? Qt::NoButton : Qt::LeftButton, type, {}, time);
        QCoreApplication::processEvents();
    }
    /// Some milliseconds after the last click.
    void click(int after, const QPoint &at = {50, 50})
    {
        time += after;
        mouse(QEvent::MouseButtonPress, at);
        mouse(QEvent::MouseButtonRelease, at);
    }
    /// What the second half of a double click in design presses where the first has opened a
    /// window.
    qsizetype quickPresses(Qt::WindowType type)
    {
        Program::mode().set(ProgramMode::Design);
        MyButton other;
        other.setWindowFlags(type);
        other.setGeometry(window.geometry());
        const QSignalSpy pressed(&other, &MyButton::pressed);
        QObject::connect(&icon, &MyButton::clicked, &other, &QWidget::show);
        click(1000);
        EXPECT_TRUE(other.isVisible());
        click(100);
        return pressed.size() + changed.size();
    }

    DoubleClickFilter filter;
    QWidget window;
    MyButton icon{&window};
    MyButton lamp{&window};
    MyButton console{&window};
    QSignalSpy opened{&icon, &MyButton::pressed};
    QSignalSpy switched{&lamp, &MyButton::pressed};
    QSignalSpy changed{&console, &MyButton::pressed};
    int time = 1000;
};

} // namespace

TEST_F(DoubleClickFilterTest, WhatTheFirstHalfBringsIsNotPressed)
{
    click(1000);
    ASSERT_TRUE(console.isVisible());
    click(100);
    click(300);
    EXPECT_EQ(changed.size(), 0) << "a third click is no other";
    EXPECT_FALSE(console.hasFocus()) << "Enter would press it";
    click(1000);
    click(100);
    click(100);
    EXPECT_EQ(changed.size(), 3);

    QObject::connect(&console, &MyButton::clicked, &console, &QWidget::hide);
    click(1000);
    click(100);
    EXPECT_EQ(opened.size(), 1) << "what it uncovers is not pressed either";
}

TEST_F(DoubleClickFilterTest, WhatAClosedWindowUncoversIsNotPressed)
{
    ManualClock clock;
    struct Slow : QWidget
    {
        explicit Slow(ManualClock &clock) : clock(clock) { }
        void closeEvent(QCloseEvent *) override { clock.advance(isVisible() ? 1000 : 0); }
        ManualClock &clock;
    };
    QCursor::setPos(window.mapToGlobal(QPoint(50, 50)));
    for (const bool isAbove : {true, false}) {
        Slow other(clock);
        other.setGeometry(isAbove ? window.geometry() : window.geometry().translated(100, 0));
        other.show();
        for (int i = 0; i < 2; ++i) { // The second comes while the window still stands.
            QCloseEvent byDesktop;
            QSpontaneKeyEvent::setSpontaneous(&byDesktop);
            qApp->notify(other.windowHandle(), &byDesktop);
        }
        click(1000);
        EXPECT_EQ(opened.size(), isAbove ? 0 : 1);
        clock.advance(1000);
    }
}

/// A finger rests on each for a while, and only then the window goes.
TEST_F(DoubleClickFilterTest, WindowsAboveEachOtherAreClosedOneAfterTheOther)
{
    ManualClock clock;
    MyButton other;
    other.setGeometry(window.geometry());
    QObject::connect(&other, &MyButton::clicked, &other, &QWidget::hide);
    other.show();
    mouse(QEvent::MouseButtonPress, {50, 50}, other);
    clock.advance(500);
    mouse(QEvent::MouseButtonRelease, {50, 50}, other);
    ASSERT_FALSE(other.isVisible());
    clock.advance(300);
    click(800);
    EXPECT_EQ(opened.size(), 1);
}

TEST_F(DoubleClickFilterTest, AFingerMayLandBeside)
{
    static const std::unique_ptr<QPointingDevice> finger(QTest::createTouchDevice());
    for (const QPoint at : {QPoint(50, 50), QPoint(60, 55)}) {
        QTest::touchEvent(&window, finger.get()).press(0, at);
        QTest::touchEvent(&window, finger.get()).release(0, at);
    }
    EXPECT_EQ(opened.size(), 1);
    EXPECT_EQ(changed.size(), 0);
}

TEST_F(DoubleClickFilterTest, QuickClicksOnWhatWasThereCount)
{
    click(1000, {105, 50});
    click(100, {105, 50});
    click(100, {95, 50});
    EXPECT_EQ(switched.size(), 2);
    EXPECT_EQ(opened.size(), 1) << "close beside it";
}

TEST_F(DoubleClickFilterTest, DesignKeepsQuickClicksInOneWindow)
{
    Program::mode().set(ProgramMode::Design);
    click(1000);
    click(100);
    EXPECT_EQ(changed.size(), 1) << "a cell opens its field there";

    const auto hiding = QObject::connect(&console, &MyButton::clicked, &console, &QWidget::hide);
    click(1000);
    click(100);
    EXPECT_EQ(opened.size(), 1) << "below a list that has gone";
    click(100, {54, 55});
    EXPECT_EQ(opened.size(), 1) << "by a hand that moves";
    click(100, {50, 69});
    EXPECT_EQ(opened.size(), 2) << "the next row";
    console.disconnect(hiding);

    console.hide();
    QObject::connect(&icon, &MyButton::clicked, [] { Program::mode().set(ProgramMode::Run); });
    click(1000);
    click(100);
    EXPECT_EQ(changed.size(), 2) << "the first half has started the run";
}

TEST_F(DoubleClickFilterTest, InDesignAQuestionThatComesUpStaysOpen)
{
    EXPECT_EQ(quickPresses(Qt::Dialog), 0);
}

TEST_F(DoubleClickFilterTest, InDesignAMenuThatComesUpTakesQuickClicks)
{
    EXPECT_EQ(quickPresses(Qt::Popup), 1);
}

TEST_F(DoubleClickFilterTest, ASliderThatComesUpStaysWhereItIs)
{
    GSlider slider(&window);
    slider.resize(100, 100);
    slider.setRange(0, 100, 1);
    slider.setValue(80);
    slider.hide();
    QObject::connect(&icon, &MyButton::clicked, &slider, &QWidget::show);
    click(1000);
    ASSERT_TRUE(slider.isVisible());
    time += 100;
    mouse(QEvent::MouseButtonPress, {50, 50});
    mouse(QEvent::MouseMove, {52, 50});
    EXPECT_EQ(slider.Value(), 80);
    mouse(QEvent::MouseButtonRelease, {52, 50});
}

TEST_F(DoubleClickFilterTest, QuickClicksTurnAsManyPages)
{
    using enum LinkedDrawing::Link;
    constexpr struct
    {
        LinkedDrawing::Link first;
        LinkedDrawing::Link second;
        int turns;
    } cases[] = {{NextSheet, NextSheet, 2}, {PreviousSheet, PreviousSheet, 2},
        {NextSheet, PreviousSheet, 1}, {OneSheet, OneSheet, 1}, {None, None, 1}};
    for (const auto &each : cases) {
        SheetLabel links[2];
        const LabelView views[] = {{&links[0], &window}, {&links[1], &window}};
        links[0].LinkType = each.first;
        links[1].LinkType = each.second;
        for (SheetLabel &label : links)
            label.BackStyle = 1; // Without a link it takes the mouse only on its own ground.
        links[1].setVisible(false);
        int turns = 0;
        for (const int page : {0, 1}) {
            links[page].setBounds(toTwips(QRect(0, 0, 100, 100)));
            QObject::connect(&views[page], &ObjectView::clicked, [&] {
                ++turns;
                links[1].setVisible(true);
            });
        }
        QCoreApplication::processEvents();
        click(1000);
        click(100);
        EXPECT_EQ(turns, each.turns) << each.first << ' ' << each.second;
    }
}
