#pragma once

#include <QTemporaryDir>

/// An empty home for the program that is measured, and no screen. It must be there before the
/// QApplication.
struct OwnHome : QTemporaryDir
{
    OwnHome()
    {
        for (const char *variable : {"HOME", "XDG_RUNTIME_DIR"})
            qputenv(variable, path().toUtf8());
        qputenv("QT_QPA_PLATFORM", "offscreen");
    }
};
