#pragma once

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
    bool lacksRoom = false; ///< It couldn't be unpacked for that.
};

/// What the user is told then.
QString incompleteText();

/// Reads a project file, or a bare document, which becomes an untitled project. Nothing else
/// changes: for a look at it.
Opened read(const QString &path, const OpeningQuestions &questions = {});
/// Reads it to take the place of the open one, with its models of air conditioners.
Opened open(const QString &path, const OpeningQuestions &questions = {});

/// The file is replaced only when the new one is complete; until then it stays as it is, whatever
/// happens. Gives what the user is told after a failure; empty when the project is saved.
QString save(Project &project, const QString &path);
} // namespace ProjectFile
