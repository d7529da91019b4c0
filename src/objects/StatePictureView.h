#pragma once

#include "objects/ObjectView.h"
#include "objects/PicturePart.h"
#include "objects/PictureSource.h"

/// Paints the picture of an object's state: the installer's own, else the skin's, else a plain
/// square in the colour of the state.
class StatePictureView : public ObjectView
{
    Q_OBJECT

public:
    template<typename Object>
    StatePictureView(Object *object, QWidget *parent) : StatePictureView(object, object, parent)
    {
    }

protected:
    StatePictureView(SheetObject *object, const PictureSource *source, QWidget *parent);

    void paintEvent(QPaintEvent *event) override;
    /// What stands on or beside the picture.
    virtual void paintMore(QPainter &) { }
    void paintPicture(QPainter &painter, const ShownPicture &picture, const QRectF &twips) const;
    /// A bar that is filled up to the level, 0 to 1; its place is in pixels.
    static void paintLevel(QPainter &painter, const QRect &place, double level);
    /// Writes a text at its place on the picture, smaller when it is too long for it.
    void paintText(QPainter &painter, const PicturePart &part, const QString &text) const;
    void paintMark(QPainter &painter, const PicturePart &part) const;

private:
    QPixmap load(const ShownPicture &picture, const QSize &size) const;

    const PictureSource *m_source;
};
