#include "editor/kavro/frmObjfromKavro.h"

#include "common/Dialogs.h"
#include "common/Language.h"
#include "project/NewObject.h"
#include "project/Project.h"
#include "sheets/SheetWindows.h"
#include "toolkit/ListRoom.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLabel>
#include <QPushButton>
#include <QTreeWidget>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {
constexpr int NothingTicked = 156; // Texts for the user.
constexpr int MayImport = 157;
}

frmObjfromKavro::frmObjfromKavro(
    const QList<KavroDevice> &devices, const Project &project, SheetWindows &sheets, QWidget *owner)
    : QDialog(owner), m_devices(devices), m_project(project), m_sheets(sheets),
      lw1(new QTreeWidget), chkALL(new QCheckBox(GetLangString(948))), cmbFogli(new QComboBox)
{
    setObjectName(u"frmObjfromKavro"_s);
    setWindowTitle(GetLangString(947));
    lw1->setObjectName(u"lw1"_s);
    lw1->setRootIsDecorated(false);
    giveRoom(*lw1);
    lw1->setHeaderLabels(
        {GetLangString(u"Pastrel_0200"_s, 166), GetLangString(151), GetLangString(523)});
    for (const KavroDevice &device : devices) {
        auto *row = new QTreeWidgetItem(lw1, {device.code, device.label, device.configuration});
        row->setCheckState(0, Qt::Unchecked);
    }
    for (int column = 0; column < lw1->columnCount(); ++column)
        lw1->resizeColumnToContents(column);
    lw1->setCurrentItem(lw1->topLevelItem(0));
    chkALL->setObjectName(u"chkALL"_s);
    connect(chkALL, &QCheckBox::toggled, this, &frmObjfromKavro::tickAll);
    cmbFogli->setObjectName(u"cmbFogli"_s);
    for (const Sheet *sheet : project.sheets())
        cmbFogli->addItem(sheet->Caption());

    auto *cmdAnnulla = new QPushButton(GetLangString(950));
    cmdAnnulla->setObjectName(u"cmdAnnulla"_s);
    connect(cmdAnnulla, &QPushButton::clicked, this, &QDialog::reject);
    auto *cmdOk = new QPushButton(GetLangString(951));
    cmdOk->setObjectName(u"cmdOk"_s);
    connect(cmdOk, &QPushButton::clicked, this, &frmObjfromKavro::import);

    auto *bar = new QHBoxLayout;
    bar->addWidget(chkALL);
    bar->addStretch();
    bar->addWidget(new QLabel(GetLangString(949)));
    bar->addWidget(cmbFogli);
    bar->addWidget(cmdOk);
    bar->addWidget(cmdAnnulla);
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(lw1);
    layout->addLayout(bar);
    cmdOk->setDefault(true); // Before it is in the dialog, that lasts until another has the focus.
    resize(fontMetrics().averageCharWidth() * 110, fontMetrics().height() * 26);
}

void frmObjfromKavro::tickAll(bool on)
{
    for (int i = 0; i < lw1->topLevelItemCount(); ++i)
        lw1->topLevelItem(i)->setCheckState(0, on ? Qt::Checked : Qt::Unchecked);
}

bool frmObjfromKavro::isAnyTicked() const
{
    for (int i = 0; i < lw1->topLevelItemCount(); ++i) {
        if (lw1->topLevelItem(i)->checkState(0) == Qt::Checked)
            return true;
    }
    return false;
}

/// What there is no room for stays ticked, for another sheet.
void frmObjfromKavro::import()
{
    if (!isAnyTicked())
        return tell(GetLangString(NothingTicked), MsgInformation);
    if (!ask(GetLangString(MayImport)))
        return;
    Sheet &sheet = *m_project.sheets()[cmbFogli->currentIndex()];
    m_sheets.showSheet(&sheet);
    m_sheets.scrollBack(); // The new objects lie at its corner.
    const ProjectSettings &settings = *m_project.settings();
    const SheetGeometry geometry({settings.prj_w, settings.prj_h});
    KavroObjects &objects = m_objects.try_emplace(&sheet, sheet, geometry).first->second;
    objects.goOn();
    for (int i = 0; i < lw1->topLevelItemCount(); ++i) {
        QTreeWidgetItem *const row = lw1->topLevelItem(i);
        if (row->checkState(0) == Qt::Checked && objects.add(m_devices[i]))
            row->setCheckState(0, Qt::Unchecked);
    }
    if (objects.full())
        tell(FullSheetText(sheet, *objects.full()));
    if (!isAnyTicked())
        accept();
}
