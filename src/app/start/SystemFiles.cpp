#include "app/start/SystemFiles.h"

#include "common/Database.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "events/EventDatabase.h"
#include "skin/SkinPackages.h"
#include "toolkit/FileWork.h"

#include <QDir>
#include <QDirIterator>
#include <QTemporaryFile>

#include <fcntl.h>
#include <filesystem>
#include <unistd.h>

using namespace Qt::StringLiterals;

namespace {
constexpr int CannotCreateSkin = 1535;
constexpr int longestAnswer = 5000;     ///< Milliseconds.
constexpr off_t leastRoom = 10'000'000; ///< Bytes that the files of a start take at most.

bool isSound(const QString &path, const QString &table)
{
    Database database(path);
    return database.isSound() && database.hasTable(table);
}

/// Whether the file can't be the database any more. One that is only busy or out of reach is sound.
bool isDamaged(const QString &path, const QString &table)
{
    Database database(path, Database::Brief);
    const bool hasTable = database.hasTable(table);
    // It takes long to read all of it, so that is done only once after a refused change.
    if (hasTable && !QFile::remove(path + EventDatabase::Suspicion))
        return false;
    QSqlQuery check = database.run(u"PRAGMA quick_check"_s);
    return database.foundDamage() || (check.next() && (!hasTable || check.value(0) != u"ok"_s));
}

/// Makes a missing database from its backup, whole or not at all. Without a backup the installation
/// counts as damaged.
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
    // What a crash left of the missing database would be played into the new one.
    QFile::remove(path + "-wal"_L1);
    QFile::remove(path + "-shm"_L1);
    QDir().mkpath(QFileInfo(path).path());
    QFile source(backup);
    return isSound(backup, table) && source.open(QFile::ReadOnly)
        && ReplaceFile(path, source.readAll());
}

/// Models that the user makes belong to this brand.
void addCustomBrand(const QString &path)
{
    Database(path).run(u"INSERT INTO ANA_BRAND (ID_BRAND, DESCRI) SELECT ?, 'CUSTOM' WHERE NOT "
                       "EXISTS (SELECT * FROM ANA_BRAND WHERE ID_BRAND = ? COLLATE NOCASE)"_s,
        QVariantList(2, u"{54B134A6-C85D-49E2-B106-6B2E4F02C139}"_s));
}

bool restoreModels(const QString &backup, const QString &path)
{
    const bool isNew = !QFile::exists(path);
    if (!restoreDatabase(backup, path, u"ANA_BRAND"_s))
        return false;
    if (isNew)
        addCustomBrand(path);
    return true;
}

/// The folder, or the one in which it can't be made.
QString presentPart(QString folder)
{
    while (!QFileInfo::exists(folder))
        folder = QFileInfo(folder).path();
    return folder;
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

    // The user's documents may lie on a network share that has stopped answering.
    const auto restore = [backup = system + "/IrSplit.bck"_L1, folder = DocsFolder()] {
        return restoreModels(backup, folder + "/Data/IrSplit.mdb"_L1);
    };
    return FileWork().await(restore, longestAnswer).value_or(true);
}

QString LackOfRoom()
{
    // Only whoever writes gets to know that the user's quota is exhausted.
    QTemporaryFile file(presentPart(TempFolder()) + "/XXXXXX"_L1);
    int reason = file.open() ? posix_fallocate(file.handle(), 0, leastRoom) : errno;
    if (reason == 0 && fsync(file.handle()) != 0) // Network shares tell it then.
        reason = errno;
    return reason == ENOSPC || reason == EDQUOT ? qt_error_string(reason) : QString();
}

QString UnwritableFolder()
{
    for (const QString &whole : {DataFolder(), DocsFolder()}) {
        QDirIterator inner(whole, QDir::Dirs | QDir::NoDotAndDotDot, QDirIterator::Subdirectories);
        for (QString folder = presentPart(whole); !folder.isEmpty();
             folder = inner.hasNext() ? inner.next() : QString()) {
            if (access(QFile::encodeName(folder).constData(), W_OK | X_OK) != 0)
                return folder + ": "_L1 + qt_error_string();
        }
    }
    return {};
}

void CleanTempFolders()
{
    // The folder itself stays: a disk that is full to its last block has no room for a new one.
    const QDir temp(TempFolder());
    std::error_code unknown;
    for (const QString &name :
        temp.entryList(QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot))
        std::filesystem::remove_all(temp.filePath(name).toStdU16String(), unknown);
}
