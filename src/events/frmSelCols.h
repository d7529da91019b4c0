#pragma once

#include <QDialog>

class QListWidget;
class QPushButton;
struct EventList;

/// Chooses the columns of a list and their order.
class frmSelCols : public QDialog
{
    Q_OBJECT

public:
    frmSelCols(const EventList &list, const QList<int> &shown, QWidget *owner);

    QList<int> columns() const;

private:
    void fill(const QList<int> &shown);
    void move(QListWidget &from, QListWidget &to);
    void shift(int by);
    void enableButtons();

    const EventList &m_list;
    QListWidget *lstAvailable;
    QListWidget *lstShown;
    QPushButton *cmdAdd;
    QPushButton *cmdRemove;
    QPushButton *cmdDown;
    QPushButton *cmdUp;
};
