#pragma once

#include "objects/ObjectView.h"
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

private:
    QPixmap load(const ShownPicture &picture) const;

    const PictureSource *m_source;
};

/// A place in twips as pixels of a view.
QRect toPixels(const QRectF &twips);
