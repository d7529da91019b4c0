#include "skin/SkinPackages.h"

#include "common/Folders.h"
#include "common/Zip.h"
#include "skin/Skin.h"

#include <QDir>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

SkinPackages::SkinPackages(const QString &dataFolder)
    : m_dataFolder(dataFolder), m_defaultName(u"DEFAULT"_s)
{
}

bool SkinPackages::restoreDefault()
{
    const auto title =
        unpack(m_dataFolder + "/system/DEFAULT.zip"_L1, m_dataFolder + "/system/skin"_L1);
    if (title)
        m_defaultName = *title;
    return title.has_value();
}

bool SkinPackages::ActivateSkin(QString &skinName, bool &usedDefault)
{
    const QString current = m_dataFolder + "/skin/skinw"_L1;
    usedDefault = false;
    bool active = false;
    if (skinName.compare(m_defaultName, Qt::CaseInsensitive) != 0)
        active =
            unpack(FindFile(m_dataFolder + "/skin"_L1, skinName + ".zip"_L1), current).has_value();
    if (!active) {
        const auto title = unpack(m_dataFolder + "/system/DEFAULT.zip"_L1, current);
        active = usedDefault = title.has_value();
        skinName = title.value_or(skinName);
    }
    Skin::active().read(current, m_dataFolder + "/system/skin"_L1);
    return active;
}

std::optional<QString> SkinPackages::unpack(const QString &package, const QString &folder)
{
    // Into a folder of its own first, so that a bad package never costs a good skin.
    const QDir parent(QFileInfo(folder).path());
    parent.mkpath(u"."_s);
    const QTemporaryDir fresh(parent.filePath(u"new-XXXXXX"_s));
    const auto unpacked =
        Zip::unpack(package, fresh.path(), QLatin1StringView(SkinPackagePassword));
    if (!unpacked) {
        m_reason = unpacked.reason;
        return {};
    }
    QString title;
    if (!CheckSkinVersion(FindFile(fresh.path(), u"skin.xml"_s), title)) {
        m_reason = package + u": no skin.xml that this version can read"_s;
        return {};
    }
    QDir(folder).removeRecursively();
    if (!QDir().rename(fresh.path(), folder)) {
        m_reason = folder + u" can't be replaced"_s;
        return {};
    }
    return title;
}
