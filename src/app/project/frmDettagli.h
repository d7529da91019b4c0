#pragma once

#include <QDialog>

class QTableWidget;

/// Lists what a check of the project found: the sheet, the object and what is the matter with it.
class frmDettagli : public QDialog
{
    Q_OBJECT

public:
    explicit frmDettagli(QWidget *owner = nullptr);

    /// Empties the list.
    void InitGrid();
    /// The texts of a row: sheet, object type, index, reference, description, error.
    void addRow(bool isError, const QStringList &texts);

private:
    QTableWidget *flex;
};
