#pragma once

#include <QApplication>
#include <QWidget>
#include <QWindow>

/// Gives the keyboard back to a window after a dialog. Where it floats above another one, desktops
/// give it to that, some of them even after they were asked for this.
inline void returnKeyboard(QWidget &window)
{
    if (QApplication::activeWindow() == &window)
        return;
    window.activateWindow();
    const QWidget *const owner = window.parentWidget();
    const QWindow *const below = owner ? owner->window()->windowHandle() : nullptr;
    const auto correct = [&window, below](const QWindow *now) {
        if (now && now == below)
            window.activateWindow();
    };
    QObject::connect(
        qApp, &QGuiApplication::focusWindowChanged, &window, correct, Qt::SingleShotConnection);
}
