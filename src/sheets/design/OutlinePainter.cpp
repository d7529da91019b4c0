#include "sheets/design/OutlinePainter.h"

#include "toolkit/Units.h"

#include <QPainter>

namespace {
QPoint toPixels(const QPointF &twips)
{
    return {::toPixels(twips.x()), ::toPixels(twips.y())};
}

/// Hundreds of frames follow the mouse, and filled strips are much faster than wide pens.
void paintFrames(QPainter &painter, const QList<QRect> &boxes, int width)
{
    QList<QRect> strips;
    strips.reserve(4 * boxes.size());
    for (const QRect &box : boxes) {
        const QRect outer = box.adjusted(-width / 2, -width / 2, width / 2 + 1, width / 2 + 1);
        strips.append({outer.x(), outer.y(), outer.width(), width});
        strips.append({outer.x(), outer.bottom() + 1 - width, outer.width(), width});
        strips.append({outer.x(), outer.y(), width, outer.height()});
        strips.append({outer.right() + 1 - width, outer.y(), width, outer.height()});
    }
    painter.drawRects(strips);
}

void paint(QPainter &painter, const QList<QLine> &lines, const QList<QRect> &boxes, int width)
{
    for (const auto &[colour, rim] : {std::pair(Qt::white, 2), {Qt::red, 0}}) {
        painter.setPen(Qt::NoPen);
        painter.setBrush(colour);
        paintFrames(painter, boxes, width + rim);
        painter.setPen(QPen(colour, width + rim));
        painter.drawLines(lines);
    }
    painter.setBrush(Qt::NoBrush);
}

QRect handleAround(const QPointF &twips)
{
    const QRect handle(0, 0, OutlinePainter::HandleSide, OutlinePainter::HandleSide);
    return handle.translated(toPixels(twips) - handle.center());
}
} // namespace

void OutlinePainter::paint(QPainter &painter, const QList<Outline> &outlines, const QPointF &way)
{
    QList<QLine> lines;
    QList<QRect> boxes;
    const auto flush = [&](int width) {
        ::paint(painter, std::exchange(lines, {}), std::exchange(boxes, {}), width);
    };
    for (qsizetype i = outlines.size(); i-- > 0;) {
        if (i == 0)
            flush(1);
        const Outline &outline = outlines[i];
        if (outline.isLine)
            lines.append({toPixels(outline.begin + way), toPixels(outline.end + way)});
        else
            boxes.append(::toPixels(outline.bounds().translated(way)).adjusted(-1, -1, 0, 0));
    }
    flush(outlines.size() > 1 ? 3 : 1);
}

void OutlinePainter::paintHandles(QPainter &painter, const Outline &outline)
{
    painter.setPen(QColor(255, 255, 255, 200));
    painter.setBrush(Qt::red);
    for (const QPointF &place : outline.handles())
        painter.drawRect(handleAround(place).adjusted(0, 0, -1, -1));
    painter.setBrush(Qt::NoBrush);
}

void OutlinePainter::paintBand(QPainter &painter, const QRectF &twips)
{
    ::paint(painter, {}, {::toPixels(twips)}, 1);
}

int OutlinePainter::handleAt(const Outline &outline, const QPoint &place)
{
    const QList<QPointF> handles = outline.handles();
    const auto found = std::find_if(handles.rbegin(), handles.rend(),
        [&](const QPointF &handle) { return handleAround(handle).contains(place); });
    return int(handles.rend() - found) - 1;
}
