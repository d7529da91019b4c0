#pragma once

#include <QWidget>

class Project;
class Sheet;
class SheetTree;
class SheetWindows;

/// The sheets of the open project. A click shows one; in design mode they are added, deleted,
/// renamed and moved here.
class frmPrj : public QWidget
{
    Q_OBJECT

public:
    explicit frmPrj(SheetWindows &sheets, QWidget *parent = nullptr);

    void setProject(Project *project);

private:
    void AddSheet();
    void DeleteSheet(int position);
    void ApplySheetRename(int position, const QString &name);

    void fill();
    void select(const Sheet *sheet);

    SheetWindows &m_sheets;
    Project *m_project = nullptr;
    SheetTree *TWPrj;
};
