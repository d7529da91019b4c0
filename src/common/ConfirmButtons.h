#pragma once

#include <QDialogButtonBox>

/// The two buttons that end a dialog, with the texts of these numbers.
class ConfirmButtons : public QDialogButtonBox
{
    Q_OBJECT

public:
    ConfirmButtons(QDialog &dialog, int confirm, int cancel);

    QPushButton *const cmdOk;
    QPushButton *const cmdCancel;
};
