#pragma once

#include "settings/SettingsDialog.h"
#include "settings/SheetSizeSelector.h"
#include "skin/SkinPackages.h"

class QCheckBox;
class QComboBox;
class QLabel;

/// The options of the program, which hold for every project.
class frmOpzioni : public SettingsDialog
{
    Q_OBJECT

public:
    explicit frmOpzioni(const SheetSizeSelector::Surroundings &around, QWidget *owner = nullptr);

    /// What was chosen, for StoreProgramSettings().
    QMap<QString, QVariant> values() const;

    /// Makes another skin the active one when the user is sure of it.
    void accept() override;

private:
    void addSizes(const SheetSizeSelector::Surroundings &around);
    void addSkins();
    void addFolders();
    void showPreview();
    void changeFolder();
    bool activateSkin();

    SkinPackages m_packages;
    const QList<SkinPackages::Package> m_skins;
    QString m_skin; ///< The name of the active one.
    QString m_folder;
    QCheckBox *chkVediGrid;
    QComboBox *cmbGrid;
    SheetSizeSelector *m_size;
    QComboBox *cmbSkin;
    QLabel *imgPreview;
    QLabel *lblFolderMovie;
};
