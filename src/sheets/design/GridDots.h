#pragma once

#include <QWidget>

/// Dots at every second step of the grid, above the background picture and below the objects.
class GridDots : public QWidget
{
    Q_OBJECT

public:
    using QWidget::QWidget;

protected:
    void paintEvent(QPaintEvent *event) override;
};
