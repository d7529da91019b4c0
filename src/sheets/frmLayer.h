#pragma once

#include <QDialog>

class Layers;
class QTreeWidget;

/// Shows and hides the layers of a project.
class frmLayer : public QDialog
{
    Q_OBJECT

public:
    explicit frmLayer(Layers &layers, QWidget *owner = nullptr);

private:
    void ApplyLayerChecks();

    Layers &m_layers;
    QTreeWidget *LWLayer;
};
