#pragma once

#include "app/Commands.h"
#include "app/toolbar/ToolbarControl.h"
#include "toolkit/Clock.h"

#include <QMainWindow>

#include <memory>

class Project;
class ProjectCheck;
class ProjectCommands;
class QSessionManager;
class SettingsCommands;
class SheetWindows;
class frmProp;

/// The main window: menus, toolbars, docked panes and status bar around the sheet that is shown.
class MDIForm1 : public QMainWindow
{
    Q_OBJECT

public:
    /// The folder holds the layout of the toolbars and keeps what the user changes in it.
    explicit MDIForm1(const QString &systemFolder);
    ~MDIForm1() override;

    /// The open project; never null.
    Project *project() const { return m_project.get(); }
    void setProject(std::unique_ptr<Project> project);
    ProjectCommands &projects() const { return *m_projects; }
    ProjectCheck &check() const { return *m_check; }
    SettingsCommands &settings() const { return *m_settings; }

    ToolbarControl ab;
    Commands commands;

    SheetWindows &sheetWindows() const { return *sheets; }

    /// Docks the project tree, the property window and, with the protocol log, the gateway host.
    void BindFormToAB(QWidget *frmPrj, QWidget *frmProp, QWidget *frmServer);

    /// Puts the editing furniture away for a run and brings it back for design. With `OnlyStop` the
    /// run is only paused, and the window stays as it is.
    void BloccaMdi(bool Action, bool OnlyStop);

    /// Keeps the objects of all sheets from being moved, inserted and edited.
    void setDesignLocked(bool locked);
    /// A project made for another edition of the program can be looked at and run, not changed.
    void MakeValidatePrjType();

    QMenu *createPopupMenu() override;

signals:
    /// Another project takes the place of the open one, which ends right after this.
    void projectChanged(Project *project);
    /// The program is about to end: nobody wants to go on.
    void closing();
    void designLocked(bool locked);
    /// The window has its furniture for a run or for design: banner and sheets follow.
    void furnitureChanged(bool runMode);

protected:
    void showEvent(QShowEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void closeEvent(QCloseEvent *event) override;
    void hideEvent(QHideEvent *event) override;

private:
    /// Toolbars and panes as the user left them, with the tools that open the panes.
    void restoreLayout();
    QList<Commands::Row> windowCommands();
    void addCommands();
    void enableTools();
    void fillLanguageMenu();
    Selection changeLanguage(const Tool &language);
    Selection togglePane(const QString &band);
    void showTime();
    void showProjectFile();
    bool mayClose();
    /// For commands, which ask first: while close() waits for an answer, Qt 6.4 lets the desktop
    /// close the window without one.
    void closeAnswered();
    /// Saves what the user wants to keep. He may also stay.
    void endSession(QSessionManager &session);
    /// Tells the desktop how to start the program when it restores its session.
    void keepForNextSession(QSessionManager &session);
    /// The toolbars aren't as the user left them. Also while a run is paused.
    bool hasRunFurniture() const { return !hiddenForRun.isEmpty(); }

    const QString m_userLayout; ///< The file of the toolbars as the user has them.
    std::unique_ptr<Project> m_project;
    ProjectCommands *m_projects;
    ProjectCheck *m_check;
    SettingsCommands *m_settings;
    SheetWindows *sheets;
    frmProp *properties;
    Timer clock;
    QStringList hiddenForRun;
    bool m_isAnswered = false; ///< The user has said that it may close.
};
