#include "objects/StatePictureView.h"

#include "objects/SheetObject.h"
#include "skin/SkinReader.h"
#include "toolkit/MaskedPicture.h"
#include "toolkit/PictureFile.h"

#include <QPainter>
#include <QPixmapCache>

using namespace Qt::StringLiterals;

namespace {

QColor colourOf(Look look)
{
    switch (look) {
    case Look::Off:
        return Qt::gray;
    case Look::On:
        return Qt::green;
    case Look::Damaged:
        return QColor(255, 165, 0);
    default:
        return Qt::red;
    }
}

/// The file's picture for a place of so many pixels, with the colour cut out that stands for
/// transparent in old pictures. In its own size a photograph has no room in the cache.
QPixmap ownPicture(const QString &path, int maskColour, const QSize &size)
{
    const QString key =
        u"own/%1/%2/%3/%4"_s.arg(maskColour).arg(size.width()).arg(size.height()).arg(path);
    QPixmap picture;
    if (QPixmapCache::find(key, &picture))
        return picture;
    picture = ShrinkPicture(maskedPicture(ReadPicture(path), maskColour), size);
    QPixmapCache::insert(key, picture);
    return picture;
}

} // namespace

StatePictureView::StatePictureView(
    SheetObject *object, const PictureSource *source, QWidget *parent)
    : ObjectView(object, parent), m_source(source)
{
}

QPixmap StatePictureView::load(const ShownPicture &picture, const QSize &size) const
{
    QPixmap own;
    if (!picture.ownFile.isEmpty())
        own = ownPicture(
            picture.ownFile, object()->property("MaskColor").toInt(), size * devicePixelRatio());
    return own.isNull() ? LoadSkinPicture(picture.skinFile) : own;
}

void StatePictureView::paintPicture(
    QPainter &painter, const ShownPicture &picture, const QRectF &twips) const
{
    const QRect place = toPixels(twips);
    const QPixmap pixmap = load(picture, place.size());
    if (pixmap.isNull())
        painter.fillRect(place, colourOf(picture.look));
    else
        painter.drawPixmap(place, pixmap);
}

void StatePictureView::paintLevel(QPainter &painter, const QRect &place, double level)
{
    QRectF bar = QRectF(place).adjusted(0.5, 1.5, -0.5, -0.5);
    painter.setPen(QColor(0x5F6B7A));
    painter.setBrush(Qt::white);
    painter.drawRect(bar);
    bar.adjust(1, 1, -1, -1);
    bar.setWidth(bar.width() * level);
    painter.fillRect(bar, QColor(0xF2A900));
}

void StatePictureView::paintText(
    QPainter &painter, const PicturePart &part, const QString &text) const
{
    QFont font = toPixels(part.Font);
    const double textWidth = QFontMetricsF(font, this).horizontalAdvance(text);
    constexpr double margin = 2;
    if (const double room = width() - 2 * margin; textWidth > room && room > 0)
        font.setPixelSize(std::max(1, int(font.pixelSize() * room / textWidth)));
    QRectF place(0, 0, 2 * width(), 2 * height());
    place.moveCenter({width() * part.Left / 100, height() * part.Top / 100});
    painter.setFont(font);
    painter.setPen(toColour(part.ForeColor));
    painter.setLayoutDirection(Qt::LayoutDirectionAuto); // As it is written.
    painter.drawText(place, Qt::AlignCenter, text);
}

void StatePictureView::paintMark(QPainter &painter, const PicturePart &part) const
{
    const QRectF place(width() * part.Left / 100, height() * part.Top / 100,
        part.Width / TwipsPerPixel, part.Height / TwipsPerPixel);
    painter.fillRect(place, toColour(part.BackColor));
}

void StatePictureView::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    paintPicture(painter, m_source->shownPicture(), m_source->pictureArea());
    paintMore(painter);
}
