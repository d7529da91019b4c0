#pragma once

#include "objects/StatePictureView.h"

class Sonda;

/// A temperature probe, with the temperature and the speed of its fan on the picture.
class ProbeView : public StatePictureView
{
    Q_OBJECT

public:
    explicit ProbeView(Sonda *probe, QWidget *parent = nullptr);

protected:
    void paintMore(QPainter &painter) override;

private:
    const Sonda *m_probe;
};
