#pragma once

#include <QDialog>

#include <optional>

class QLineEdit;

/// Asks for the password of a project.
class frmPWD : public QDialog
{
    Q_OBJECT

public:
    static constexpr int WrongPassword = 320; ///< Text.

    explicit frmPWD(QWidget *owner = nullptr);

    /// What the user typed; nothing when he cancelled. `again` tells of a wrong password first.
    static std::optional<QString> ask(bool again);

private:
    QLineEdit *txtPWD;
};
