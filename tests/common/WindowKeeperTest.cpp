/*
 * Shows, moves and hides real windows while a WindowKeeper exists and checks where and how they
 * end up. No test calls the keeper: it works merely by being alive, so each test creates it before
 * its windows.
 */
#include "common/WindowKeeper.h"

#include <gtest/gtest.h>

#include <QDockWidget>
#include <QGuiApplication>
#include <QMainWindow>
#include <QScreen>
#include <QTest>

TEST(WindowKeeperTest, BringsBackWhatLiesBeyondTheScreen)
{
    const WindowKeeper keeper;
    QScreen &screen = *QGuiApplication::primaryScreen();
    const QPoint beyond = screen.geometry().bottomRight() + QPoint(50, 50);
    QWidget window;
    window.resize(100, 50);
    const auto isSeen = [&] { return screen.geometry().contains(window.frameGeometry()); };

    window.move(beyond);
    window.show();
    EXPECT_TRUE(isSeen()) << "shown";
    window.move(beyond);
    // The screen does not really change; sending its signal by hand is enough to have the windows
    // looked at again.
    emit screen.geometryChanged(screen.geometry());
    EXPECT_TRUE(isSeen()) << "the screen has become smaller";
}

TEST(WindowKeeperTest, BringsBackAPaneThatWasDroppedBeyondTheScreen)
{
    const WindowKeeper keeper;
    QMainWindow window;
    QDockWidget pane;
    pane.setWidget(new QWidget);
    window.addDockWidget(Qt::RightDockWidgetArea, &pane);
    window.show();
    const QPoint title(20, 10);
    QTest::mousePress(&pane, Qt::LeftButton, {}, title);
    for (int move = 0; move < 2; ++move) // The first one only lifts it.
        QTest::mouseMove(&pane, title + QPoint(0, 2000));
    QTest::mouseRelease(&pane, Qt::LeftButton, {}, title);
    // Lets whatever the drop has left in the event queue happen before the position is checked.
    QCoreApplication::processEvents();
    EXPECT_TRUE(pane.isFloating());
    EXPECT_TRUE(pane.screen()->geometry().contains(pane.frameGeometry()));
}

TEST(WindowKeeperTest, WhatWasClosedMinimisedIsSeenAgain)
{
    const WindowKeeper keeper;
    QWidget window;
    window.showMaximized();
    // Adds the minimised state to the maximised one. After hiding and showing, only the first must
    // be gone.
    window.setWindowState(window.windowState() | Qt::WindowMinimized);
    window.hide();
    window.show();
    EXPECT_EQ(window.windowState(), Qt::WindowMaximized);
}

TEST(WindowKeeperTest, DesktopsKnowOnlyWindowsWithARoleAgain)
{
    const WindowKeeper keeper;
    QWidget known;
    known.setWindowRole("main");
    QWidget other;
    for (QWidget *window : {&known, &other})
        window->show();
    EXPECT_EQ(known.windowRole(), "main");
    // A window without a role gets one, while a role set by the program stays as it is.
    EXPECT_FALSE(other.windowRole().isEmpty()) << "it would get the place of another one";
}
