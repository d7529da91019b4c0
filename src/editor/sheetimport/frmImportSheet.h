#pragma once

#include "editor/sheetimport/SheetImport.h"

#include <QDialog>

class SheetTree;

/// Brings sheets of other projects into the open one. They are dragged to their places among its
/// own sheets; Confirm copies them.
class frmImportSheet : public QDialog
{
    Q_OBJECT

public:
    /// Gives a project that the user chooses, or none. What is wrong with it he knows by then.
    using Loader = std::function<std::unique_ptr<Project>()>;

    frmImportSheet(Project &project, const Loader &load, QWidget *owner = nullptr);

private:
    void followTrees();
    void fill();
    void loadProject();
    void insert(int sheet, int position);
    void remove(int sheet);
    void rename(int sheet, const QString &name);
    void confirm();

    SheetImport m_import;
    Loader m_load;
    std::shared_ptr<Project> m_loaded;
    SheetTree *TWPrj;
    SheetTree *TWPrjImport;
};
