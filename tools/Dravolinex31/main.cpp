#include "app/MDIForm1.h"

#include <QApplication>
#include <QScreen>

using namespace Qt::StringLiterals;

int main(int argc, char *argv[])
{
    QApplication application(argc, argv);
    MDIForm1 window(QCoreApplication::applicationDirPath() + u"/../share/quorvane/system"_s);
    window.setWindowTitle(u"Quorvane"_s);
    window.setGeometry(window.screen()->availableGeometry());
    window.showMaximized();
    return application.exec();
}
