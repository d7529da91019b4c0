#include "common/WindowPos.h"

#include "common/Folders.h"
#include "common/IniFile.h"
#include "toolkit/Numbers.h"
#include "toolkit/Units.h"

#include <QGuiApplication>
#include <QScreen>
#include <QWidget>

using namespace Qt::StringLiterals;

namespace {

int storedEdge(const QString &section, const QString &key, int current)
{
    const QString stored = ReadIni(ProjectIniFile(), section, key);
    constexpr double farAway = 1e6;
    return stored.isEmpty() ? current
                            : toPixels(std::clamp(LeadingNumber(stored), -farAway, farAway));
}

}

QSize WithinScreen(const QWidget &window, const QSize &wished)
{
    constexpr QSize frame(10, 40); // Nobody knows it before the window is shown.
    return wished.boundedTo(window.screen()->availableSize() - frame);
}

QRect OntoScreen(QRect window)
{
    const QScreen *nearest = QGuiApplication::screenAt(window.center());
    const QRect screen = (nearest ? nearest : QGuiApplication::primaryScreen())->geometry();
    window.moveRight(std::min(window.right(), screen.right()));
    window.moveBottom(std::min(window.bottom(), screen.bottom()));
    window.moveLeft(std::max(window.left(), screen.left()));
    window.moveTop(std::max(window.top(), screen.top()));
    return window;
}

QPoint ReadWindowPos(const QRect &window, const QString &section)
{
    const QPoint corner(
        storedEdge(section, u"LEFT"_s, window.left()), storedEdge(section, u"TOP"_s, window.top()));
    return OntoScreen(QRect(corner, window.size())).topLeft();
}

void SaveWindowPos(const QPoint &corner, const QString &section)
{
    WriteIni(ProjectIniFile(), section, u"TOP"_s, QString::number(toTwips(corner.y())));
    WriteIni(ProjectIniFile(), section, u"LEFT"_s, QString::number(toTwips(corner.x())));
}
