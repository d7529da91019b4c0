#pragma once

#include <QTreeWidget>

class Project;
class QMenu;
class Sheet;
class SheetWindows;

/// The tree of the project's sheets. A click shows a sheet; in design mode its menu adds, deletes,
/// renames and moves them.
class frmPrj : public QWidget
{
    Q_OBJECT

public:
    explicit frmPrj(SheetWindows &sheets, QWidget *parent = nullptr);

    void setProject(Project *project);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void addCommand(
        const char *name, int text, const QKeySequence &shortcut, void (frmPrj::*run)());
    void openMenu(const QPoint &place);
    /// Not while the project runs, nor when it was made for another edition of the program.
    bool mayChange() const;

    void AddSheet();
    void DeleteSheet();
    void StartSheetRename();
    void ApplySheetRename(const QTreeWidgetItem *node);
    void MoveSheetUp() { moveSheet(-1); }
    void MoveSheetDown() { moveSheet(1); }
    void moveSheet(int positions);

    void fill();
    QTreeWidgetItem *root() const { return TWPrj->topLevelItem(0); }
    /// Null for the node of the project.
    Sheet *sheetOf(const QTreeWidgetItem *node) const;
    void select(const Sheet *sheet);

    SheetWindows &m_sheets;
    Project *m_project = nullptr;
    QTreeWidget *TWPrj;
    QMenu *mnuFogli;
};
