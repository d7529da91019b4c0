#pragma once

#include <QDialogButtonBox>

/// "Confirm" and "Cancel", which end their dialog.
class ConfirmButtons : public QDialogButtonBox
{
    Q_OBJECT

public:
    explicit ConfirmButtons(QDialog &dialog);
};
