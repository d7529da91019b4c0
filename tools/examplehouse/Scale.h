#pragma once

#include <QRect>

class SheetObject;

/// How the house fills a sheet of another size than its plans are drawn for. All places stretch
/// with the plans. Texts and pictures of devices grow alike, by thirds, since most pictures are
/// sharp only so.
class Scale
{
public:
    static constexpr QSize drawn{1280, 620};

    explicit Scale(const QSize &sheet);

    QPoint place(const QPointF &drawn) const;
    QRect place(const QRectF &drawn) const;
    double size(double drawn) const { return drawn * m_thirds / 3; }
    /// Gives a device the size of its picture, and tells how wide that is in the plan.
    double setPictureSize(SheetObject &device) const;

private:
    double m_x;
    double m_y;
    int m_thirds;
};
