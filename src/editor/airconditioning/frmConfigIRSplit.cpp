#include "editor/airconditioning/frmConfigIRSplit.h"

#include "common/ConfirmButtons.h"
#include "common/Dialogs.h"
#include "common/FileDialogs.h"
#include "common/Folders.h"
#include "common/Formats.h"
#include "common/Language.h"
#include "common/WindowPos.h"
#include "common/frmNewName.h"
#include "editor/airconditioning/ModeGrid.h"
#include "objects/airconditioning/ModelFile.h"

#include <QComboBox>
#include <QLabel>
#include <QPushButton>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {

constexpr int MayRemove = 2364; // Texts for the user.
constexpr int NoModel = 2357;
constexpr int Imported = 2356;
constexpr int CannotImport = 2355;
constexpr int Exported = 2367;
constexpr int CannotExport = 2371;
constexpr int ChooseModel = 2372;

QString nameOf(const IrModel &model)
{
    const bool isOwn = model.ID_BRAND.compare(IrModelLibrary::UserBrand, Qt::CaseInsensitive) == 0;
    return (isOwn ? GetLangString(2360) : model.DescriBrand) + " - "_L1 + model.DESCRI;
}

QString withError(int text, const QString &error)
{
    return GetLangString(text).replace("%1"_L1, error);
}

} // namespace

frmConfigIRSplit::frmConfigIRSplit(const QString &GUID_Config, QWidget *owner)
    : QDialog(owner), cmbMarca(new QComboBox), lblModel(new QLabel), GridIRSplit(new ModeGrid)
{
    setObjectName(u"frmConfigIRSplit"_s);
    setWindowTitle(GetLangString(2326));
    cmbMarca->setObjectName(u"cmbMarca"_s);
    cmbMarca->setMinimumContentsLength(20);
    lblModel->setObjectName(u"lblModel"_s);
    lblModel->setTextFormat(Qt::PlainText);
    lblModel->setStyleSheet(u"font-weight: bold"_s);
    GridIRSplit->setObjectName(u"GridIRSplit"_s);

    auto *const layout = new QVBoxLayout(this);
    layout->addLayout(makeTools());
    layout->addWidget(lblModel);
    layout->addWidget(GridIRSplit);
    layout->addWidget(new ConfirmButtons(*this, 2348, 2349));
    const QSize wanted(fontMetrics().averageCharWidth() * 165, fontMetrics().height() * 22);
    resize(WithinScreen(*this, sizeHint().expandedTo(wanted)));

    connect(cmbMarca, &QComboBox::currentIndexChanged, this, &frmConfigIRSplit::show);
    connect(GridIRSplit, &ModeGrid::edited, this, [this](int mode, const cIrSplitConfig &config) {
        m_model.modes.insert(mode, config);
        IrModel changed = m_model;
        changed.modes = {{mode, config}};
        m_library.import(changed);
    });
    fillList(GUID_Config);
}

QLayout *frmConfigIRSplit::makeTools()
{
    auto *const tools = new QHBoxLayout;
    auto *const caption = new QLabel(GetLangString(2346));
    caption->setBuddy(cmbMarca);
    tools->addWidget(caption);
    tools->addWidget(cmbMarca, 1);
    const auto addButton = [&](const char *name, int text, void (frmConfigIRSplit::*action)()) {
        auto *const button = new QPushButton(GetLangString(text));
        button->setObjectName(QString::fromLatin1(name));
        button->setAutoDefault(false);
        connect(button, &QPushButton::clicked, this, action);
        tools->addWidget(button);
        return button;
    };
    addButton("btNew", 2351, &frmConfigIRSplit::addNew);
    addButton("btSaveAs", 2361, &frmConfigIRSplit::saveAs);
    m_forOwnModels = {addButton("btDel", 2352, &frmConfigIRSplit::remove),
        addButton("btRename", 2362, &frmConfigIRSplit::rename)};
    addButton("btImport", 2347, &frmConfigIRSplit::import);
    btExport = addButton("btExport", 2350, &frmConfigIRSplit::exportModel);
    return tools;
}

void frmConfigIRSplit::fillList(const QString &wanted)
{
    const QSignalBlocker blocker(cmbMarca);
    m_models = m_library.models();
    cmbMarca->clear();
    int position = m_models.isEmpty() ? -1 : 0;
    for (const IrModel &model : std::as_const(m_models)) {
        if (model.ID_MODEL.compare(wanted, Qt::CaseInsensitive) == 0)
            position = cmbMarca->count();
        cmbMarca->addItem(nameOf(model));
    }
    cmbMarca->setCurrentIndex(position);
    show(position);
}

void frmConfigIRSplit::show(int position)
{
    const IrModel listed = m_models.value(position);
    m_model = m_library.model(listed.ID_MODEL).value_or(listed);
    const bool isReadOnly = position < 0 || m_model.PROTECT;
    lblModel->setText((position < 0 ? QString() : nameOf(m_model))
        + (isReadOnly ? u' ' + GetLangString(2345) : QString()));
    GridIRSplit->setModes(m_model.modes, isReadOnly);
    for (QPushButton *button : std::as_const(m_forOwnModels))
        button->setEnabled(!isReadOnly);
    btExport->setEnabled(!isReadOnly && !m_model.modes.isEmpty());
}

std::optional<QString> frmConfigIRSplit::askName(int caption, const QString &present)
{
    return frmNewName::ask({.caption = GetLangString(caption),
        .prompt = GetLangString(2359),
        .maxLength = 20,
        .kind = frmNewName::AnyName,
        .present = present});
}

void frmConfigIRSplit::add(int caption, const QMap<int, cIrSplitConfig> &modes)
{
    const std::optional<QString> name = askName(caption);
    if (!name)
        return;
    const IrModel added{NewGUID(), *name, IrModelLibrary::UserBrand, u"CUSTOM"_s, false, modes};
    m_library.save(added);
    fillList(added.ID_MODEL);
}

void frmConfigIRSplit::addNew()
{
    using enum cIrSplitConfig::Mode;
    add(2358, {{Heating, {}}, {Cooling, {}}, {Fan, {}}, {Dry, {}}, {Automatic, {}}});
}

void frmConfigIRSplit::saveAs()
{
    if (!m_model.ID_MODEL.isEmpty())
        add(2365, m_model.modes);
}

void frmConfigIRSplit::rename()
{
    const std::optional<QString> name = askName(2363, m_model.DESCRI);
    if (!name)
        return;
    m_library.rename(m_model.ID_MODEL, *name);
    fillList(m_model.ID_MODEL);
}

void frmConfigIRSplit::remove()
{
    if (!ask(GetLangString(MayRemove), MsgQuestion | MsgDefaultNo))
        return;
    m_library.remove(m_model.ID_MODEL);
    fillList({});
}

void frmConfigIRSplit::import()
{
    FileDialog dialog;
    dialog.title = GetLangString(2353);
    dialog.folder = DocsFolder();
    dialog.filter = u"%1 (*.sdb)|*.sdb|%2 (*.expmodz)|*.expmodz"_s.arg(
        GetLangString(2418), GetLangString(2354));
    dialog.flags = FileDialog::FileMustExist | FileDialog::PathMustExist;
    if (!dialog.ShowOpen())
        return;
    QByteArray document;
    const Zip::Result unpacked = ModelFile::read(dialog.fileName, document);
    if (!unpacked)
        return tell(withError(CannotImport, QString::number(int(unpacked.error))), MsgError);
    if (unpacked.files.isEmpty())
        return;
    const ModelFile::Import imported = ModelFile::import(document, m_library);
    if (!imported.lastModel.isEmpty())
        fillList(imported.lastModel);
    if (!imported.error.isEmpty())
        tell(withError(CannotImport, imported.error), MsgError);
    else if (imported.lastModel.isEmpty())
        tell(GetLangString(NoModel), MsgError);
    else
        tell(GetLangString(Imported), MsgInformation);
}

void frmConfigIRSplit::exportModel()
{
    FileDialog dialog;
    dialog.title = GetLangString(2369);
    dialog.folder = DocsFolder();
    dialog.filter = GetLangString(2370) + " (*.sdb)|*.sdb"_L1;
    dialog.flags = FileDialog::OverwritePrompt | FileDialog::PathMustExist;
    if (!dialog.ShowSave())
        return;
    if (const Zip::Result written = ModelFile::write(m_model, dialog.fileName))
        tell(GetLangString(Exported), MsgInformation);
    else
        tell(withError(CannotExport, QString::number(int(written.error))), MsgError);
}

void frmConfigIRSplit::accept()
{
    if (m_model.modes.isEmpty())
        tell(GetLangString(ChooseModel), MsgInformation);
    else
        QDialog::accept();
}
