#pragma once

#include "objects/buttons/GatewayScript.h"

#include <QDialog>

class Project;
class QTreeWidgetItem;
class SendVelk;
class TakeOverTree;

/// Chooses the gateways that a command button sends to: on the left those it has, on the right all
/// of the project.
class frmMultiIP : public QDialog
{
    Q_OBJECT

public:
    frmMultiIP(const ServerDataList &targets, const Project &project, QWidget *owner);

    /// Lets the user choose them for buttons, beginning with those of the first one. Unless he
    /// changes these, only buttons without any get them. False when he cancels.
    static bool edit(const QList<SendVelk *> &buttons, const Project &project);

    ServerDataList targets() const;

private:
    void fill(const ServerDataList &targets, const Project &project);
    QStringList identities() const;
    /// The text that tells why a gateway can't be added or take the place of another, or 0.
    int refusal(const GatewayId &gateway, const QTreeWidgetItem *changed) const;
    void takeOver(QTreeWidgetItem *item);
    void ask(QTreeWidgetItem *changed);
    void removeChosen();
    void showMenu(const QPoint &place);

    TakeOverTree *TWPrj;
    TakeOverTree *TWPrjImport;
};
