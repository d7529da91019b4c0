#pragma once

#include "app/Commands.h"
#include "project/ObjectClipboard.h"

class MDIForm1;
class SheetDesign;
class SheetSelection;
class frmWork;

/// What the installer does with the objects that he has chosen, by menu, toolbar or key.
class EditCommands : public QObject
{
    Q_OBJECT

public:
    explicit EditCommands(MDIForm1 &window);

    QList<Commands::Row> rows();

private:
    QList<Commands::Row> arrangingRows();
    void stack(void (Sheet::*move)(const QList<SheetObject *> &));
    Selection copy();
    frmWork &enterSheet();
    bool CopySelection();
    Selection CutSelection();
    void PasteClipboard();
    Selection DeleteSelection();
    void removeSelection(int text);
    void showLayers();

    MDIForm1 &m_window;
    SheetDesign &m_design;
    SheetSelection &m_selection;
    ObjectClipboard m_clipboard; ///< It outlives each project.
};
