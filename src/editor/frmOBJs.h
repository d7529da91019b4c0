#pragma once

#include "editor/ObjectTree.h"

#include <QDialog>
#include <QSet>

class ObjectGrid;
class PropertyGrid;
class QStackedWidget;
class QTreeWidget;
class QTreeWidgetItem;
class SheetWindows;

/// Shows which devices talk to which gateway, and how many there are. Their properties can be
/// changed here, and the address and password of a gateway in the whole project at once.
class frmOBJs : public QDialog
{
    Q_OBJECT

public:
    frmOBJs(Project &project, SheetWindows &sheets, QWidget *owner = nullptr);

    void done(int result) override;

private:
    QWidget *makeTree(SheetWindows &sheets);
    QWidget *makeCounts();

    /// Reads the project anew. Closed nodes stay closed, and the same one is selected.
    void LoadData();
    void readClosed();
    void fillTree();
    void fillCounts();
    QTreeWidgetItem *addNode(QTreeWidgetItem *parent, const QString &text, const QIcon &icon,
        const QString &key, QObject *object = nullptr);
    void showNode(const QTreeWidgetItem *node);
    void showGateway(const GatewayId &gateway);
    /// Asks before a gateway gets the place of another one: nothing tells their devices apart after
    /// that.
    bool mayTakePlace(const GatewayId &changed) const;
    void editGateway(const QString &key, const QVariant &value);

    Project &m_project;
    ObjectTree m_tree;
    GatewayId m_gateway;    ///< That of the rows.
    QSet<QString> m_closed; ///< Paths of nodes.

    QTreeWidget *TW1;
    QStackedWidget *m_rows;
    ObjectGrid *LwProp;
    PropertyGrid *m_gatewayRows;
    QTreeWidget *prpCounter;
};
