#include "objects/drawing/SheetLine.h"

#include "objects/PropertyRow.h"

DocumentRows SheetLine::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "Linea", Form::Constant},
        {"index", "Index", Form::Number},
        {"bordercolor", "BorderColor", Form::Number},
        {"borderwidth", "BorderWidth", Form::Number},
        {"x1", "X1", Form::Decimal},
        {"x2", "X2", Form::Decimal},
        {"y1", "Y1", Form::Decimal},
        {"y2", "Y2", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"layer", "WhatsThisHelpID", Form::Decimal},
    };
    return rows;
}

const PropertyRows &SheetLine::propertyRows()
{
    static const PropertyRows rows{
        .coordinates =
            {
                {547, "Y2", Edit::LineEnd{Qt::Vertical}},
                {548, "Y1", Edit::LineEnd{Qt::Vertical}},
                {549, "X2", Edit::LineEnd{Qt::Horizontal}},
                {550, "X1", Edit::LineEnd{Qt::Horizontal}},
            },
        .appearance =
            Rows::List{
                {551, "BorderWidth", Edit::Number{1, 20}},
                {552, "BorderColor", Edit::Colour()},
            },
    };
    return rows;
}

void SheetLine::setEnds(const QPointF &begin, const QPointF &end)
{
    if (begin == m_begin && end == m_end)
        return;
    m_begin = begin;
    m_end = end;
    emit edited();
}

void SheetLine::setBorderWidth(int width)
{
    width = std::clamp(width, 0, 1000);
    if (width == m_width)
        return;
    m_width = width;
    emit edited();
}

void SheetLine::moveTo(const QPointF &corner)
{
    const QPointF way = corner - bounds().topLeft();
    setEnds(m_begin + way, m_end + way);
}

void SheetLine::setSize(const QSizeF &size)
{
    QPointF begin = m_begin;
    QPointF end = m_end;
    (begin.x() > end.x() ? begin : end).setX(Left() + size.width());
    (begin.y() > end.y() ? begin : end).setY(Top() + size.height());
    setEnds(begin, end);
}
