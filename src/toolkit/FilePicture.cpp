#include "toolkit/FilePicture.h"

#include "toolkit/PictureFile.h"

#include <QPainter>
#include <QWidget>

bool FilePicture::set(const QString &path, bool isStretched)
{
    if (m_path == path && m_isStretched == isStretched)
        return false;
    m_path = path;
    m_isStretched = isStretched;
    m_size = {};
    return true;
}

void FilePicture::paint(QPainter &painter, const QWidget &widget)
{
    // Rounded up on a screen at 125 %, a line could get lost again.
    const double ratio = widget.devicePixelRatio();
    const QSize size(int(widget.width() * ratio), int(widget.height() * ratio));
    if (m_size != size) {
        // Of a photograph in its own size the widget has room for a corner.
        m_picture =
            m_isStretched ? ReadPicture(m_path, size) : ReadPicture(m_path).copy(widget.rect());
        m_size = size;
    }
    // One that has its place's own size would only lose its sharpness.
    painter.setRenderHint(QPainter::SmoothPixmapTransform, m_picture.size() != size);
    painter.drawPixmap(m_isStretched ? widget.rect() : m_picture.rect(), m_picture);
}
