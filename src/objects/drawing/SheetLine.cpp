#include "objects/drawing/SheetLine.h"

#include "toolkit/Units.h"

SheetLine::SheetLine(QObject *parent) : Drawing(parent)
{
    fit();
}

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

void SheetLine::setEnds(const QPointF &begin, const QPointF &end)
{
    if (begin == m_begin && end == m_end)
        return;
    m_begin = begin;
    m_end = end;
    fit();
    emit edited();
}

void SheetLine::setBorderWidth(int width)
{
    width = std::clamp(width, 0, 1000);
    if (width == m_width)
        return;
    m_width = width;
    fit();
    emit edited();
}

QSizeF SheetLine::allowedSize(const QSizeF &) const
{
    const double margin = 2 * toTwips(m_width);
    return {std::abs(X2() - X1()) + margin, std::abs(Y2() - Y1()) + margin};
}

void SheetLine::fit()
{
    Left = std::min(X1(), X2()) - toTwips(m_width);
    Top = std::min(Y1(), Y2()) - toTwips(m_width);
    refit();
}
