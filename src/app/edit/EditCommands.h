#pragma once

#include "app/Commands.h"

class MDIForm1;
class Sheet;
class SheetObject;
class SheetSelection;

/// What the installer does with the objects that he has chosen, by menu, toolbar or key.
class EditCommands : public QObject
{
    Q_OBJECT

public:
    explicit EditCommands(MDIForm1 &window);

    QList<Commands::Row> rows();

private:
    QList<Commands::Row> arrangingRows();
    Selection stack(void (Sheet::*move)(const QList<SheetObject *> &));
    Selection DeleteSelection();
    Selection showLayers();

    MDIForm1 &m_window;
    SheetSelection &m_selection;
};
