#include "settings/frmOpzioni.h"

#include "common/ConfirmButtons.h"
#include "common/Dialogs.h"
#include "common/FileDialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "common/ProgramSettings.h"

#include <QApplication>
#include <QCheckBox>
#include <QComboBox>
#include <QFileInfo>
#include <QFormLayout>
#include <QLabel>
#include <QPushButton>

using namespace Qt::StringLiterals;

namespace {
constexpr int MayChangeSkin = 1542; // Texts for the user.
constexpr int SkinNotLoaded = 1540;
constexpr int DefaultSkinLoaded = 1541;
}

frmOpzioni::frmOpzioni(const SheetSizeSelector::Surroundings &around, QWidget *owner)
    : SettingsDialog(u"frmOpzioni"_s, 959, owner), m_packages(DataFolder()),
      m_skins(m_packages.installed()), m_skin(ProgramSettings::skindefault),
      m_folder(ProgramSettings::FolderMovie)
{
    addSizes(around);
    addSkins();
    addFolders();
    content()->addWidget(new ConfirmButtons(*this, 966, 965));
}

void frmOpzioni::addSizes(const SheetSizeSelector::Surroundings &around)
{
    QVBoxLayout *const frame = addFrame(addPage(1879), 1878);
    chkVediGrid = new QCheckBox(GetLangString(960));
    chkVediGrid->setObjectName(u"chkVediGrid"_s);
    chkVediGrid->setChecked(ProgramSettings::VediGriglia);
    cmbGrid = new QComboBox;
    cmbGrid->setObjectName(u"cmbGrid"_s);
    for (int step = 5; step <= 40; step += 5)
        cmbGrid->addItem(GetLangString(193).arg(step), step);
    cmbGrid->setCurrentIndex(cmbGrid->findData(ProgramSettings::GridWidth));
    m_size = new SheetSizeSelector(around, {962, 963, 964, 1222});
    m_size->choose(ProgramSettings::TipoAreaPredef,
        {ProgramSettings::W_AreaPredef, ProgramSettings::H_AreaPredef});

    auto *const grid = new QFormLayout;
    grid->addRow(chkVediGrid);
    grid->addRow(GetLangString(961), cmbGrid);
    frame->addLayout(grid);
    frame->addWidget(m_size);
}

void frmOpzioni::addSkins()
{
    QVBoxLayout *const page = addPage(1536);
    auto *const lblNomeSkin = new QLabel;
    lblNomeSkin->setObjectName(u"lblNomeSkin"_s);
    lblNomeSkin->setTextFormat(Qt::PlainText);
    cmbSkin = new QComboBox;
    cmbSkin->setObjectName(u"cmbSkin"_s);
    imgPreview = new QLabel;
    imgPreview->setObjectName(u"imgPreview"_s);
    imgPreview->setFixedSize(440, 280);
    imgPreview->setAlignment(Qt::AlignHCenter | Qt::AlignTop);
    connect(cmbSkin, &QComboBox::currentIndexChanged, this, &frmOpzioni::showPreview);
    for (const SkinPackages::Package &skin : m_skins) {
        cmbSkin->addItem(skin.title, skin.name);
        if (skin.name.compare(m_skin, Qt::CaseInsensitive) == 0) {
            cmbSkin->setCurrentIndex(cmbSkin->count() - 1);
            lblNomeSkin->setText(skin.title);
        }
    }

    auto *const active = new QFormLayout;
    active->addRow(GetLangString(1538), lblNomeSkin);
    page->addLayout(active);
    QVBoxLayout *const frame = addFrame(page, 1537);
    frame->addWidget(cmbSkin);
    frame->addWidget(imgPreview, 0, Qt::AlignHCenter);
}

void frmOpzioni::showPreview()
{
    const QPixmap &preview = m_skins[cmbSkin->currentIndex()].preview;
    imgPreview->setPixmap(preview.isNull()
            ? preview
            : preview.scaled(imgPreview->size(), Qt::KeepAspectRatio, Qt::SmoothTransformation));
}

void frmOpzioni::addFolders()
{
    QVBoxLayout *const frame = addFrame(addPage(970), 970);
    lblFolderMovie = new QLabel;
    lblFolderMovie->setObjectName(u"lblFolderMovie"_s);
    showPath(*lblFolderMovie, m_folder);
    auto *const change = new QPushButton(GetLangString(968));
    change->setObjectName(u"cmdChangeFolder"_s);
    connect(change, &QPushButton::clicked, this, &frmOpzioni::changeFolder);
    auto *const row = new QHBoxLayout;
    row->addWidget(new QLabel(GetLangString(967)));
    row->addWidget(lblFolderMovie, 1);
    row->addWidget(change);
    frame->addLayout(row);
}

void frmOpzioni::changeFolder()
{
    const QString chosen = BrowseForFolder(this, GetLangString(191), m_folder);
    if (!QFileInfo(chosen).isDir())
        return;
    m_folder = chosen;
    showPath(*lblFolderMovie, m_folder);
}

QMap<QString, QVariant> frmOpzioni::values() const
{
    return {
        {u"VediGriglia"_s, chkVediGrid->isChecked()},
        {u"GridWidth"_s, cmbGrid->currentData()},
        {u"FolderMovie"_s, m_folder},
        {u"TipoAreaPredef"_s, m_size->entry()},
        {u"W_AreaPredef"_s, m_size->size().width()},
        {u"H_AreaPredef"_s, m_size->size().height()},
        {u"skindefault"_s, m_skin},
    };
}

void frmOpzioni::accept()
{
    if (!m_size->isLargeEnough())
        return refuse(SheetSizeSelector::InvalidSize, m_size);
    if (cmbSkin->currentData().toString().compare(m_skin, Qt::CaseInsensitive) == 0
        || activateSkin())
        QDialog::accept();
}

bool frmOpzioni::activateSkin()
{
    if (!ask(GetLangString(MayChangeSkin)))
        return false;
    QString name = cmbSkin->currentData().toString();
    const bool wantsDefault = name == m_packages.DefaultSkinName();
    bool usedDefault = false;
    QApplication::setOverrideCursor(Qt::WaitCursor);
    const bool isActive = m_packages.ActivateSkin(name, usedDefault);
    QApplication::restoreOverrideCursor();
    if (!isActive) {
        tell(GetLangString(SkinNotLoaded), MsgInformation);
        return false;
    }
    if (usedDefault && !wantsDefault)
        tell(GetLangString(DefaultSkinLoaded), MsgInformation);
    m_skin = name;
    return true;
}
