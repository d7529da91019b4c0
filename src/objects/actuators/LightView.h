#pragma once

#include "objects/StatePictureView.h"

class AttLuciQBL30;

/// A light, with a bar for the level of a dimmer and a marker on a lamp that works
/// in spite of a fault.
class LightView : public StatePictureView
{
    Q_OBJECT

public:
    explicit LightView(AttLuciQBL30 *light, QWidget *parent = nullptr);

protected:
    void paintMore(QPainter &painter) override;
    QString toolTipAt(const QPoint &place) const override;

private:
    QRect levelBar() const;

    const AttLuciQBL30 *m_light;
};
