#pragma once

#include "project/ProjectFile.h"

#include <QElapsedTimer>
#include <QFile>
#include <QLockFile>
#include <QObject>
#include <QTranslator>

#include <memory>

class MDIForm1;
class frmSplash;

/// Takes the program from its start to the window in which the user works, with a project in it.
class StartUp : public QObject
{
    Q_OBJECT

public:
    /// The folder holds the program and what was installed beside it.
    explicit StartUp(const QString &programFolder);
    ~StartUp() override;

    /// Shows the splash window; the rest follows once events are handled. False when the program
    /// has to end: it runs already, and its window was brought to the front, or the user was told
    /// why. The arguments of a restored session are those that the program gave to the desktop.
    bool begin(const QStringList &arguments, bool isRestored = false);
    /// Of a program that couldn't begin.
    int exitCode() const { return m_exitCode; }

    /// The main window; null until the splash window has made room for it.
    MDIForm1 *window() const { return m_window.get(); }

signals:
    /// The main window is about to be shown.
    void prepared();
    /// The user can work.
    void ready();
    /// The program has to end. The user was told why, or sees the one that runs already.
    void failed();

private:
    /// False while the program runs on this computer already, perhaps in another session.
    bool holdInstance();
    /// Brings its window to the front; false when it has none on this screen.
    bool showRunning();
    /// The user's databases and unpacked projects bear only one program at a time. False while
    /// another one has them, perhaps on another computer with the same home folder.
    bool holdData();
    void prepare();
    /// Gives the reason why the program can't work.
    QString restoreFiles();
    void readProject();
    void openFirstProject();
    /// A new project also gets its settings from the user, unless it is there because his can't be
    /// opened.
    void askForProject();
    void showWindow();
    /// Writes to the log how long a step took.
    void took(const char *step);

    QString m_programFolder;
    QTranslator m_qtTexts; ///< Of the dialogs that Qt brings along.
    QLockFile m_instance;
    QFile m_data; ///< Locked as long as this program has the user's data.
    int m_exitCode = EXIT_FAILURE;
    QElapsedTimer m_stepTime;
    qint64 m_splashEnd = 0; ///< Until then at least the splash window is seen.
    QString CmdLineProject;
    ProjectFile::Opened m_read; ///< From its file.
    std::unique_ptr<frmSplash> m_splash;
    std::unique_ptr<MDIForm1> m_window;
};
