#pragma once

#include "settings/SettingsDialog.h"
#include "settings/SheetSizeSelector.h"

class ParameterGrid;
class Project;
class QCheckBox;
class QComboBox;
class QLineEdit;
class QRadioButton;

/// The settings of a project.
class frmConfigMon : public SettingsDialog
{
    Q_OBJECT

public:
    /// A new project needs its settings, so that the dialog can't be left without them.
    frmConfigMon(Project &project, bool isNew, const SheetSizeSelector::Surroundings &around,
        QWidget *owner = nullptr);

    void accept() override;
    void reject() override;

private:
    void addProject();
    void addSizes(const SheetSizeSelector::Surroundings &around);
    void addExecution();
    void addFunctions();
    bool resizeSheets();
    /// What was chosen, by the names of the settings; brings the new pictures into the project.
    QMap<QString, QVariant> values() const;

    Project &m_project;
    const bool m_isNew;
    QLineEdit *txtNomePRJ;
    QComboBox *cmbFogli;
    QCheckBox *chkAbilPWD;
    QLineEdit *txtPWD;
    QCheckBox *chkAutoRun;
    SheetSizeSelector *m_size;
    QCheckBox *chkNoMoveResize;
    QCheckBox *chkFullScreen;
    QCheckBox *chkBeep;
    QRadioButton *m_isAdvanced;
    QCheckBox *chkAbilQBL;
    QList<QCheckBox *> m_functions; ///< Outside programs to offer, named as their settings.
    ParameterGrid *prpGen;
};
