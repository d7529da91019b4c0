#pragma once

#include <QDialog>

class QTreeWidget;
class QTreeWidgetItem;
class ToolbarControl;

/// Shows and hides the toolbars and their buttons.
class CustomizeDialog : public QDialog
{
    Q_OBJECT

public:
    CustomizeDialog(ToolbarControl &control, QWidget *parent);

private:
    void fillList();
    void apply(QTreeWidgetItem &item);
    void resetCurrent();

    ToolbarControl &control;
    QTreeWidget *list;
};
