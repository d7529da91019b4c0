#pragma once

#include <QFileInfo>

#include <optional>

class QFile;
class QFileDevice;
class QTemporaryDir;

// Where the program's files lie, and finding them. No folder ends with a separator.

/// Chooses the user's folders by the name of this version, "Quorvane_0301". Creates them with all
/// their subfolders, and brings the installed files that are missing there or older.
bool SetUserDataFolder(const QString &name);
/// Copies the files that are missing in the other folder or older there, or all; with subfolders.
bool BringFiles(const QString &from, const QString &to, bool all = false);
/// Brings all installed files, also in place of newer ones, which may be damaged.
void RenewInstalledFiles();

QString DataFolder();         ///< The program's own files; only this user may read them.
QString DocsFolder();         ///< Below the user's documents, or another while they are away.
QString TempFolder();         ///< For files of this run; each start empties it.
QString ProjectCacheFolder(); ///< Window positions of each project.
QString LogFolder();          ///< The logs, each with a file a day.

QString ProgramIniFile();
QString ProjectIniFile(); ///< Of the open project.

/// The file of a folder by a name that comes from a project, a skin or an archive: the exact
/// spelling first, then any letter case. Empty for no file, and for a name that leads elsewhere.
QString FindFile(const QString &folder, const QString &name);

/// What is at a place that somebody has chosen, such as the file of a program. Nothing when it lies
/// on a network share that doesn't answer soon: whoever asks it would wait as long.
std::optional<QFileInfo> LookAt(const QString &path);
bool IsFile(const QString &path); ///< False then, too.

/// Writes all of it to an unbuffered file. On a full disk the file's error tells so: the system
/// takes a part first and complains only about the rest.
bool WriteWhole(QFileDevice &file, QByteArrayView bytes);

/// Returns when the disk knows a new or replaced file by its name, which the system may put off for
/// half a minute. This is work for a thread beside the main one.
void SyncFolderOf(const QString &path);

/// Writes a whole file at once: after a failure the old one is still there.
bool ReplaceFile(const QString &path, const QByteArray &bytes);

/// Adds to one of the logs. What can't be written is left out, and disturbs nobody.
void AppendToLog(const QString &path, const QString &line);

/// Copies a file into a temporary folder, under a name that is free there. Gives the reason when it
/// can't be done; the file has an error itself if it can't be read.
QString CopyFile(QFile &file, const QTemporaryDir &folder, const QString &name);

/// A path of at most so many characters: its middle becomes "...", its file name stays.
QString CompactPath(const QString &path, int maximum);
