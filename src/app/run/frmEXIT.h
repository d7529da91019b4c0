#pragma once

#include <QDialog>

/// Asks how a run is to end, or what follows one that can't begin.
class frmEXIT : public QDialog
{
    Q_OBJECT

public:
    enum Answer { Cancel, Design, Pause };

    /// Without a way to cancel, one of the other answers has to be given.
    static Answer ask(const QString &text, bool canCancel, QWidget *owner);

    void reject() override;

private:
    frmEXIT(const QString &text, bool canCancel, QWidget *owner);

    const bool m_canCancel;
};
