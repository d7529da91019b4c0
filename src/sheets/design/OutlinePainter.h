#pragma once

#include "project/Outline.h"

class QPainter;

/// The marks of design mode, in pixels of a sheet: red on a light rim, to be seen on any floor
/// plan.
namespace OutlinePainter {
constexpr int HandleSide = 10;

/// One pixel outside the objects, moved by a way in twips. The first one stands out.
void paint(QPainter &painter, const QList<Outline> &outlines, const QPointF &way = {});
void paintHandles(QPainter &painter, const Outline &outline);
void paintBand(QPainter &painter, const QRectF &twips);
/// The handle at a place in pixels, or -1.
int handleAt(const Outline &outline, const QPoint &place);
}
