#include "app/MDIForm1.h"
#include "common/Folders.h"

#include <QApplication>
#include <QScreen>

using namespace Qt::StringLiterals;

int main(int argc, char *argv[])
{
    QApplication application(argc, argv);
    SetUserDataFolder(u"Quorvane_0301"_s);
    MDIForm1 window(DataFolder() + u"/system"_s);
    window.setWindowTitle(u"Quorvane"_s);
    window.setGeometry(window.screen()->availableGeometry());
    window.showMaximized();
    return application.exec();
}
