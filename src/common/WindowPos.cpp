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

/// One that is larger than the screen leaves nothing of it free.
QRect within(const QRect &screen, QRect window)
{
    const auto [left, right] = std::minmax({screen.x(), screen.right() + 1 - window.width()});
    const auto [top, bottom] = std::minmax({screen.y(), screen.bottom() + 1 - window.height()});
    window.moveTo(std::clamp(window.x(), left, right), std::clamp(window.y(), top, bottom));
    return window;
}

QRect nearestScreen(const QPoint &point)
{
    const auto distance = [&point](const QScreen *screen) {
        const QRect place(point, QSize(1, 1));
        return (within(screen->geometry(), place).topLeft() - point).manhattanLength();
    };
    return std::ranges::min(QGuiApplication::screens(), {}, distance)->geometry();
}

}

QSize WithinScreen(const QWidget &window, const QSize &wished)
{
    constexpr QSize frame(10, 40); // Nobody knows it before the window is shown.
    return wished.boundedTo(window.screen()->availableSize() - frame);
}

QRect OntoScreen(QRect window, const QPoint &point)
{
    const QRect screen = nearestScreen(point);
    window = within(screen, window);
    window.moveTo(std::max(window.x(), screen.x()), std::max(window.y(), screen.y()));
    return window;
}

QRect OntoScreen(const QRect &window)
{
    return OntoScreen(window, window.center());
}

QRect OverScreen(const QRect &window)
{
    return within(nearestScreen(window.center()), window);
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
