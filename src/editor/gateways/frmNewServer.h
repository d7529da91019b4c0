#pragma once

#include "connection/GatewayId.h"

#include <QDialog>

#include <functional>

class QComboBox;
class QLabel;
class QLineEdit;
class QPushButton;

/// Asks for one gateway: where it is and its password.
class frmNewServer : public QDialog
{
    Q_OBJECT

public:
    /// Gives the text that tells why a gateway can't be taken, or 0.
    using Refusal = std::function<int(const GatewayId &gateway)>;

    frmNewServer(const GatewayId &shown, Refusal refusal, QWidget *owner);

    GatewayId gateway() const;

protected:
    void accept() override;

private:
    void showMode(int AddressMode);
    void enableOk();

    const Refusal m_refusal;
    QComboBox *cmbTipoIp;
    QLabel *lblIP;
    QLineEdit *txtIP;
    QLineEdit *txtPWD;
    QPushButton *cmdOk;
};
