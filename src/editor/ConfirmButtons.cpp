#include "editor/ConfirmButtons.h"

#include "common/Language.h"

#include <QDialog>
#include <QPushButton>

using namespace Qt::StringLiterals;

ConfirmButtons::ConfirmButtons(QDialog &dialog)
{
    QPushButton *const confirm = addButton(GetLangString(1433), AcceptRole);
    confirm->setObjectName(u"cmdOk"_s);
    confirm->setDefault(true);
    addButton(GetLangString(1451), RejectRole)->setObjectName(u"cmaCancel"_s);
    connect(this, &QDialogButtonBox::accepted, &dialog, &QDialog::accept);
    connect(this, &QDialogButtonBox::rejected, &dialog, &QDialog::reject);
}
