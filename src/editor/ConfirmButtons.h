#pragma once

#include <QDialogButtonBox>

/// "Confirm" and "Cancel", or what the texts say, which end their dialog.
class ConfirmButtons : public QDialogButtonBox
{
    Q_OBJECT

public:
    explicit ConfirmButtons(QDialog &dialog, int confirm = 1433, int cancel = 1451);
};
