#include "settings/frmConfigMon.h"

#include "common/AppConfig.h"
#include "common/ConfirmButtons.h"
#include "common/Dialogs.h"
#include "common/Language.h"
#include "common/WindowPos.h"
#include "project/BuildMonitorConfig.h"
#include "project/Project.h"
#include "settings/ParameterGrid.h"
#include "toolkit/CharacterFilter.h"
#include "toolkit/Members.h"
#include "toolkit/PasswordField.h"

#include <QCheckBox>
#include <QComboBox>
#include <QFileInfo>
#include <QFormLayout>
#include <QLineEdit>
#include <QPushButton>
#include <QRadioButton>

using namespace Qt::StringLiterals;

namespace {
constexpr int SizeChanged = 117; // Texts for the user.
constexpr int ObjectsMove = 118;
constexpr int NoPassword = 972;
constexpr int NoTooltipField = 2581;

QCheckBox *makeCheck(const QString &name, int text, bool isChecked)
{
    auto *const check = new QCheckBox(GetLangString(text));
    check->setObjectName(name);
    check->setChecked(isChecked);
    return check;
}

/// A longer text of the project isn't cut by being shown.
QLineEdit *prepared(QLineEdit *edit, const QString &name, const QString &text, int length)
{
    edit->setObjectName(name);
    edit->setMaxLength(std::max(length, int(text.size())));
    edit->setValidator(new CharacterFilter(edit));
    edit->setText(text);
    return edit;
}
} // namespace

frmConfigMon::frmConfigMon(
    Project &project, bool isNew, const SheetSizeSelector::Surroundings &around, QWidget *owner)
    : SettingsDialog(u"frmConfigMon"_s, 932, owner), m_project(project), m_isNew(isNew),
      prpGen(new ParameterGrid(*project.settings()))
{
    addProject();
    addSizes(around);
    addExecution();
    if (APPConfig.isForBuildings())
        addFunctions();
    addFrame(addPage(1962), 1962)->addWidget(prpGen);
    auto *const buttons = new ConfirmButtons(*this, 929, 928);
    buttons->cmdCancel->setEnabled(!isNew);
    content()->addWidget(buttons);
    txtNomePRJ->setFocus();
    txtNomePRJ->selectAll();
    resize(
        WithinScreen(*this, {fontMetrics().averageCharWidth() * 110, fontMetrics().height() * 30}));
}

void frmConfigMon::addProject()
{
    const ProjectSettings &settings = *m_project.settings();
    txtNomePRJ = prepared(new QLineEdit, u"txtNomePRJ"_s, settings.nomeprj, 20);
    cmbFogli = new QComboBox;
    cmbFogli->setObjectName(u"cmbFogli"_s);
    for (const Sheet *sheet : m_project.sheets())
        cmbFogli->addItem(sheet->Caption(), sheet->Caption());
    cmbFogli->setCurrentIndex(cmbFogli->findText(settings.fogliodefault, Qt::MatchFixedString));
    chkAbilPWD = makeCheck(u"chkAbilPWD"_s, 917, settings.isProtected());
    txtPWD = prepared(new PasswordField, u"txtPWD"_s, settings.pwd, 8);
    connect(chkAbilPWD, &QCheckBox::clicked, txtPWD, [this](bool isChecked) {
        if (isChecked)
            txtPWD->setFocus();
    });
    chkAutoRun = makeCheck(u"chkAutoRun"_s, 2240, settings.abilautorun != 0);

    auto *const form = new QFormLayout;
    form->addRow(GetLangString(915), txtNomePRJ);
    form->addRow(GetLangString(2212), cmbFogli);
    form->addRow(chkAbilPWD, txtPWD);
    form->addRow(chkAutoRun);
    addFrame(addPage(930), 1866)->addLayout(form);
}

void frmConfigMon::addSizes(const SheetSizeSelector::Surroundings &around)
{
    const ProjectSettings &settings = *m_project.settings();
    m_size = new SheetSizeSelector(around, {1229, 919, 920, 146});
    m_size->choose(settings.prj_w_h, {settings.prj_w, settings.prj_h});
    m_size->setFullScreen(settings.fullscreen);
    chkNoMoveResize = makeCheck(u"chkNoMoveResize"_s, 2239, true);
    chkFullScreen = makeCheck(u"chkFullScreen"_s, 1646, settings.fullscreen);
    connect(chkFullScreen, &QCheckBox::toggled, m_size, &SheetSizeSelector::setFullScreen);

    QVBoxLayout *const frame = addFrame(addPage(1869), 1867);
    frame->addWidget(m_size);
    frame->addWidget(chkNoMoveResize);
    frame->addWidget(chkFullScreen);
}

void frmConfigMon::addExecution()
{
    const ProjectSettings &settings = *m_project.settings();
    QVBoxLayout *const page = addPage(1876);
    chkBeep = makeCheck(u"chkBeep"_s, 921, settings.beep != 0);
    auto *const basic = new QRadioButton(GetLangString(1874));
    basic->setObjectName(u"OptProjectType0"_s);
    m_isAdvanced = new QRadioButton(GetLangString(1875));
    m_isAdvanced->setObjectName(u"OptProjectType1"_s);
    (settings.tipo_progetto != 0 ? m_isAdvanced : basic)->setChecked(true);
    auto *const alarms = new QFormLayout;
    alarms->addRow(chkBeep);
    alarms->addRow(GetLangString(1873), basic);
    alarms->addRow({}, m_isAdvanced);
    addFrame(page, 1872)->addLayout(alarms);
    chkAbilQBL = makeCheck(u"chkAbilQBL"_s, 1871, settings.abilitato);
    addFrame(page, 1870)->addWidget(chkAbilQBL);
}

void frmConfigMon::addFunctions()
{
    const int isWanted[] = {m_project.settings()->function_0, m_project.settings()->function_1};
    for (int function = 0; function < int(std::size(isWanted)); ++function) {
        const QString name = APPConfig.GetFunctionName(function);
        if (name.isEmpty())
            continue;
        auto *const choice = new QCheckBox(QString(name).replace(u'&', "&&"_L1));
        choice->setObjectName(u"function_%1"_s.arg(function));
        choice->setChecked(isWanted[function] != 0);
        m_functions.append(choice);
    }
    if (m_functions.isEmpty())
        return;
    QVBoxLayout *const frame = addFrame(addPage(1880), 1881);
    for (QCheckBox *choice : std::as_const(m_functions))
        frame->addWidget(choice);
}

void frmConfigMon::reject()
{
    if (!m_isNew)
        SettingsDialog::reject();
}

void frmConfigMon::accept()
{
    prpGen->finishEditing();
    if (prpGen->lacksDetails())
        return refuse(NoTooltipField, prpGen);
    if (chkAbilPWD->isChecked() && txtPWD->text().isEmpty())
        return refuse(NoPassword, txtPWD);
    if (!m_size->isLargeEnough())
        return refuse(SheetSizeSelector::InvalidSize, m_size);
    if (!resizeSheets())
        return;
    ProjectSettings &settings = *m_project.settings();
    for (const auto &[name, value] : values().asKeyValueRange()) {
        if (value.isValid() && GetProp(&settings, name) != value)
            LetProp(&settings, name, value);
    }
    m_project.setProjectModified();
    QDialog::accept();
}

/// Moves the objects where the size has changed; false when the installer doesn't want it.
bool frmConfigMon::resizeSheets()
{
    const ProjectSettings &settings = *m_project.settings();
    const QVariant entry = m_size->entry();
    if (m_size->size() == QSize(settings.prj_w, settings.prj_h)
        && (!entry.isValid() || entry == settings.prj_w_h))
        return true;
    const bool keepObjects = chkNoMoveResize->isChecked();
    const QString moving = keepObjects ? QString() : GetLangString(ObjectsMove) + u'\n';
    if (!m_isNew && !ask(GetLangString(SizeChanged) + u'\n' + moving + GetLangString(Continue)))
        return false;
    const bool isResized = BuildMonitorConfig(m_project, m_size->size(), keepObjects);
    if (!isResized)
        goTo(m_size);
    return isResized;
}

QMap<QString, QVariant> frmConfigMon::values() const
{
    QMap<QString, QVariant> values = prpGen->values();
    values.insert({
        {u"nomeprj"_s, txtNomePRJ->text()},
        {u"fogliodefault"_s, cmbFogli->currentData()},
        {u"abilpwd"_s, chkAbilPWD->isChecked()},
        {u"pwd"_s, txtPWD->text()},
        {u"abilautorun"_s, int(chkAutoRun->isChecked())},
        {u"prj_w_h"_s, m_size->entry()},
        {u"prj_w"_s, m_size->size().width()},
        {u"prj_h"_s, m_size->size().height()},
        {u"fullscreen"_s, chkFullScreen->isChecked()},
        {u"beep"_s, int(chkBeep->isChecked())},
        {u"tipo_progetto"_s, int(m_isAdvanced->isChecked())},
        {u"abilitato"_s, chkAbilQBL->isChecked()},
    });
    for (const QCheckBox *choice : m_functions)
        values.insert(choice->objectName(), int(choice->isChecked()));
    for (const auto &[name, path] : prpGen->pictures().asKeyValueRange()) {
        QString reason;
        if (const auto copy = m_project.CopyImageToProject(path, &reason)) {
            values.insert(name + "file"_L1, QFileInfo(*copy).fileName());
        } else {
            values.remove(name); // The one before stays in the banner.
            tell(CannotSaveText(path, reason), MsgError);
        }
    }
    return values;
}
