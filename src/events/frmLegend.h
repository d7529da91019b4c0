#pragma once

#include <QDialog>

/// Explains the pictures and colours of the event window.
class frmLegend : public QDialog
{
    Q_OBJECT

public:
    /// Homes have no operators who treat an alarm.
    frmLegend(bool hasOperators, QWidget *owner);
};
