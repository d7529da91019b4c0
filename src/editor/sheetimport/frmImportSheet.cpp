#include "editor/sheetimport/frmImportSheet.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "objects/Limits.h"
#include "objects/airconditioning/IrModelLibrary.h"
#include "project/ProjectFile.h"
#include "sheets/SheetTree.h"

#include <QGroupBox>
#include <QPushButton>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {
constexpr int NothingToImport = 2289; // Texts for the user.
constexpr int MayImport = 2290;
}

frmImportSheet::frmImportSheet(Project &project, const Loader &load, QWidget *owner)
    : QDialog(owner), m_import(project), m_load(load), TWPrj(new SheetTree),
      TWPrjImport(new SheetTree)
{
    setObjectName(u"frmImportSheet"_s);
    setWindowTitle(GetLangString(2273));
    TWPrj->setObjectName(u"TWPrj"_s);
    TWPrj->takesSheets = true;
    TWPrjImport->setObjectName(u"TWPrjImport"_s);

    auto *trees = new QHBoxLayout;
    for (const auto &[tree, text] : {std::pair(TWPrj, 2287), {TWPrjImport, 2288}}) {
        auto *frame = new QGroupBox(GetLangString(text));
        (new QVBoxLayout(frame))->addWidget(tree);
        trees->addWidget(frame);
    }
    auto *buttons = new QHBoxLayout;
    const auto add = [&](const QString &name, int text, auto run) {
        auto *button = new QPushButton(GetLangString(text));
        button->setObjectName(name);
        connect(button, &QPushButton::clicked, this, run);
        buttons->addWidget(button);
    };
    add(u"cmdPrj"_s, 2274, &frmImportSheet::loadProject);
    buttons->addStretch();
    add(u"cmdConfirm"_s, 2275, &frmImportSheet::confirm);
    add(u"cmdClose"_s, 2276, &QDialog::reject);
    auto *layout = new QVBoxLayout(this);
    layout->addLayout(trees);
    layout->addLayout(buttons);
    resize(fontMetrics().averageCharWidth() * 90, fontMetrics().height() * 26);
    followTrees();
    fill();
}

void frmImportSheet::followTrees()
{
    TWPrj->commands = [this](int sheet) -> int {
        return sheet < 0 ? SheetTree::None
            : m_import.sheets()[sheet].own
            ? SheetTree::Move
            : SheetTree::Move | SheetTree::Delete | SheetTree::Rename;
    };
    connect(TWPrj, &SheetTree::dropped, this, &frmImportSheet::insert);
    connect(TWPrj, &SheetTree::deleteWanted, this, &frmImportSheet::remove);
    connect(TWPrj, &SheetTree::renamed, this, &frmImportSheet::rename);
    connect(TWPrj, &SheetTree::moved, this, [this](int sheet, int position) {
        m_import.move(sheet, position);
        fill();
        TWPrj->select(position);
    });
    connect(TWPrjImport, &SheetTree::activated, this, [this](int sheet) {
        if (sheet >= 0)
            insert(sheet, int(m_import.sheets().size()));
    });
}

void frmImportSheet::fill()
{
    QStringList names;
    QList<bool> areNew;
    for (const SheetImport::Entry &entry : m_import.sheets()) {
        names.append(entry.name);
        areNew.append(!entry.own);
    }
    TWPrj->setSheets(GetLangString(326), names, areNew);
}

void frmImportSheet::loadProject()
{
    std::unique_ptr<Project> loaded = m_load();
    if (!loaded)
        return;
    m_loaded = std::move(loaded);
    QStringList names;
    for (const Sheet *sheet : m_loaded->sheets())
        names.append(sheet->Caption());
    TWPrjImport->setSheets(m_loaded->settings()->nomeprj, names);
    TWPrjImport->select(0);
    TWPrjImport->setFocus();
}

void frmImportSheet::insert(int sheet, int position)
{
    if (!m_import.insert(m_loaded, m_loaded->sheets().value(sheet), position))
        return tell(GetLangString(SheetTree::TooManySheets).arg(Limits::sheets()));
    fill();
    TWPrj->select(position);
}

void frmImportSheet::remove(int sheet)
{
    if (!TWPrj->mayDelete(sheet))
        return;
    m_import.remove(sheet);
    fill();
}

void frmImportSheet::rename(int sheet, const QString &name)
{
    const QString given = SheetTree::sheetName(name);
    if (given.isEmpty() || !m_import.rename(sheet, given))
        TWPrj->refuseName();
    fill(); // The old name comes back where the new one was refused.
}

void frmImportSheet::confirm()
{
    if (!m_import.hasNewSheets())
        return tell(GetLangString(NothingToImport));
    if (!ask(GetLangString(MayImport)))
        return;
    const SheetImport::Result result = m_import.apply();
    if (!result.failure.isEmpty())
        return tell(result.failure, MsgError);
    if (const QList<IrModel> models = ModelsOf(result.objects); !models.isEmpty())
        IrModelLibrary().MergeIrSplitModels(models);
    if (!result.isWhole)
        tell(ProjectFile::incompleteText());
    accept();
}
