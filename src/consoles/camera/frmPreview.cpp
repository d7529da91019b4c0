#include "consoles/camera/frmPreview.h"

#include <QLabel>
#include <QScreen>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

frmPreview::frmPreview(const QPixmap &picture, QWidget *owner)
    : QDialog(owner, Qt::Dialog | Qt::FramelessWindowHint)
{
    setObjectName(u"frmPreview"_s);
    auto *const pctImg = new QLabel;
    pctImg->setObjectName(u"pctImg"_s);
    const QSize room = screen()->availableSize();
    const bool isTooLarge = picture.width() > room.width() || picture.height() > room.height();
    pctImg->setPixmap(
        isTooLarge ? picture.scaled(room, Qt::KeepAspectRatio, Qt::SmoothTransformation) : picture);
    auto *const layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSizeConstraint(QLayout::SetFixedSize);
    layout->addWidget(pctImg);
}

void frmPreview::mousePressEvent(QMouseEvent *)
{
    accept();
}

void frmPreview::keyPressEvent(QKeyEvent *)
{
    accept();
}
