#pragma once

#include "connection/Connector.h"
#include "toolkit/Clock.h"

#include <QDialog>

class QBoxLayout;
class QLabel;
class QTreeWidget;
class QTreeWidgetItem;
class RequestCycle;
class WebServer;

/// Shows how far each gateway has been asked, and switches gateways off and on.
class frmStatus : public QDialog
{
    Q_OBJECT

public:
    frmStatus(RequestCycle &cycle, QWidget *mainWindow);
    ~frmStatus() override;

    /// Stores its place, see common/WindowPos.h.
    void setVisible(bool visible) override;

private:
    void makeTable();
    void setWidths();
    void addButtons(QBoxLayout &layout);
    void refresh();
    void showGateway(QTreeWidgetItem &row, const WebServer &gateway);
    void apply();
    /// In a circle: all, none, the last choice between.
    void tickAll();
    Qt::CheckState ticked() const;
    void showTicked();

    RequestCycle &m_cycle;
    const Connector m_connector;
    QTreeWidget *flex;
    QLabel *lblServerKO;
    QLabel *lblServerWait;
    QLabel *lblServerOK;
    QStringList m_mixed; ///< Keys of the gateways in that choice.
    Timer m_timer;
};
