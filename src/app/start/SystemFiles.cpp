#include "app/start/SystemFiles.h"

#include "common/Database.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "skin/SkinPackages.h"

#include <QDirIterator>
#include <QRegularExpression>
#include <QSqlError>

using namespace Qt::StringLiterals;

namespace {
constexpr int CannotCreateSkin = 1535;

bool isSound(const QString &path, const QString &table)
{
    Database database(path);
    return database.isSound() && database.hasTable(table);
}

/// Whether the file can't be the database any more. One that is only busy or out of reach is sound.
bool isDamaged(const QString &path, const QString &table)
{
    Database database(path, Database::Brief);
    if (database.hasTable(table))
        return false;
    const QSqlQuery check = database.run(u"PRAGMA quick_check"_s);
    const QString error = check.lastError().nativeErrorCode();
    return check.isActive() || error == "11"_L1 || error == "26"_L1; // Malformed, or no database.
}

/// Makes a missing database from its backup. It gets its name only once it is complete, so that a
/// copy cut short is never taken for it. Without a backup the installation counts as damaged.
bool restoreDatabase(const QString &backup, const QString &path, const QString &table)
{
    if (!QFile::exists(backup))
        return false;
    if (QFile::exists(path)) {
        if (!isDamaged(path, table))
            return true;
        // Somebody may still get something out of it.
        const QString damaged = path + ".damaged"_L1;
        QFile::remove(damaged);
        QFile::rename(path, damaged);
    }
    const QString copy = path + ".new"_L1;
    QFile::remove(copy);
    // What a crash left of the missing database would be played into the new one.
    QFile::remove(path + "-wal"_L1);
    QFile::remove(path + "-shm"_L1);
    QDir().mkpath(QFileInfo(path).path());
    const bool restored = QFile::copy(backup, copy)
        && QFile::setPermissions(copy, QFile::ReadOwner | QFile::WriteOwner) && isSound(copy, table)
        && QFile::rename(copy, path);
    if (!restored)
        QFile::remove(copy);
    return restored;
}

/// Models that the user makes belong to this brand.
void addCustomBrand(const QString &path)
{
    Database(path).run(u"INSERT INTO ANA_BRAND (ID_BRAND, DESCRI) SELECT ?, 'CUSTOM' WHERE NOT "
                       "EXISTS (SELECT * FROM ANA_BRAND WHERE ID_BRAND = ? COLLATE NOCASE)"_s,
        QVariantList(2, u"{54B134A6-C85D-49E2-B106-6B2E4F02C139}"_s));
}

/// A program that is killed while it writes a file leaves one beside it, whose name has six random
/// letters more. A word in small letters, such as "backup", is somebody's own copy.
void removeUnfinishedFiles(const QString &folder)
{
    static const QRegularExpression ending(u"\\.(?![a-z]+$)[A-Za-z]{6}$"_s);
    QDirIterator files(folder, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        const QString file = files.next();
        if (const auto match = ending.match(file);
            match.hasMatch() && QFile::exists(file.first(match.capturedStart())))
            QFile::remove(file);
    }
}
} // namespace

bool RestoreSystemFiles(SkinPackages &skins, QString &error)
{
    const QString system = DataFolder() + "/system"_L1;
    const QString events = DataFolder() + "/Logging/dat/LogQuorvane.mdb"_L1;
    if (!restoreDatabase(system + "/LogQuorvane.bck"_L1, events, u"LISTA_EVENTI"_s))
        return false;

    if (!QFile::exists(system + "/DEFAULT.zip"_L1))
        return false;
    if (!skins.restoreDefault()) {
        error = GetLangString(CannotCreateSkin);
        return false;
    }

    const QString models = DocsFolder() + "/Data/IrSplit.mdb"_L1;
    const bool isNew = !QFile::exists(models);
    if (!restoreDatabase(system + "/IrSplit.bck"_L1, models, u"ANA_BRAND"_s))
        return false;
    if (isNew)
        addCustomBrand(models);
    return true;
}

void CleanTempFolders()
{
    removeUnfinishedFiles(DataFolder());
    QDir(TempFolder()).removeRecursively();
    QDir().mkpath(TempFolder());
    QDir().mkpath(ProjectCacheFolder());
}
