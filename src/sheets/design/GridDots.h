#pragma once

#include "common/ProgramSettings.h"

#include <QWidget>

/// Dots at every second step of the grid, above the background picture and below the objects.
class GridDots : public QWidget
{
    Q_OBJECT

public:
    using QWidget::QWidget;

    static bool isDot(const QPoint &place)
    {
        return place.x() % distance() == 0 && place.y() % distance() == 0;
    }

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    static int distance() { return 2 * ProgramSettings::GridWidth; }
};
