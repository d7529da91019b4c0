#pragma once

#include "project/Layers.h"
#include "project/ProjectSettings.h"
#include "project/Sheet.h"
#include "project/Tariffs.h"

#include <QTemporaryDir>

#include <optional>

/// An open project: its sheets with their objects, its settings, layers and tariffs. A plain model;
/// windows show it and follow its signals.
class Project : public QObject
{
    Q_OBJECT

public:
    explicit Project(QObject *parent = nullptr);
    /// With the pictures in that folder.
    explicit Project(QTemporaryDir &&folder);
    ~Project() override;

    ProjectSettings *settings() { return &m_settings; }
    const ProjectSettings *settings() const { return &m_settings; }
    Layers *layers() { return &m_layers; }
    const Layers *layers() const { return &m_layers; }
    const Tariffs &tariffs() const { return m_tariffs; }
    void setTariffs(const Tariffs &tariffs);

    /// In the order in which the user sees them.
    const QList<Sheet *> &sheets() const { return m_sheets; }
    /// The objects of all sheets, sheet by sheet.
    QList<SheetObject *> objects() const;
    /// The sheet known by that number, or null.
    Sheet *sheet(int number) const;
    /// The sheet of that name in any letter case, or null.
    Sheet *sheetNamed(QStringView name) const;
    /// A new last sheet. Without a number it takes the lowest free one; a name already in use gets
    /// a "-" in front. Null when the number is taken or the project is full.
    Sheet *addSheet(const QString &name, int number = 0);
    /// False when another sheet has the name.
    bool renameSheet(Sheet *sheet, const QString &name);
    void moveSheet(Sheet *sheet, int position);
    /// Deletes the sheet with its objects; links to it lead nowhere from then on.
    void removeSheet(Sheet *sheet);

    /// A new folder for the pictures of a project.
    static QTemporaryDir makeFolder();
    /// The one of this project, deleted with it.
    QString folder() const;
    /// Copies a picture into the project's folder and gives the path of the copy, which is empty
    /// where there is no picture. Nothing when it can't be made, and the reason.
    [[nodiscard]] std::optional<QString> CopyImageToProject(
        const QString &source, QString *reason = nullptr);

    /// Its run starts as soon as it is open, perhaps with nobody there.
    bool runsByItself() const { return m_settings.abilautorun != 0 && !m_sheets.isEmpty(); }

    /// The file of the project; empty for one that was never saved.
    QString ProjectFilePath() const { return m_path; }
    /// There are changes that are not saved.
    bool ProjectModified() const { return m_changes > 0; }
    void setProjectModified(bool modified = true) { m_changes = modified ? m_changes + 1 : 0; }
    /// How many, so that those made during a save can be told from what it saves.
    int changes() const { return m_changes; }
    /// The project has no file that it may be written over: Save asks for one.
    bool ProjectUntitled() const { return m_untitled; }
    /// Tells its file from one that somebody else has saved there since: ProjectFile::isForeign().
    QByteArray fileVersion() const { return m_fileVersion; }
    /// After opening and saving: the project is now as in that file.
    void setFile(const QString &path, bool untitled = false, const QByteArray &version = {});

signals:
    void sheetAdded(Sheet *sheet);
    /// The sheet is deleted after this.
    void sheetRemoved(Sheet *sheet);
    void sheetRenamed(Sheet *sheet);
    void sheetsMoved();
    void ProjectFilePathChanged(const QString &path);

private:
    int freeNumber() const;

    QTemporaryDir m_folder;
    ProjectSettings m_settings;
    Layers m_layers;
    Tariffs m_tariffs;
    QList<Sheet *> m_sheets;
    QString m_path;
    QByteArray m_fileVersion;
    int m_changes = 0;
    bool m_untitled = true;
};
