#pragma once

#include "common/Zip.h"
#include "project/Project.h"
#include "project/ProjectReader.h"

#include <memory>

/// Project files: an archive with the document of the project and its pictures.
namespace ProjectFile {
struct Opened
{
    std::unique_ptr<Project> project; ///< Null after a failure.
    QString error;                    ///< Tells the user why.
    /// Sheets or objects over a limit were left out. The project is untitled then, so that saving
    /// it leaves the file alone.
    bool isIncomplete = false;
};

/// What the user is told then.
QString incompleteText();

/// What a project file holds, or a bare document, in a folder of its own.
struct Unpacked
{
    QString path; ///< Of the file.
    bool isThere = false;
    /// Nobody may write it. Mail programs open files like that, and delete them with all that was
    /// saved there: such a project is untitled.
    bool isProtected = false;
    QByteArray version;
    QTemporaryDir folder = Project::makeFolder();
    Zip::Result result;

    bool lacksRoom() const { return result.error == Zip::Error::NotWritable; }
};
/// The file isn't needed after that. It may lie on a network share, which answers late or never:
/// this may be done beside the main thread.
std::unique_ptr<Unpacked> unpack(const QString &path);

/// Whether there is a project file of another version, which somebody else has saved.
bool isForeign(const QString &path, const QByteArray &version);

/// Reads a project; a bare document becomes an untitled one. Nothing else changes: for a look at
/// it.
Opened read(std::unique_ptr<Unpacked> file, const OpeningQuestions &questions = {});
Opened read(const QString &path, const OpeningQuestions &questions = {});
/// Reads it to take the place of the open one, with its models of air conditioners.
Opened open(std::unique_ptr<Unpacked> file, const OpeningQuestions &questions = {});
Opened open(const QString &path, const OpeningQuestions &questions = {});

/// A project as it is to be saved.
struct Contents
{
    QTemporaryDir folder = Project::makeFolder(); ///< For its document and its archive.
    QStringList files;
    QString error;   ///< Tells the user why it can't be saved.
    int changes = 0; ///< The project's, all of which are in it.
};
std::shared_ptr<Contents> gather(Project &project);
/// Packs it. The file is replaced only when the new one is complete and still wanted; until then it
/// stays as it is, whatever happens. This may be done beside the main thread, too.
Zip::Result write(
    const Contents &contents, const QString &path,
    const std::function<bool()> &isWanted = [] { return true; });
/// The project is saved, or as it was after a failure. Then it gives what the user is told.
QString written(
    Project &project, const QString &path, const Contents &contents, const Zip::Result &result);
/// All of it at once.
QString save(Project &project, const QString &path);
} // namespace ProjectFile
