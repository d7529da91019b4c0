#include "common/ProgramSettings.h"

#include "common/Folders.h"
#include "common/IniFile.h"
#include "toolkit/Numbers.h"

#include <QFile>

using namespace Qt::StringLiterals;

namespace {
const QString section = u"Generale"_s;

QString text(const QString &key)
{
    return ReadIni(ProgramIniFile(), section, key);
}

int number(const QString &key, int missing)
{
    const QString value = text(key);
    return value.isEmpty() ? missing : RoundEven(LeadingNumber(value)).value_or(missing);
}

/// A setting that the file has from the first start on.
QString writtenText(const QString &key, const QString &missing)
{
    const QString value = text(key);
    if (!value.isEmpty())
        return value;
    WriteIni(ProgramIniFile(), section, key, missing);
    return missing;
}

void readSheetSize()
{
    using namespace ProgramSettings;
    TipoAreaPredef = number(u"TipoAreaPredef"_s, 6);
    if (TipoAreaPredef < 1 || TipoAreaPredef > 6)
        TipoAreaPredef = 6;
    for (const auto &[key, size] : {std::pair(u"W_AreaPredef"_s, &W_AreaPredef),
             std::pair(u"H_AreaPredef"_s, &H_AreaPredef)}) {
        *size = number(key, 0);
        if (*size < 1 || *size > 9999) { // Missing, or nobody could work on such a sheet.
            *size = 1500;
            TipoAreaPredef = 6;
        }
    }
}

void stampVersion()
{
    const QStringList version = QString::fromLatin1(QUORVANE_VERSION).split(u'.');
    const QStringList keys{u"MAJOR"_s, u"MINOR"_s, u"REVISION"_s};
    bool isSame = true;
    for (qsizetype i = 0; i < keys.size(); ++i) {
        if (text(keys[i]) == version[i])
            continue;
        isSame = false;
        WriteIni(ProgramIniFile(), section, keys[i], version[i]);
    }
    if (!isSame)
        QFile::remove(DataFolder() + "/system/userlayout.tb2"_L1);
}
} // namespace

void ReadProgramSettings()
{
    using namespace ProgramSettings;
    HOMETHEATRE = number(u"HOMETHEATRE"_s, 0) != 0;
    HOMETHEATRERUN = text(u"HOMETHEATRERUN"_s);
    HOMETHEATRERUNPARAM = text(u"HOMETHEATRERUNPARAM"_s);
    VediGriglia = number(u"VediGriglia"_s, -1) != 0;
    GridWidth = std::max(number(u"GridWidth"_s, 5), 5);
    FolderMovie = writtenText(u"FolderMovie"_s, DataFolder() + "/movie"_L1);
    if (FolderMovie.size() > 1 && (FolderMovie.endsWith(u'/') || FolderMovie.endsWith(u'\\')))
        FolderMovie.chop(1);
    readSheetSize();
    WavAllarm = text(u"WavAllarm"_s);
    skindefault = writtenText(u"skindefault"_s, u"DEFAULT"_s);
    stampVersion();
}
