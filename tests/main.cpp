#include "StandIn.h"

#include <gmock/gmock.h>

#include <QApplication>
#include <QLocale>
#include <QStandardPaths>
#include <QTemporaryDir>

/// Runs the tests of one folder without a screen, silently, and away from the user's own files,
/// language and font.
int main(int argc, char **argv)
{
    qputenv("LC_ALL", "C.UTF-8");
    qunsetenv("LANGUAGE");
    QLocale::setDefault(QLocale::c()); // Libraries may have looked for the language before.
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_SVG_DEFAULT_OPTIONS", "1"); // As the program does.
    // Others may run the same tests at this moment.
    const QTemporaryDir home;
    qputenv("HOME", home.path().toLocal8Bit());
    const StandIn speaker(QStringLiteral("paplay"), "cat >/dev/null\n");
    QStandardPaths::setTestModeEnabled(true);
    ::testing::InitGoogleMock(&argc, argv);
    QApplication application(argc, argv);
    // That of a desktop may be wider or higher, so that fewer texts fit.
    QApplication::setFont(QFont(QStringLiteral("DejaVu Sans"), 9));
    const int result = RUN_ALL_TESTS();
    // What ended by deleteLater() while no event loop ran.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    return result;
}
