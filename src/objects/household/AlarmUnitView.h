#pragma once

#include "objects/StatePictureView.h"

class CentraleAILNK;

/// The picture of a burglar alarm with the icon that flashes while something is wrong.
class AlarmUnitView : public StatePictureView
{
    Q_OBJECT

public:
    AlarmUnitView(CentraleAILNK *unit, QWidget *parent);

protected:
    void paintMore(QPainter &painter) override;

private:
    const CentraleAILNK *m_unit;
};
