#pragma once

#include <gtest/gtest.h>

#include <QApplication>
#include <QTimer>

/// Handles the dialog that the next call shows, from inside its event loop.
template<typename T> void whenShown(std::function<void(T *)> action)
{
    QTimer::singleShot(0, qApp, [action = std::move(action)] {
        auto *dialog = qobject_cast<T *>(QApplication::activeModalWidget());
        ASSERT_TRUE(dialog);
        action(dialog);
    });
}
