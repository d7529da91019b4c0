#pragma once

#include <QFile>

/// The next version of a file. It is written aside and takes the place of the old one at once, when
/// it is whole: until then, and after a failure, the old one is there. The new one keeps its rights
/// and its owner, and a link leads to it as before.
class ReplacingFile : public QFile
{
public:
    /// Written in a folder on the same disk; without one, beside the old file.
    explicit ReplacingFile(const QString &path, const QString &folder = {});
    /// Removes what hasn't taken its place.
    ~ReplacingFile() override;

    /// Opens it without a buffer, which would hide that the disk is full. Where there is no file
    /// yet, it gets these rights, as far as the user gives any to new files.
    bool create(Permissions whenNew = ReadOwner | WriteOwner | ReadGroup | WriteGroup | ReadOther
            | WriteOther);
    /// Ends the writing. A power cut may bring the old file back until SyncFolderOf() has returned.
    bool commit();

private:
    const QString m_target;
};
