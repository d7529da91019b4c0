#include "common/ProgramSettings.h"

#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/IniFile.h"
#include "common/Language.h"
#include "toolkit/Numbers.h"

#include <QDir>
#include <QFile>

using namespace Qt::StringLiterals;

namespace {
const QString section = u"Generale"_s;

/// A setting by its name in the file.
struct Setting
{
    QString key;
    std::variant<bool *, int *, QString *> member;
    QString missing = {};   ///< Its value while the file has none.
    bool isWritten = false; ///< The file has it from the first start on.
};

QString standardFolderMovie()
{
    return DataFolder() + "/movie"_L1;
}

QList<Setting> settings()
{
    using namespace ProgramSettings;
    return {
        {u"HOMETHEATRE"_s, &HOMETHEATRE, u"0"_s},
        {u"HOMETHEATRERUN"_s, &HOMETHEATRERUN},
        {u"HOMETHEATRERUNPARAM"_s, &HOMETHEATRERUNPARAM},
        {u"VediGriglia"_s, &VediGriglia, u"1"_s},
        {u"GridWidth"_s, &GridWidth, u"5"_s},
        {u"FolderMovie"_s, &FolderMovie, standardFolderMovie(), true},
        {u"TipoAreaPredef"_s, &TipoAreaPredef, u"6"_s},
        {u"W_AreaPredef"_s, &W_AreaPredef, u"0"_s},
        {u"H_AreaPredef"_s, &H_AreaPredef, u"0"_s},
        {u"WavAllarm"_s, &WavAllarm},
        {u"skindefault"_s, &skindefault, u"DEFAULT"_s, true},
    };
}

QString text(const QString &key)
{
    return ReadIni(ProgramIniFile(), section, key);
}

int number(const QString &value, const QString &missing)
{
    return RoundEven(LeadingNumber(value)).value_or(missing.toInt());
}

QString asText(const Setting &setting)
{
    return std::visit([](const auto *member) { return QVariant(*member); }, setting.member)
        .toString();
}

/// False when it had this value.
bool assign(const Setting &setting, const QString &value)
{
    const QString before = asText(setting);
    if (auto *const flag = std::get_if<bool *>(&setting.member))
        **flag = number(value, setting.missing) != 0;
    else if (auto *const whole = std::get_if<int *>(&setting.member))
        **whole = number(value, setting.missing);
    else
        *std::get<QString *>(setting.member) = value;
    return asText(setting) != before;
}

void read(const Setting &setting)
{
    const QString value = text(setting.key);
    assign(setting, value.isEmpty() ? setting.missing : value);
    if (value.isEmpty() && setting.isWritten)
        WriteIni(ProgramIniFile(), section, setting.key, setting.missing);
}

/// Nobody could work with some values that a file may have.
void mend()
{
    using namespace ProgramSettings;
    GridWidth = std::max(GridWidth, 5);
    if (FolderMovie.size() > 1 && (FolderMovie.endsWith(u'/') || FolderMovie.endsWith(u'\\')))
        FolderMovie.chop(1);
    // Settings that were copied from another user name his standard folder.
    if (FolderMovie.endsWith(u'/' + QDir::home().relativeFilePath(standardFolderMovie())))
        FolderMovie = standardFolderMovie();
    if (TipoAreaPredef < 1 || TipoAreaPredef > 6)
        TipoAreaPredef = 6;
    for (int *size : {&W_AreaPredef, &H_AreaPredef}) {
        if (*size < 1 || *size > 9999) {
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
    for (const Setting &setting : settings())
        read(setting);
    mend();
    stampVersion();
}

QStringList StoreProgramSettings(const QMap<QString, QVariant> &values)
{
    QStringList changed;
    bool isStored = true;
    for (const Setting &setting : settings()) {
        const QVariant value = values.value(setting.key);
        if (!value.isValid())
            continue;
        const QString stored =
            value.typeId() == QMetaType::Bool ? QString::number(value.toInt()) : value.toString();
        if (assign(setting, stored))
            changed.append(setting.key);
        if (text(setting.key) != stored)
            isStored = WriteIni(ProgramIniFile(), section, setting.key, stored) && isStored;
    }
    if (!isStored)
        tell(GetLangString(CannotSave) + u'\n' + ProgramIniFile(), MsgError);
    return changed;
}
