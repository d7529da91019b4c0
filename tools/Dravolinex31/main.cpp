#include "app/start/StartUp.h"

#include <QApplication>
#include <QIcon>

using namespace Qt::StringLiterals;

int main(int argc, char *argv[])
{
    // Consoles place themselves on the screen, which Wayland refuses.
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "xcb;wayland");
    QApplication application(argc, argv);
    QApplication::setWindowIcon(QIcon(u":/quorvane.svg"_s));
    StartUp start(QApplication::applicationDirPath());
    QObject::connect(
        &start, &StartUp::failed, &application, [] { QApplication::exit(EXIT_FAILURE); });
    return start.begin(QApplication::arguments().sliced(1)) ? QApplication::exec()
                                                            : start.exitCode();
}
