#include "common/WindowKeeper.h"

#include <gtest/gtest.h>

#include <QGuiApplication>
#include <QScreen>
#include <QWidget>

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
    emit screen.geometryChanged(screen.geometry());
    EXPECT_TRUE(isSeen()) << "the screen has become smaller";
}

TEST(WindowKeeperTest, WhatWasClosedMinimisedIsSeenAgain)
{
    const WindowKeeper keeper;
    QWidget window;
    window.showMaximized();
    window.setWindowState(window.windowState() | Qt::WindowMinimized);
    window.hide();
    window.show();
    EXPECT_EQ(window.windowState(), Qt::WindowMaximized);
}
