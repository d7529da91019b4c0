#pragma once

#include "objects/StatePictureView.h"

class LMZone;

/// A lighting zone: its name, and in the corner how its lights are run.
class LMZoneView : public StatePictureView
{
    Q_OBJECT

public:
    explicit LMZoneView(LMZone *zone, QWidget *parent = nullptr);

protected:
    void paintMore(QPainter &painter) override;

private:
    const LMZone *m_zone;
};
