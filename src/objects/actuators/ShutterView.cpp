/*
 * Adds the stop button to the shutter's state picture; place and picture come from the shutter,
 * and an empty rectangle paints nothing.
 */
#include "objects/actuators/ShutterView.h"

#include "objects/actuators/MovimentatoreQBL30.h"

ShutterView::ShutterView(MovimentatoreQBL30 *shutter, QWidget *parent)
    : StatePictureView(shutter, parent), m_shutter(shutter)
{
}

void ShutterView::paintMore(QPainter &painter)
{
    const QRectF button = m_shutter->stopButton();
    if (!button.isEmpty())
        paintPicture(painter, m_shutter->stopPicture(), button);
}
