#pragma once

#include <QString>

#include <functional>

class QFileSystemModel;
class QObject;
class QWidget;

// Questions for files and folders. No dead network share holds them up.

/// The dialog that asks for a file to open or to save.
class FileDialog
{
public:
    enum Flag { OverwritePrompt = 2, PathMustExist = 2048, FileMustExist = 4096 };

    QString title;
    QString folder;   ///< Where it starts.
    QString filter;   ///< Descriptions and patterns in turn: "Pictures|*.png;*.jpg|All files|*.*"
    QString fileName; ///< Suggested before, chosen after; empty when cancelled.
    int flags = 0;
    /// Without the point. A name to save under gets it when it ends otherwise, before the user is
    /// asked whether to replace that file.
    QString extension;

    /// False when cancelled.
    bool ShowOpen() { return show(false); }
    bool ShowSave() { return show(true); }

private:
    bool show(bool save);
};

/// The folder that the user chooses, empty when cancelled. Starts at the root, else at home.
QString BrowseForFolder(QWidget *owner, const QString &title, const QString &root = {});

/// Deletes a list of files, or the dialog that shows it, once its thread is free. In Qt 6.4
/// deleting waits for that thread, and a network share that has stopped answering may hold it: then
/// it is left alone.
void EndFileList(QFileSystemModel *files, QObject *whole);

/// From then on the dialogs of Qt have settings of their own here, with what the user's other
/// programs have given them so far.
void KeepDialogSettings();

namespace DialogAnswers {
/// Gives the path, or an empty text to cancel.
inline std::function<QString(const FileDialog &dialog, bool save)> file;
inline std::function<QString(const QString &title, const QString &root)> folder;
}
