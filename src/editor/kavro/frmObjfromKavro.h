#pragma once

#include "editor/kavro/KavroObjects.h"

#include <QDialog>

#include <map>

class Project;
class QCheckBox;
class QComboBox;
class QTreeWidget;
class SheetWindows;

/// Lets the installer choose which devices of the older software come onto which sheet.
class frmObjfromKavro : public QDialog
{
    Q_OBJECT

public:
    frmObjfromKavro(const QList<KavroDevice> &devices, const Project &project, SheetWindows &sheets,
        QWidget *owner = nullptr);

private:
    void tickAll(bool on);
    bool isAnyTicked() const;
    void import();

    QList<KavroDevice> m_devices;
    const Project &m_project;
    SheetWindows &m_sheets;
    std::map<const Sheet *, KavroObjects> m_objects; ///< What has come so far.
    QTreeWidget *lw1;
    QCheckBox *chkALL;
    QComboBox *cmbFogli;
};
