#pragma once

#include "objects/airconditioning/IrModelLibrary.h"

#include <QDialog>

class ModeGrid;
class QComboBox;
class QLabel;
class QPushButton;

/// Chooses the model of an air conditioner, and keeps the library of models. What is changed in the
/// library stays, however the dialog ends.
class frmConfigIRSplit : public QDialog
{
    Q_OBJECT

public:
    /// Shows the model with this identity, or the first one.
    explicit frmConfigIRSplit(const QString &GUID_Config, QWidget *owner = nullptr);

    /// Identity of the model that is shown; empty when the library has none.
    QString GUID_Config() const { return m_model.ID_MODEL; }

    /// Refuses to go without a model.
    void accept() override;

private:
    QLayout *makeTools();
    void fillList(const QString &wanted);
    void show(int position);

    /// The name that the user gives; none when he gives up.
    static std::optional<QString> askName(int caption, const QString &present = {});
    void add(int caption, const QMap<int, cIrSplitConfig> &modes);
    void addNew();
    void saveAs();
    void rename();
    void remove();
    void import();
    void exportModel();

    IrModelLibrary m_library;
    QList<IrModel> m_models; ///< As listed, without their modes.
    IrModel m_model;         ///< The one that is shown.
    QComboBox *cmbMarca;
    QLabel *lblModel;
    ModeGrid *GridIRSplit;
    QList<QPushButton *> m_forOwnModels; ///< Not for one that is protected.
    QPushButton *btExport;
};
