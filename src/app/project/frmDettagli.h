#pragma once

#include "common/NameOrder.h"
#include "project/validation/ValidationIssue.h"

#include <QDialog>
#include <QList>

class QTableWidget;
class SheetObject;

/// Lists what a check of the project found: the sheet, the object and what is the matter with it.
/// A double click or Enter leads to the object.
class frmDettagli : public QDialog
{
    Q_OBJECT

public:
    explicit frmDettagli(QWidget *owner = nullptr);

    /// Warnings stand above errors, and the first error is marked. A click on a heading sorts by
    /// that column.
    void ShowDetailsGrid(const QList<ValidationIssue> &issues);

signals:
    void chosen(const SheetObject &device);

private:
    void InitGrid();
    void addRow(const ValidationIssue &issue);

    QTableWidget *flex;
    QList<ValidationIssue> m_issues;
    const NameOrder m_order; ///< Of the texts.
};
