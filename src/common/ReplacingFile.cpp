#include "common/ReplacingFile.h"

#include <QFileInfo>
#include <QUuid>

#include <cstdio>
#include <filesystem>
#include <unistd.h>

using namespace Qt::StringLiterals;

namespace {
/// Where a link leads to, also when nothing is there. ".." stays in it, since in a linked folder
/// only the system knows which folder that is.
QString followed(const QString &path)
{
    constexpr int mostLinks = 40; // They may lead in a circle.
    std::filesystem::path file = QFile::encodeName(path).constData();
    std::error_code unknown;
    for (int i = 0; i < mostLinks && is_symlink(file, unknown); ++i)
        file = file.parent_path() / read_symlink(file, unknown);
    return QFile::decodeName(file.c_str());
}

/// Beside the old file always under the same name, so that what a killed program leaves there is
/// gone after the next time.
QString asideName(const QString &target, const QString &folder)
{
    const QString name =
        folder.isEmpty() ? target : folder + u'/' + QUuid::createUuid().toString(QUuid::Id128);
    return name + ".saving"_L1;
}

/// Else who shares a file could no longer read it once another has saved it. Only the system's
/// administrator may give files away; others at least to their groups.
bool keepOwner(const QFile &file, const QFileInfo &replaced)
{
    return fchown(file.handle(), replaced.ownerId(), replaced.groupId()) == 0
        || fchown(file.handle(), uid_t(-1), replaced.groupId()) == 0;
}
} // namespace

ReplacingFile::ReplacingFile(const QString &path, const QString &folder) : m_target(followed(path))
{
    setFileName(asideName(m_target, folder));
}

ReplacingFile::~ReplacingFile()
{
    if (isOpen())
        remove();
}

bool ReplacingFile::create(Permissions whenNew)
{
    const QFileInfo replaced(m_target);
    if (replaced.isDir()) {
        setErrorString(qt_error_string(EISDIR));
        return false;
    }
    const Permissions rights = replaced.exists() ? replaced.permissions() : whenNew;
    remove();
    if (!open(WriteOnly | NewOnly | Unbuffered, rights))
        return false;
    if (replaced.exists()) {
        keepOwner(*this, replaced);
        setPermissions(rights);
        unsetError(); // Many network shares refuse that. There all files have the same rights.
    }
    return true;
}

bool ReplacingFile::commit()
{
    // Else a power cut after renaming could leave an empty file.
    const bool isDone = error() == NoError && fsync(handle()) == 0
        && std::rename(encodeName(fileName()).constData(), encodeName(m_target).constData()) == 0;
    if (!isDone) {
        const QString reason = error() == NoError ? qt_error_string() : errorString();
        remove();
        setErrorString(reason);
    }
    close();
    return isDone;
}
