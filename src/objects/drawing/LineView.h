#pragma once

#include "objects/ObjectView.h"

class SheetLine;

/// A line. The mouse goes through it; the sheet finds lines itself.
class LineView : public ObjectView
{
    Q_OBJECT

public:
    LineView(SheetLine *object, QWidget *parent);

protected:
    QRectF area() const override;
    void paintEvent(QPaintEvent *event) override;

private:
    const SheetLine &m_line;
};
