#include "skin/SkinPackages.h"

#include "common/Folders.h"
#include "common/NameOrder.h"
#include "common/Zip.h"
#include "skin/Skin.h"
#include "toolkit/PictureFile.h"

#include <QDir>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

namespace {
/// The title of the skin whose files lie in the folder; nothing when this program can't use it.
std::optional<QString> titleOf(const QString &folder)
{
    const QString description = FindFile(folder, u"skin.xml"_s);
    QString title;
    return !description.isEmpty() && CheckSkinVersion(description, title) ? std::optional(title)
                                                                          : std::nullopt;
}

/// The same with its preview.
std::optional<SkinPackages::Package> read(const QString &folder)
{
    const std::optional<QString> title = titleOf(folder);
    if (!title)
        return {};
    return SkinPackages::Package{*title, {}, ReadPicture(FindFile(folder, u"Preview.jpg"_s))};
}
} // namespace

SkinPackages::SkinPackages(const QString &dataFolder)
    : m_dataFolder(dataFolder), m_defaultFolder(dataFolder + "/system/skin"_L1)
{
}

bool SkinPackages::restoreDefault()
{
    auto title = bring(m_dataFolder + "/system/DEFAULT.zip"_L1, m_defaultFolder);
    if (!title && m_lacksRoom) // That of an earlier version does as well.
        title = titleOf(m_defaultFolder);
    m_defaultName = title.value_or(m_defaultName);
    return title.has_value();
}

QString SkinPackages::DefaultSkinName() const
{
    return !m_defaultName.isEmpty() ? m_defaultName
                                    : titleOf(m_defaultFolder).value_or(u"DEFAULT"_s);
}

QList<SkinPackages::Package> SkinPackages::installed() const
{
    QList<Package> skins{read(m_defaultFolder).value_or(Package())};
    skins.first().name = skins.first().title = DefaultSkinName();
    const QDir folder(m_dataFolder + "/skin"_L1);
    for (const QFileInfo &file : folder.entryInfoList({u"*.zip"_s}, QDir::Files)) {
        const QTemporaryDir unpacked;
        if (!Zip::unpack(file.filePath(), unpacked, QLatin1StringView(SkinPackagePassword),
                {u"skin.xml"_s, u"Preview.jpg"_s}))
            continue;
        if (auto skin = read(unpacked.path())) {
            skin->name = file.completeBaseName();
            skins.append(*skin);
        }
    }
    std::sort(skins.begin() + 1, skins.end(),
        [order = NameOrder()](const auto &a, const auto &b) { return order(a.title, b.title); });
    return skins;
}

bool SkinPackages::ActivateSkin(QString &skinName, bool &usedDefault)
{
    const QString current = m_dataFolder + "/skin/skinw"_L1;
    const bool isOwn = skinName.compare(DefaultSkinName(), Qt::CaseInsensitive) != 0
        && bring(FindFile(m_dataFolder + "/skin"_L1, skinName + ".zip"_L1), current);
    usedDefault = !isOwn && restoreDefault();
    if (usedDefault) {
        skinName = DefaultSkinName();
        QDir(current).removeRecursively(); // Then everything is the default skin's.
        QDir().mkpath(current);
    }
    Skin::active().read(current, m_defaultFolder);
    return isOwn || usedDefault;
}

std::optional<QString> SkinPackages::bring(const QString &package, const QString &folder)
{
    m_lacksRoom = false;
    return Zip::isUnpacked(package, folder) || unpack(package, folder) ? titleOf(folder)
                                                                       : std::nullopt;
}

bool SkinPackages::unpack(const QString &package, const QString &folder)
{
    // Into a folder of its own first, so that a bad package never costs a good skin. Each start
    // removes what a killed program leaves there.
    const QDir data(m_dataFolder);
    for (const QString &parent : {u"temp"_s, QFileInfo(folder).path()})
        data.mkpath(parent);
    if (!titleOf(folder)) // Nothing is lost with it, and there may be little room.
        QDir(folder).removeRecursively();
    const QTemporaryDir fresh(data.filePath(u"temp/skin-XXXXXX"_s));
    const QLatin1StringView password(SkinPackagePassword);
    const auto unpacked = Zip::unpack(package, fresh, password);
    m_lacksRoom = unpacked.error == Zip::Error::NotWritable;
    m_reason = unpacked.reason;
    if (!unpacked)
        return false;
    if (!titleOf(fresh.path())) {
        m_reason = package + u": no skin.xml that this version can read"_s;
        return false;
    }
    QDir(folder).removeRecursively();
    // Either folder may be a link of the user's to another disk.
    if (QDir().rename(fresh.path(), folder) || Zip::unpack(package, folder, password))
        return true;
    m_reason = folder + u" can't be replaced"_s;
    return false;
}
