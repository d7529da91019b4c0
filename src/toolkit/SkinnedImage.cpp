#include "toolkit/SkinnedImage.h"

#include <QPainter>
#include <QStyle>

void SkinnedImage::setPicture(const QPixmap &picture)
{
    m_picture = picture;
    // Nothing behind it needs painting, which counts for live pictures.
    setAttribute(Qt::WA_OpaquePaintEvent, !picture.hasAlphaChannel() && pictureArea() == rect());
    update();
}

QRect SkinnedImage::pictureArea() const
{
    QSize size = m_picture.deviceIndependentSize().toSize();
    if (size.width() > width() || size.height() > height())
        size.scale(this->size(), Qt::KeepAspectRatio);
    return QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, size, rect());
}

void SkinnedImage::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawPixmap(pictureArea(), m_picture);
}
