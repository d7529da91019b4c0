#include "objects/drawing/PictureView.h"

#include "objects/drawing/SheetPicture.h"

#include <QPainter>

PictureView::PictureView(SheetPicture *object, QWidget *parent)
    : ObjectView(object, parent), m_picture(*object)
{
}

void PictureView::refresh()
{
    setCursor(m_picture.pointer());
    m_file.set(m_picture.Picture, m_picture.Stretch);
}

void PictureView::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    m_file.paint(painter, *this);
    if (m_picture.BorderStyle == 1)
        paintBorder(painter);
}
