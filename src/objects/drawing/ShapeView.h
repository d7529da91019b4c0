#pragma once

#include "objects/ObjectView.h"

class SheetShape;

/// A coloured rectangle.
class ShapeView : public ObjectView
{
    Q_OBJECT

public:
    ShapeView(SheetShape *object, QWidget *parent);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    const SheetShape &m_shape;
};
