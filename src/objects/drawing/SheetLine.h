#pragma once

#include "objects/drawing/Drawing.h"

/// A line on a sheet. Its ends are stored; its place and size are the box of them.
class SheetLine : public Drawing
{
    Q_OBJECT
    Q_PROPERTY(double X1 READ X1 WRITE setX1 NOTIFY edited)
    Q_PROPERTY(double Y1 READ Y1 WRITE setY1 NOTIFY edited)
    Q_PROPERTY(double X2 READ X2 WRITE setX2 NOTIFY edited)
    Q_PROPERTY(double Y2 READ Y2 WRITE setY2 NOTIFY edited)
    Q_PROPERTY(int BorderColor MEMBER BorderColor NOTIFY edited)
    Q_PROPERTY(int BorderWidth READ BorderWidth WRITE setBorderWidth NOTIFY edited)
    Q_PROPERTY(int BorderStyle MEMBER BorderStyle NOTIFY edited)

public:
    using Drawing::Drawing;
    static DocumentRows documentRows();
    static const PropertyRows &propertyRows();

    int BorderColor = 0;
    int BorderStyle = 1;

    double X1() const { return m_begin.x(); }
    double Y1() const { return m_begin.y(); }
    double X2() const { return m_end.x(); }
    double Y2() const { return m_end.y(); }
    void setX1(double x) { setEnds({x, Y1()}, m_end); }
    void setY1(double y) { setEnds({X1(), y}, m_end); }
    void setX2(double x) { setEnds(m_begin, {x, Y2()}); }
    void setY2(double y) { setEnds(m_begin, {X2(), y}); }
    void setEnds(const QPointF &begin, const QPointF &end);

    QRectF bounds() const override { return QRectF(m_begin, m_end).normalized(); }
    void moveTo(const QPointF &corner) override;
    /// Moves the ends on the right and at the bottom.
    void setSize(const QSizeF &size) override;

    int BorderWidth() const { return m_width; } ///< In pixels.
    void setBorderWidth(int width);

private:
    QPointF m_begin;
    QPointF m_end;
    int m_width = 1;
};
