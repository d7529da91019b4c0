#pragma once

#include "objects/StatePictureView.h"

class Luxmetro;

/// A probe, with the measured light and a mark for somebody's presence on its picture.
class LuxView : public StatePictureView
{
    Q_OBJECT

public:
    explicit LuxView(Luxmetro *probe, QWidget *parent = nullptr);

protected:
    void paintMore(QPainter &painter) override;

private:
    const Luxmetro *m_probe;
};
