#include "app/project/RecentFiles.h"

#include "common/Folders.h"
#include "common/IniFile.h"

using namespace Qt::StringLiterals;

namespace {
const QString section = u"FileCfg"_s;

QString key(int position)
{
    return u"File%1"_s.arg(position);
}
} // namespace

QStringList RecentFiles::LoadRecentFiles()
{
    QStringList files;
    for (int position = 1; position <= Most; ++position)
        files.append(ReadIni(ProgramIniFile(), section, key(position)));
    files.removeAll(QString());
    return files;
}

void RecentFiles::AddRecentFile(const QString &path)
{
    const QStringList old = LoadRecentFiles();
    QStringList files = old;
    files.removeAll(path);
    files.prepend(path);
    for (int i = 0; i < Most; ++i) {
        if (files.value(i) != old.value(i))
            WriteIni(ProgramIniFile(), section, key(i + 1), files.value(i));
    }
}
