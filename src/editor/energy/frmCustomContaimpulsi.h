#pragma once

#include "project/Tariffs.h"

#include <QDialog>

class Contaimpulsi;
class EnergyTable;
class Project;
struct MeterInterface;

/// Edits the tariffs of a project, and with a meter its interfaces too. Nothing is written before
/// all of it has been checked.
class frmCustomContaimpulsi : public QDialog
{
    Q_OBJECT

public:
    /// The tariffs of the meter's family, and its interfaces.
    frmCustomContaimpulsi(Project &project, Contaimpulsi &meter, QWidget *owner = nullptr);
    /// The tariffs of a family. Without a family the values of all tariffs, and nothing else.
    frmCustomContaimpulsi(Project &project, int family, QWidget *owner = nullptr);

    void accept() override;

private:
    frmCustomContaimpulsi(Project &project, int family, Contaimpulsi *meter, QWidget *owner);

    QWidget *makeTariffs();
    QWidget *makeInterfaces();
    /// A table above the buttons that add and remove its rows.
    QWidget *makePage(EnergyTable &table, const QString &suffix,
        void (frmCustomContaimpulsi::*add)(), void (frmCustomContaimpulsi::*remove)());

    void addTariff();
    void removeTariff();
    void addInterface();
    void removeInterface();
    void offerTariffs();

    Tariffs tariffs() const;
    QList<MeterInterface> interfaces() const;
    /// What is wrong with the interfaces, and where.
    struct Refusal
    {
        int text = 0; ///< 0: nothing.
        int row = 0;
        int column = 0;
    };
    Refusal refusal() const;

    Project &m_project;
    const int lcFamily;
    Contaimpulsi *const lcMeter;
    EnergyTable *grdTariffe;
    EnergyTable *grdInterface = nullptr;
};
