#include "sheets/frmPrj.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "common/Program.h"
#include "objects/Limits.h"
#include "project/Project.h"
#include "sheets/SheetTree.h"
#include "sheets/SheetWindows.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {
constexpr int LastSheet = 194; // A text for the user.
}

frmPrj::frmPrj(SheetWindows &sheets, QWidget *parent)
    : QWidget(parent), m_sheets(sheets), TWPrj(new SheetTree)
{
    setObjectName(u"frmPrj"_s);
    TWPrj->setObjectName(u"TWPrj"_s);
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->addWidget(TWPrj);

    TWPrj->commands = [this](int sheet) -> int {
        const bool mayChange = Program::mode().isDesign() && !m_project->settings()->isReadOnly();
        const int forAll = SheetTree::Add | SheetTree::Rename;
        return !mayChange ? SheetTree::None
            : sheet < 0   ? forAll
                          : forAll | SheetTree::Move | SheetTree::Delete;
    };
    connect(TWPrj, &SheetTree::chosen, this,
        [this](int sheet) { m_sheets.showSheet(m_project->sheets().value(sheet)); });
    connect(TWPrj, &SheetTree::renamed, this, &frmPrj::ApplySheetRename);
    connect(TWPrj, &SheetTree::addWanted, this, &frmPrj::AddSheet);
    connect(TWPrj, &SheetTree::deleteWanted, this, &frmPrj::DeleteSheet);
    connect(TWPrj, &SheetTree::moved, this, [this](int sheet, int position) {
        m_project->moveSheet(m_project->sheets().value(sheet), position);
    });
    connect(&sheets, &SheetWindows::sheetShown, this, &frmPrj::select);
}

void frmPrj::setProject(Project *project)
{
    if (m_project) {
        m_project->disconnect(this);
        m_project->settings()->disconnect(this);
    }
    m_project = project;
    const auto followSheets = [this] {
        fill();
        select(m_sheets.current());
    };
    connect(project, &Project::sheetAdded, this, followSheets);
    connect(project, &Project::sheetRemoved, this, followSheets);
    connect(project, &Project::sheetsMoved, this, followSheets);
    connect(project, &Project::sheetRenamed, this, &frmPrj::fill);
    connect(project->settings(), &ProjectSettings::edited, this, &frmPrj::fill);
    followSheets();
}

void frmPrj::fill()
{
    QStringList names;
    for (const Sheet *sheet : m_project->sheets())
        names.append(sheet->Caption());
    TWPrj->setSheets(m_project->settings()->nomeprj, names);
}

void frmPrj::select(const Sheet *sheet)
{
    if (m_project)
        TWPrj->select(int(m_project->sheets().indexOf(sheet)));
}

void frmPrj::AddSheet()
{
    if (m_project->sheets().size() >= Limits::sheets())
        return tell(GetLangString(SheetTree::TooManySheets).arg(Limits::sheets()));
    int number = 1;
    while (m_project->sheetNamed(GetLangString(196) + QString::number(number)))
        ++number;
    m_sheets.showSheet(m_project->addSheet(GetLangString(196) + QString::number(number)));
    TWPrj->editItem(TWPrj->currentItem()); // Its name comes next.
}

void frmPrj::DeleteSheet(int position)
{
    Sheet *sheet = m_project->sheets().value(position);
    m_sheets.showSheet(sheet); // The question calls it the current one.
    if (m_project->sheets().size() == 1)
        tell(GetLangString(LastSheet), MsgInformation);
    else if (TWPrj->mayDelete(position))
        m_project->removeSheet(sheet);
}

void frmPrj::ApplySheetRename(int position, const QString &name)
{
    Sheet *sheet = m_project->sheets().value(position);
    const QString given = sheet ? SheetTree::sheetName(name) : name.left(20);
    if (given.isEmpty() || (sheet && !m_project->renameSheet(sheet, given)))
        TWPrj->refuseName();
    else if (!sheet)
        m_project->settings()->setProperty("nomeprj", given);
    fill(); // The old name comes back where the new one was refused.
}
