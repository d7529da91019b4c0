#include "objects/drawing/PictureView.h"

#include "objects/drawing/SheetPicture.h"
#include "toolkit/PictureFile.h"

#include <QPainter>

PictureView::PictureView(SheetPicture *object, QWidget *parent)
    : ObjectView(object, parent), m_picture(*object)
{
}

void PictureView::refresh()
{
    setCursor(m_picture.pointer());
    if (m_file == m_picture.Picture)
        return;
    m_file = m_picture.Picture;
    m_pixmap = ReadPicture(m_file);
}

void PictureView::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    if (m_picture.Stretch)
        painter.drawPixmap(rect(), m_pixmap);
    else
        painter.drawPixmap(0, 0, m_pixmap);
    if (m_picture.BorderStyle == 1)
        painter.drawRect(rect().adjusted(0, 0, -1, -1));
}
