#include "Scale.h"

#include "objects/PictureSource.h"
#include "objects/SheetObject.h"
#include "objects/StatePicture.h"
#include "toolkit/Members.h"
#include "toolkit/Units.h"

using namespace Qt::StringLiterals;

Scale::Scale(const QSize &sheet)
    : m_x(double(sheet.width()) / drawn.width()), m_y(double(sheet.height()) / drawn.height()),
      // A desktop's panel takes some room, but mustn't make the pictures smaller.
      m_thirds(std::max(2, int(3 * std::min(m_x, m_y) + 0.24)))
{
}

QPoint Scale::place(const QPointF &drawn) const
{
    return QPointF(drawn.x() * m_x, drawn.y() * m_y).toPoint();
}

QRect Scale::place(const QRectF &drawn) const
{
    return {place(drawn.topLeft()), place(drawn.bottomRight()) - QPoint(1, 1)};
}

double Scale::setPictureSize(SheetObject &device) const
{
    LetProp(&device, u"TipoIMM", StatePicture::Medium);
    const int width = toPixels(device.Width());
    // Small, medium and large pictures are two, three and four thirds as large as medium ones.
    constexpr int large = 4;
    LetProp(&device, u"TipoIMM", std::min(m_thirds, large) - 1);
    if (m_thirds > large) {
        const double growth = double(m_thirds) / large;
        const auto &picture = dynamic_cast<const PictureSource &>(device);
        const double height = picture.pictureArea().height() * growth;
        const QSizeF size = device.bounds().size() * growth;
        LetProp(&device, u"TipoIMM", StatePicture::Free);
        device.setSize(size);
        // The bar below a lamp doesn't grow.
        device.setHeight(size.height() + height - picture.pictureArea().height());
    }
    return width;
}
