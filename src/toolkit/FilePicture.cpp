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
    m_isRead = false;
    return true;
}

void FilePicture::paint(QPainter &painter, const QWidget &widget)
{
    const QSize size = m_isStretched ? widget.size() * widget.devicePixelRatio() : QSize();
    if (!m_isRead || m_size != size) {
        m_picture = ReadPicture(m_path, size);
        m_size = size;
        m_isRead = true;
    }
    painter.drawPixmap(m_isStretched ? widget.rect() : m_picture.rect(), m_picture);
}
