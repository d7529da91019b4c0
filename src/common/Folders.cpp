#include "common/Folders.h"

#include "common/AppConfig.h"
#include "common/Program.h"
#include "common/ReplacingFile.h"
#include "toolkit/FileWork.h"

#include <QCoreApplication>
#include <QDir>
#include <QDirIterator>
#include <QStandardPaths>
#include <QTemporaryDir>

#include <fcntl.h>
#include <unistd.h>

using namespace Qt::StringLiterals;

namespace {
constexpr int longestAnswer = 5000; ///< Milliseconds.

QString dataFolder;
QString docsFolder;

QString below(QStandardPaths::StandardLocation location, const QString &folder, const QString &name)
{
    return QDir::cleanPath(
        QStandardPaths::writableLocation(location) + u'/' + folder + u'/' + name);
}

bool createFolders(const QString &parent, std::initializer_list<QLatin1StringView> folders)
{
    return std::all_of(folders.begin(), folders.end(),
        [&parent](QLatin1StringView folder) { return QDir(parent).mkpath(folder); });
}

/// A copy is as old as its original, so that a newer original is known to be newer.
bool bringFile(const QFileInfo &from, const QString &to)
{
    QFile source(from.filePath());
    if (!source.open(QFile::ReadOnly))
        return false;
    const QByteArray bytes = source.readAll();
    if (source.error() != QFile::NoError || !ReplaceFile(to, bytes))
        return false;
    QFile copy(to);
    return copy.open(QFile::ReadWrite)
        && copy.setFileTime(from.lastModified(), QFile::FileModificationTime);
}

/// Installed files lie beside the program's folder, in the subfolders that they have here.
QString installedFiles()
{
    return QCoreApplication::applicationDirPath() + "/../share/quorvane"_L1;
}

}

bool SetUserDataFolder(const QString &name)
{
    dataFolder = below(QStandardPaths::GenericDataLocation, APPConfig.WORKING_FOLDER, name);
    docsFolder = below(QStandardPaths::DocumentsLocation, APPConfig.DOCS_FOLDER, name);
    const auto createDocs = [](const QString &folder) {
        return createFolders(folder, {"Data"_L1, "LOGS"_L1});
    };
    const auto create = [=, docs = docsFolder] { return createDocs(docs); };
    const bool hasDocs = FileWork().await(create, longestAnswer) == true;
    if (!hasDocs) // The user has his documents on a network share, which isn't there yet.
        docsFolder = dataFolder + "/Documents"_L1;
    // Unpacked projects hold the passwords of gateways.
    return createFolders(dataFolder, {"."_L1})
        && QFile::setPermissions(dataFolder, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner)
        && createFolders(dataFolder,
            {"system/skin"_L1, "skin/skinw"_L1, "temp"_L1, "cacheprj"_L1, "Logging/dat"_L1,
                "Logging/system"_L1, "LOGS"_L1})
        && (hasDocs || createDocs(docsFolder)) && BringFiles(installedFiles(), dataFolder);
}

bool BringFiles(const QString &from, const QString &to, bool all)
{
    const QDir source(from);
    bool done = true;
    QDirIterator files(from, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        const QFileInfo file(files.next());
        const QFileInfo own(to + u'/' + source.relativeFilePath(file.filePath()));
        // An update may hold files that were built before those of the last package. Then only the
        // time tells at which they came here.
        const bool isOlder = own.lastModified() < file.lastModified()
            || own.metadataChangeTime() < file.metadataChangeTime();
        if (!all && own.exists() && !isOlder)
            continue;
        done = QDir().mkpath(own.path()) && bringFile(file, own.filePath()) && done;
    }
    return done;
}

void RenewInstalledFiles()
{
    BringFiles(installedFiles(), dataFolder, true);
}

QString DataFolder()
{
    return dataFolder;
}

QString DocsFolder()
{
    return docsFolder;
}

QString TempFolder()
{
    return dataFolder.isEmpty() ? QDir::tempPath() : dataFolder + "/temp"_L1;
}

QString ProjectCacheFolder()
{
    return dataFolder + "/cacheprj"_L1;
}

QString LogFolder()
{
    return dataFolder + "/LOGS"_L1;
}

QString ProgramIniFile()
{
    return dataFolder + "/Dravolinex31.INI"_L1;
}

QString ProjectIniFile()
{
    return ProjectCacheFolder() + u'/' + QFileInfo(Program::ProjectFilePath).completeBaseName()
        + ".ini"_L1;
}

QString FindFile(const QString &folder, const QString &name)
{
    if (name.isEmpty() || name.contains(u'/') || name.contains(u'\\'))
        return {};
    const QDir files(folder);
    if (QFileInfo(files.filePath(name)).isFile())
        return files.filePath(name);
    for (const QString &file : files.entryList(QDir::Files | QDir::Hidden)) {
        if (file.compare(name, Qt::CaseInsensitive) == 0)
            return files.filePath(file);
    }
    return {};
}

std::optional<QFileInfo> LookAt(const QString &path)
{
    if (path.isEmpty())
        return QFileInfo();
    return FileWork().await([path] {
        QFileInfo file(path);
        file.stat(); // All at once: whoever asks the answer later doesn't ask the share again.
        return file;
    });
}

bool IsFile(const QString &path)
{
    const std::optional<QFileInfo> found = LookAt(path);
    return found && found->isFile();
}

bool WriteWhole(QFileDevice &file, QByteArrayView bytes)
{
    while (!bytes.isEmpty()) {
        const qint64 written = file.write(bytes.data(), bytes.size());
        if (written <= 0)
            return false;
        bytes = bytes.sliced(written);
    }
    return true;
}

void SyncFolderOf(const QString &path)
{
    const QString folder = QFileInfo(path).canonicalPath(); // Of what a link leads to.
    const int handle = open(QFile::encodeName(folder).constData(), O_RDONLY | O_CLOEXEC);
    if (handle < 0)
        return;
    fsync(handle);
    close(handle);
}

bool ReplaceFile(const QString &path, const QByteArray &bytes)
{
    const QFileInfo old(path);
    if (old.exists() && !old.isWritable())
        return false;
    const auto write = [&](const QString &folder) {
        ReplacingFile file(path, folder);
        return file.create() && WriteWhole(file, bytes) && file.commit();
    };
    // Each start empties that folder, so a killed program leaves nothing. The user may have put it
    // on another disk.
    const bool isOwn = !dataFolder.isEmpty() && path.startsWith(dataFolder + u'/');
    return (isOwn && write(TempFolder())) || write({});
}

void AppendToLog(const QString &path, const QString &line)
{
    QFile file(path);
    if (file.open(QFile::Append))
        file.write(line.toUtf8());
}

QString CopyFile(QFile &file, const QTemporaryDir &folder, const QString &name)
{
    if (!file.open(QFile::ReadOnly))
        return file.errorString();
    const QByteArray bytes = file.readAll();
    if (file.error() != QFile::NoError)
        return file.errorString();
    if (!folder.isValid())
        return folder.errorString();
    QFile copy(folder.filePath(name));
    if (!copy.open(QFile::NewOnly | QFile::Unbuffered, QFile::ReadOwner | QFile::WriteOwner))
        return copy.errorString();
    if (WriteWhole(copy, bytes))
        return {};
    const QString reason = copy.errorString();
    copy.remove();
    return reason;
}

QString CompactPath(const QString &path, int maximum)
{
    if (path.size() <= maximum)
        return path;
    const QString end = "..."_L1 + path.sliced(std::max<qsizetype>(path.lastIndexOf(u'/'), 0));
    const qsizetype start = std::max<qsizetype>(maximum - end.size(), 0);
    return start + end.size() < path.size() ? path.first(start) + end : path;
}
