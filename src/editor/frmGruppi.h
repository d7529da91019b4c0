#pragma once

#include <QDialog>

#include <array>

class QSpinBox;

/// Chooses up to ten groups for a device.
class frmGruppi : public QDialog
{
    Q_OBJECT

public:
    /// Groups are given as "|2|5|".
    explicit frmGruppi(const QString &groups, QWidget *owner = nullptr);

    QString groups() const;

    /// Refuses a group that is there twice.
    void accept() override;

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    QStringList numbers() const;

    std::array<QSpinBox *, 10> txtGruppo;
};
