#include "sheets/SheetBackground.h"

#include <QPainter>

SheetBackground::SheetBackground(QWidget *parent) : QWidget(parent)
{
    setAttribute(Qt::WA_TransparentForMouseEvents);
}

void SheetBackground::setPicture(const QString &path, bool isStretched)
{
    if (m_picture.set(path, isStretched))
        update();
}

void SheetBackground::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    m_picture.paint(painter, *this);
}
