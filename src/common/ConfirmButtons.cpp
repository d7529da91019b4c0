#include "common/ConfirmButtons.h"

#include "common/Language.h"

#include <QDialog>
#include <QPushButton>

using namespace Qt::StringLiterals;

ConfirmButtons::ConfirmButtons(QDialog &dialog, int confirm, int cancel)
    : cmdOk(addButton(GetLangString(confirm), AcceptRole)),
      cmdCancel(addButton(GetLangString(cancel), RejectRole))
{
    // The box makes cmdOk the default button when it is shown. Any earlier, that wouldn't last.
    cmdOk->setObjectName(u"cmdOk"_s);
    cmdCancel->setObjectName(u"cmdCancel"_s);
    // Who cancels needs no word about a value that he was typing: a click doesn't end that first.
    cmdCancel->setFocusPolicy(Qt::TabFocus);
    connect(this, &QDialogButtonBox::accepted, &dialog, &QDialog::accept);
    connect(this, &QDialogButtonBox::rejected, &dialog, &QDialog::reject);
}
