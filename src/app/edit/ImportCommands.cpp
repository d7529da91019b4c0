#include "app/edit/ImportCommands.h"

#include "app/MDIForm1.h"
#include "app/project/ProjectCommands.h"
#include "app/project/frmPWD.h"
#include "common/Dialogs.h"
#include "common/FileDialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "editor/kavro/frmObjfromKavro.h"
#include "editor/sheetimport/frmImportSheet.h"
#include "project/ProjectFile.h"

using namespace Qt::StringLiterals;

namespace {
constexpr int CannotImport = 160; // A text for the user.

/// The password is asked once, whatever the project does by itself: else the import would be a way
/// round it.
std::unique_ptr<Project> loadForImport()
{
    const QString path = ProjectCommands::chooseFile();
    auto file = path.isEmpty() ? nullptr : ProjectCommands::unpack(path);
    if (!file)
        return {};
    bool isGivenUp = false;
    OpeningQuestions questions;
    questions.isPasswordAlwaysAsked = true;
    questions.password = [&isGivenUp](bool again) {
        const std::optional<QString> typed = again ? std::nullopt : frmPWD::ask(false);
        isGivenUp = !again && !typed;
        return typed;
    };
    ProjectFile::Opened opened = ProjectFile::read(std::move(file), questions);
    if (!opened.project && !isGivenUp)
        tell(opened.error);
    if (opened.isIncomplete)
        tell(ProjectFile::incompleteText());
    return std::move(opened.project);
}

/// A window manager may leave the keyboard nowhere when a dialog closes right after the question
/// that it asked.
void show(QDialog &&dialog, MDIForm1 &window)
{
    dialog.exec();
    window.activateWindow();
}

void importFromKavro(MDIForm1 &window)
{
    FileDialog dialog;
    dialog.title = GetLangString(439);
    dialog.folder = DocsFolder();
    dialog.filter = GetLangString(440) + " (*.tpl)|*.tpl"_L1;
    dialog.flags = FileDialog::FileMustExist | FileDialog::PathMustExist;
    if (!dialog.ShowOpen())
        return;
    const auto devices = ReadKavroFile(dialog.fileName);
    if (!devices)
        return tell(GetLangString(CannotImport), MsgInformation);
    show(frmObjfromKavro(*devices, *window.project(), window.sheetWindows(), &window), window);
}
} // namespace

QList<Commands::Row> importCommands(MDIForm1 &window)
{
    return {
        Commands::row(u"btImportSheet"_s, When::Edit,
            [&window] { show(frmImportSheet(*window.project(), loadForImport, &window), window); }),
        Commands::row(
            u"MnuImportKavro"_s, When::Edit, [&window] { importFromKavro(window); },
            Selection::Kept),
    };
}
