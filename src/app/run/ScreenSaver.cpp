#include "app/run/ScreenSaver.h"

#include <QDBusConnection>
#include <QFileInfo>
#include <QStandardPaths>

using namespace Qt::StringLiterals;

ScreenSaver::ScreenSaver(QObject *parent) : QObject(parent)
{
    // Else the library would try to start a bus.
    const QString bus =
        QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + "/bus"_L1;
    if (!qEnvironmentVariableIsSet("DBUS_SESSION_BUS_ADDRESS") && !QFileInfo::exists(bus))
        return;
    for (const char *desktop : {"freedesktop", "gnome", "cinnamon", "mate", "xfce"}) {
        QDBusConnection::sessionBus().connect({}, {},
            u"org.%1.ScreenSaver"_s.arg(QLatin1StringView(desktop)), u"ActiveChanged"_s, this,
            SIGNAL(activeChanged(bool)));
    }
}
