#pragma once

#include "app/Commands.h"
#include "app/project/frmWait.h"
#include "project/ProjectFile.h"
#include "toolkit/FileWork.h"

class MDIForm1;

/// Opens, saves and makes projects, with all that the user is asked and told about it.
class ProjectCommands : public QObject
{
    Q_OBJECT

public:
    explicit ProjectCommands(MDIForm1 &window);

    QList<Commands::Row> rows();

    /// The project file that the user chooses to open; empty when he cancels.
    static QString chooseFile();
    /// Unpacks a project file. Null when the user cancels, since a network share may never answer.
    static std::unique_ptr<ProjectFile::Unpacked> unpack(const QString &path);
    /// Looks for a file that may be gone, in the same way. The user is told when it is.
    static bool isThere(const QString &path);

    /// Opens the project file, or the one that the user chooses. The open project stays when he
    /// cancels or when the file can't be read.
    bool ACT_TOOL_BtApri(QString path = {});
    /// Shows what was read from the file, with all that there is to tell about it. False when the
    /// file couldn't be read.
    bool show(ProjectFile::Opened opened, const QString &path);
    /// Opens a project by its position in the list of recent ones, from 1. False when it is gone.
    bool Runfilecfg(int position);
    /// Leaves its settings as they are; the command of the menu asks for them.
    bool NewProject();

    /// All of them give false when the project is not saved.
    bool SaveProject();
    bool SaveProjectAs();
    /// Asks about changes that are not saved. False when the user wants to go on with the project.
    bool offerToSave();

    /// Lists the recent projects in the file menu.
    void showRecentFiles();

private:
    void tellAboutEdition() const;
    void runWhenAsked();
    bool save(const QString &path);
    /// Gives what the user is told after a failure; nothing when he has cancelled.
    std::optional<QString> write(const QString &path);
    void remember(const QString &path);

    MDIForm1 &window;
    FileWork m_saving; ///< One after the other, so that the last one is what stays.
    QString m_savedTo;
    /// Short for who leaves the project after the save: what waited would land in the next one.
    frmWait::Patience m_patience = frmWait::Long;
};
