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
    QDBusConnection::sessionBus().connect({}, {}, u"org.freedesktop.ScreenSaver"_s,
        u"ActiveChanged"_s, this, SIGNAL(activeChanged(bool)));
}
