#include "app/project/ProjectCommands.h"

#include "app/MDIForm1.h"
#include "app/project/RecentFiles.h"
#include "app/project/frmPWD.h"
#include "app/settings/SettingsCommands.h"
#include "common/AppConfig.h"
#include "common/Dialogs.h"
#include "common/FileDialogs.h"
#include "common/Folders.h"
#include "common/Formats.h"
#include "common/Language.h"
#include "common/ProgramSettings.h"
#include "objects/airconditioning/IrModelLibrary.h"
#include "sheets/SheetWindows.h"
#include "toolkit/CellDelegate.h"

#include <QFileInfo>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {
constexpr int Opening = 304; // Texts for the user.
constexpr int CannotOpen = 306;
constexpr int Saving = 811;
constexpr int NoFile = 436;
constexpr int OtherEdition = 1942;
constexpr int EditionWillChange = 1943;
constexpr int SaveChanges = 301;
constexpr int SavedByOthers = 2627;

/// "Configuration file (*.QVR)|*.qvr"
QString fileFilter()
{
    const QString &extension = APPConfig.FILEPRJ_EXTENSION;
    return GetLangString(303) + " (*."_L1 + extension.toUpper() + ")|*."_L1 + extension;
}

/// Looks into a file for as long as the user wants to wait: a network share may never answer.
template<typename Work> auto awaitOpening(const QString &path, Work work)
{
    frmWait wait(GetLangString(Opening), DialogOwner());
    wait.allowCancel();
    return wait.await(path, work);
}

/// Whoever saves goes on working. What he clicks while another window tells of the save is lost,
/// and the value for that object would go to the one before. A value that isn't complete yet goes
/// without another message.
void forgetSelection(MDIForm1 &window)
{
    const QScopedValueRollback isSilent(CellDelegate::isHalfTyped, true);
    window.sheetWindows().selection().clear();
}

class SavingWait : public frmWait
{
public:
    SavingWait(MDIForm1 &window, Patience patience)
        : frmWait(GetLangString(Saving), DialogOwner(), patience), m_window(window)
    {
        allowCancel();
    }
    ~SavingWait() override
    {
        if (isVisible())
            forgetSelection(m_window);
    }

private:
    MDIForm1 &m_window;
};

/// An untitled project with one empty sheet, as the edition of the program and its options want it.
std::unique_ptr<Project> makeProject()
{
    auto project = std::make_unique<Project>();
    ProjectSettings &settings = *project->settings();
    settings.ProjectFileTarget = APPConfig.Target.toUpper();
    const bool isBuilding = APPConfig.isForBuildings();
    settings.id_progetto = NewGUID();
    settings.tipo_progetto = isBuilding;
    settings.prj_w_h = ProgramSettings::TipoAreaPredef;
    settings.prj_w = ProgramSettings::W_AreaPredef;
    settings.prj_h = ProgramSettings::H_AreaPredef;
    for (bool *detail : {&settings.enabled, &settings.description, &settings.configuration,
             &settings.gateway, &settings.information})
        *detail = isBuilding;
    settings.fogliodefault = GetLangString(196) + u'1';
    project->addSheet(settings.fogliodefault);
    project->setFile({}, true);
    return project;
}
} // namespace

ProjectCommands::ProjectCommands(MDIForm1 &window) : QObject(&window), window(window) { }

QList<Commands::Row> ProjectCommands::rows()
{
    QList<Commands::Row> rows{
        Commands::row(u"btNew"_s, When::Design,
            [this] {
                if (NewProject())
                    window.settings().editProject(true);
            }),
        Commands::row(u"btApri"_s, When::Design, [this] { ACT_TOOL_BtApri(); }),
        Commands::row(
            u"btSalva"_s, When::OwnEdition, [this] { SaveProject(); }, Selection::Kept),
        Commands::row(
            u"mnuSaveAs"_s, When::OwnEdition, [this] { SaveProjectAs(); }, Selection::Kept),
    };
    for (int position = 1; position <= RecentFiles::Most; ++position)
        rows.append(Commands::row(
            u"mnufilecfg%1"_s.arg(position), When::Design,
            [this, position] { Runfilecfg(position); }, Selection::Kept));
    return rows;
}

bool ProjectCommands::ACT_TOOL_BtApri(QString path)
{
    if (!offerToSave())
        return false;
    if (path.isEmpty())
        path = chooseFile();
    std::unique_ptr<ProjectFile::Unpacked> file = path.isEmpty() ? nullptr : unpack(path);
    if (!file)
        return false;

    ProjectFile::Opened opened;
    {
        frmWait wait(GetLangString(Opening), DialogOwner());
        wait.allowCancel();
        opened = ProjectFile::open(
            std::move(file), {frmPWD::ask, [&wait](const QString &name, int number, int count) {
                                  return wait.progress(name, number, count);
                              }});
    }
    return show(std::move(opened), path);
}

bool ProjectCommands::show(ProjectFile::Opened opened, const QString &path)
{
    const bool isOpen = opened.project != nullptr;
    if (isOpen) {
        window.setProject(std::move(opened.project));
        remember(path);
    }
    window.show(); // The program has just started, and nothing is told without it.
    if (!isOpen) {
        tell(GetLangString(CannotOpen) + u'\n' + opened.error, MsgError);
        return false;
    }
    const QScopedValueRollback alone(Unattended::isOn, window.project()->runsByItself());
    if (opened.isIncomplete)
        tell(ProjectFile::incompleteText());
    tellAboutEdition();
    runWhenAsked();
    return true;
}

std::unique_ptr<ProjectFile::Unpacked> ProjectCommands::unpack(const QString &path)
{
    auto file = awaitOpening(path, [path] { return ProjectFile::unpack(path); });
    return file ? std::move(*file) : nullptr;
}

bool ProjectCommands::isThere(const QString &path)
{
    const auto isFile = awaitOpening(path, [path] { return QFileInfo(path).isFile(); });
    if (isFile == false)
        tell(GetLangString(NoFile), MsgInformation);
    return isFile.value_or(false);
}

QString ProjectCommands::chooseFile()
{
    FileDialog dialog;
    dialog.title = GetLangString(302);
    dialog.folder = DocsFolder();
    dialog.filter = fileFilter();
    dialog.flags = FileDialog::FileMustExist | FileDialog::PathMustExist;
    dialog.ShowOpen();
    return dialog.fileName;
}

void ProjectCommands::tellAboutEdition() const
{
    const QString program = APPConfig.Target.toUpper();
    if (window.project()->settings()->ProjectFileTarget != program)
        tell(
            GetLangString(program == "HOME"_L1 ? OtherEdition : EditionWillChange), MsgInformation);
}

void ProjectCommands::runWhenAsked()
{
    if (!window.project()->runsByItself())
        return;
    // At the start of the program its window comes first.
    QMetaObject::invokeMethod(
        this,
        [this] {
            const QScopedValueRollback alone(Unattended::isOn, true);
            window.commands.ab_ToolClick(window.ab.Tools(u"btRun"_s));
        },
        Qt::QueuedConnection);
}

bool ProjectCommands::Runfilecfg(int position)
{
    const QString path = RecentFiles::LoadRecentFiles().value(position - 1);
    if (!isThere(path))
        return false;
    ACT_TOOL_BtApri(path);
    return true;
}

bool ProjectCommands::NewProject()
{
    if (!offerToSave())
        return false;
    IrModelLibrary().PurgeTempIrModels();
    window.setProject(makeProject());
    return true;
}

bool ProjectCommands::SaveProject()
{
    const Project &project = *window.project();
    const QString path = project.ProjectFilePath();
    if (path.isEmpty() || project.ProjectUntitled())
        return SaveProjectAs();
    const auto isForeign =
        SavingWait(window, m_patience).await(path, [path, version = project.fileVersion()] {
            return ProjectFile::isForeign(path, version);
        });
    if (!isForeign)
        return false;
    if (!*isForeign)
        return save(path);
    const bool mayReplace = ask(
        GetLangString(SavedByOthers) + u'\n' + path, MsgExclamation | MsgDefaultNo | MsgUnexpected);
    forgetSelection(window);
    return mayReplace ? save(path) : SaveProjectAs();
}

bool ProjectCommands::SaveProjectAs()
{
    if (window.project()->settings()->isReadOnly()) {
        tell(GetLangString(OtherEdition), MsgError);
        return false;
    }
    FileDialog dialog;
    dialog.title = GetLangString(441);
    dialog.folder = DocsFolder();
    dialog.fileName = QFileInfo(window.project()->ProjectFilePath()).fileName();
    dialog.filter = fileFilter();
    dialog.extension = APPConfig.FILEPRJ_EXTENSION;
    dialog.flags = FileDialog::OverwritePrompt | FileDialog::PathMustExist;
    if (!dialog.ShowSave() || !save(dialog.fileName))
        return false;
    remember(dialog.fileName);
    return true;
}

bool ProjectCommands::save(const QString &path)
{
    const std::optional<QString> error = write(path);
    if (error && !error->isEmpty()) {
        tell(*error, MsgError);
        forgetSelection(window);
    }
    return error && error->isEmpty();
}

std::optional<QString> ProjectCommands::write(const QString &path)
{
    SavingWait wait(window, m_patience);
    const auto contents = ProjectFile::gather(*window.project());
    if (!contents->error.isEmpty())
        return contents->error;
    if (std::exchange(m_savedTo, path) != path)
        m_saving = {}; // The other place may not answer any more.
    // It ends with this function. If the user stops waiting, the file is to stay as it is.
    const auto wish = std::make_shared<bool>();
    const auto write = [contents, path, wish = std::weak_ptr(wish)] {
        return ProjectFile::write(*contents, path, [wish] { return !wish.expired(); });
    };
    const std::optional<Zip::Result> result = wait.await(path, write, m_saving);
    if (!result)
        return std::nullopt;
    const auto secure = [path] {
        SyncFolderOf(path);
        return true;
    };
    if (*result) // On a stick, which is pulled out next. Who doesn't wait for that has saved, too.
        wait.await(path, secure, m_saving);
    return ProjectFile::written(*window.project(), path, *contents, *result);
}

bool ProjectCommands::offerToSave()
{
    const Project &project = *window.project();
    if (!project.ProjectModified() || project.settings()->isReadOnly())
        return true;
    const int answer =
        MsgBoxX(GetLangString(SaveChanges), MsgYesNoCancel | MsgQuestion, GetLangString(Attention));
    const QScopedValueRollback patience(m_patience, frmWait::Short);
    return answer == AnswerYes ? SaveProject() : answer == AnswerNo;
}

void ProjectCommands::remember(const QString &path)
{
    RecentFiles::AddRecentFile(QFileInfo(path).absoluteFilePath());
    showRecentFiles();
}

void ProjectCommands::showRecentFiles()
{
    const QStringList files = RecentFiles::LoadRecentFiles();
    for (int i = 0; i < RecentFiles::Most; ++i) {
        const Tool entry = window.ab.Tools(u"mnufilecfg%1"_s.arg(i + 1));
        const QString path = CompactPath(files.value(i), 49).replace(u'&', "&&"_L1);
        entry.setCaption(u"&%1 %2"_s.arg(i + 1).arg(path));
        entry.setVisible(i < files.size());
    }
}
