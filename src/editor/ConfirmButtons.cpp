#include "editor/ConfirmButtons.h"

#include "common/Language.h"

#include <QDialog>
#include <QPushButton>

using namespace Qt::StringLiterals;

ConfirmButtons::ConfirmButtons(QDialog &dialog, int confirm, int cancel)
{
    QPushButton *const ok = addButton(GetLangString(confirm), AcceptRole);
    ok->setObjectName(u"cmdOk"_s);
    ok->setDefault(true);
    addButton(GetLangString(cancel), RejectRole)->setObjectName(u"cmaCancel"_s);
    connect(this, &QDialogButtonBox::accepted, &dialog, &QDialog::accept);
    connect(this, &QDialogButtonBox::rejected, &dialog, &QDialog::reject);
}
