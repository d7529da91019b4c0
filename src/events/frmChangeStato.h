#pragma once

#include "events/EventDatabase.h"

#include <QDialog>

#include <array>

class QLabel;
class QPlainTextEdit;
class QPushButton;
class QSqlRecord;

/// Shows an alarm, takes it one step further and keeps a note with it.
class frmChangeStato : public QDialog
{
    Q_OBJECT

public:
    frmChangeStato(EventDatabase &database, qint64 treatment, QWidget *owner);

    void accept() override;

private:
    QLayout *makeHead(QWidget &help);
    QLayout *makeSteps(const QSqlRecord &alarm);
    QLayout *makeButtons();
    void showState(int state);
    void limitNote();

    EventDatabase &m_database;
    const qint64 m_treatment;
    int m_stored = ToBeHandled; ///< Its state in the database.
    int m_state = ToBeHandled;
    QLabel *lblStato;
    std::array<QLabel *, 3> btStato;
    QPlainTextEdit *txtNota;
    QPushButton *btnChangeStato;
    QPushButton *cmdOK;
};
