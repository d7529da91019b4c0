#include "common/WindowPos.h"

#include "common/Folders.h"
#include "common/IniFile.h"
#include "toolkit/Numbers.h"
#include "toolkit/Units.h"

#include <QScreen>
#include <QWidget>

using namespace Qt::StringLiterals;

namespace {

int storedEdge(const QString &section, const QString &key, int current, int highest)
{
    const QString stored = ReadIni(ProjectIniFile(), section, key);
    if (stored.isEmpty())
        return current;
    const double twips = std::min(LeadingNumber(stored), double(toTwips(highest)));
    return toPixels(std::max(twips, 0.0));
}

}

void ReadWindowPos(QWidget *window, const QString &section)
{
    const QSize room = window->screen()->size() - window->frameGeometry().size();
    const int top = storedEdge(section, u"TOP"_s, window->y(), room.height());
    const int left = storedEdge(section, u"LEFT"_s, window->x(), room.width());
    window->move(left, top);
}

void SaveWindowPos(const QWidget *window, const QString &section)
{
    WriteIni(ProjectIniFile(), section, u"TOP"_s, QString::number(toTwips(window->y())));
    WriteIni(ProjectIniFile(), section, u"LEFT"_s, QString::number(toTwips(window->x())));
}
