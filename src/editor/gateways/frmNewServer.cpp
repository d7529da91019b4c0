#include "editor/gateways/frmNewServer.h"

#include "common/Addresses.h"
#include "common/ConfirmButtons.h"
#include "common/Dialogs.h"
#include "common/Language.h"
#include "editor/GatewayChange.h"
#include "toolkit/CharacterFilter.h"

#include <QComboBox>
#include <QFormLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

using namespace Qt::StringLiterals;

namespace {
constexpr int InvalidCode = 2593;
} // namespace

frmNewServer::frmNewServer(const GatewayId &shown, Refusal refusal, QWidget *owner)
    : QDialog(owner), m_refusal(std::move(refusal)), cmbTipoIp(new QComboBox), lblIP(new QLabel),
      txtIP(new QLineEdit), txtPWD(new QLineEdit)
{
    setObjectName(u"frmNewServer"_s);
    setWindowTitle(GetLangString(2553));
    cmbTipoIp->setObjectName(u"cmbTipoIp"_s);
    cmbTipoIp->addItems({GetLangString(2555), GetLangString(2556)});
    txtIP->setObjectName(u"txtIP"_s);
    txtPWD->setObjectName(u"txtPWD"_s);

    auto *const buttons = new ConfirmButtons(*this, 2348, 2349);
    cmdOk = buttons->cmdOk;

    auto *const layout = new QFormLayout(this);
    layout->addRow(GetLangString(2553), cmbTipoIp);
    layout->addRow(lblIP, txtIP);
    layout->addRow(GetLangString(2554), txtPWD);
    layout->addRow(buttons);

    connect(cmbTipoIp, &QComboBox::currentIndexChanged, this, &frmNewServer::showMode);
    connect(txtIP, &QLineEdit::textChanged, this, &frmNewServer::enableOk);
    cmbTipoIp->setCurrentIndex(shown.AddressMode != 0);
    showMode(cmbTipoIp->currentIndex());
    if (shown.AddressMode == 0)
        txtIP->setText(shown.IP);
    else if (shown.SystemAddress > 0)
        txtIP->setText(QString::number(shown.SystemAddress));
    // A password of older days may hold other characters; these stay allowed.
    const QString characters = u"[0-9A-Z%1]*"_s.arg(QRegularExpression::escape(shown.PwdVelk));
    txtPWD->setValidator(new CharacterFilter(txtPWD, characters));
    txtPWD->setText(shown.PwdVelk);
}

void frmNewServer::showMode(int AddressMode)
{
    lblIP->setText(GetLangString(AddressMode == 0 ? 2557 : 2558));
    txtIP->clear();
    delete txtIP->validator();
    if (AddressMode != 0)
        txtIP->setValidator(new CharacterFilter(txtIP, u"[0-9]*"_s));
    enableOk();
}

void frmNewServer::enableOk()
{
    // A code may be wrong, which is told.
    cmdOk->setEnabled(cmbTipoIp->currentIndex() != 0 || isValidPlace(gateway()));
}

GatewayId frmNewServer::gateway() const
{
    GatewayId gateway;
    gateway.AddressMode = cmbTipoIp->currentIndex();
    if (gateway.AddressMode == 0)
        gateway.IP = typedAddress(txtIP->text());
    else
        gateway.SystemAddress = txtIP->text().toInt();
    gateway.PwdVelk = txtPWD->text();
    return gateway;
}

void frmNewServer::accept()
{
    const GatewayId typed = gateway();
    const int reason = isValidPlace(typed) ? m_refusal(typed) : InvalidCode;
    if (reason == 0)
        return QDialog::accept();
    tell(GetLangString(reason));
    txtIP->setFocus();
    txtIP->selectAll();
}
