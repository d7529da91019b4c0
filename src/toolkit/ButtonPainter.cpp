#include "toolkit/ButtonPainter.h"

#include "toolkit/FittingFont.h"
#include "toolkit/MaskedPicture.h"

#include <QPainter>
#include <QStyle>
#include <QTextOption>

namespace {

constexpr int Margin = 6;
constexpr int LeastPicture = 8;
constexpr double LeastReadable = 7; ///< Points.
constexpr double LeastContrast = 2.5;

/// How a style makes a face out of its colour: percent of lightness at the top and at the bottom,
/// and of the border's.
struct FaceStyle
{
    int style;
    int top;
    int bottom;
    int border;
};

constexpr FaceStyle faceStyles[] = {
    {ButtonLook::Outlined, 100, 100, 82},
    {ButtonLook::Flat, 100, 100, 100},
    {ButtonLook::ThreeD, 108, 90, 68},
    {ButtonLook::Blurred, 112, 97, 85},
};

const FaceStyle &faceStyle(int style)
{
    const auto found = std::find_if(std::begin(faceStyles), std::end(faceStyles),
        [style](const FaceStyle &each) { return each.style == style; });
    return found == std::end(faceStyles) ? faceStyles[0] : *found;
}

QColor shaded(const QColor &colour, int percent)
{
    return percent >= 100 ? colour.lighter(percent) : colour.darker(10000 / percent);
}

double luminance(const QColor &colour)
{
    return 0.2126 * std::pow(colour.redF(), 2.2) + 0.7152 * std::pow(colour.greenF(), 2.2)
        + 0.0722 * std::pow(colour.blueF(), 2.2);
}

/// The stored colour, unless a text in it would vanish on this background.
QColor readable(const QColor &colour, const QColor &background)
{
    const auto [dark, light] = std::minmax({luminance(colour), luminance(background)});
    if ((light + 0.05) / (dark + 0.05) >= LeastContrast)
        return colour;
    return luminance(background) > 0.2 ? Qt::black : Qt::white;
}

Qt::Alignment alignment(int place)
{
    constexpr Qt::AlignmentFlag across[] = {Qt::AlignLeft, Qt::AlignHCenter, Qt::AlignRight};
    constexpr Qt::AlignmentFlag down[] = {Qt::AlignTop, Qt::AlignVCenter, Qt::AlignBottom};
    const int known = place >= 0 && place <= 8 ? place : 4;
    return across[known % 3] | down[known / 3];
}

/// What the edge leaves for picture and caption.
QRectF inside(const QRectF &button)
{
    const double margin = std::min<int>(Margin, std::min(button.width(), button.height()) / 8);
    return button.adjusted(margin, margin, -margin, -margin);
}

QTextOption captionOption(int place)
{
    QTextOption option(alignment(place));
    option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    return option;
}

/// Sets the font, smaller when the caption needs it: "Garage open" and "Garage close" mustn't both
/// end after the first word. A word is broken only in the smallest. False when even that is too
/// large.
bool setFittingFont(QPainter &painter, const QRectF &area, const QString &caption, QFont font)
{
    QTextOption wholeWords = captionOption(0);
    wholeWords.setWrapMode(QTextOption::WordWrap);
    const auto fits = [&](const QTextOption &option) {
        const QRectF needed = painter.boundingRect(area, caption, option);
        return needed.width() <= area.width() && needed.height() <= area.height();
    };
    const bool isWhole = FitFont(font, [&](const QFont &tried) {
        painter.setFont(tried);
        return fits(wholeWords);
    });
    return isWhole || fits(captionOption(0));
}

}

QPixmap ButtonPainter::pictureFor(const ButtonState &state) const
{
    const QPixmap &special = !state.enabled ? m_look.DisablePicture
        : state.pressed                     ? m_look.DownPicture
                                            : m_look.Picture;
    return maskedPicture(special.isNull() ? m_look.Picture : special, m_look.MaskColor);
}

QColor ButtonPainter::faceColour(const ButtonState &state) const
{
    if (state.pressed && m_look.Backdown >= 0)
        return toColour(m_look.Backdown);
    const QColor colour =
        toColour(state.hovered && state.enabled ? m_look.Backover : m_look.BackColor);
    return state.pressed ? shaded(colour, 84) : colour;
}

QSize ButtonPainter::preferredSize() const
{
    const QSize caption = QFontMetrics(m_look.Font).size(0, m_look.Caption);
    return caption.expandedTo(m_look.Picture.deviceIndependentSize().toSize())
        .grownBy({Margin, Margin, Margin, Margin});
}

double ButtonPainter::captionSize(const QSize &button) const
{
    QPixmap canvas(1, 1);
    QPainter painter(&canvas);
    paint(painter, QRect({}, button), {});
    return painter.font().pointSizeF();
}

void ButtonPainter::paint(QPainter &painter, const QRect &button, const ButtonState &state) const
{
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    paintFace(painter, QRectF(button).adjusted(1, 1, -1, -1), state);
    if (!state.enabled)
        painter.setOpacity(0.45);

    QRectF area = inside(button);
    const QPixmap picture = pictureFor(state);
    if (!picture.isNull()) {
        QSizeF size = picture.deviceIndependentSize();
        const bool fits = size.boundedTo(area.size()) == size;
        // Where the picture alone is the button, it needs no edge.
        QRectF room = m_look.ButtonStyle == ButtonLook::Form && !fits ? QRectF(button) : area;
        if (!m_look.Caption.isEmpty() && m_look.PicturePosition == m_look.CaptionAlign) {
            room.setBottom(area.bottom() - heightBelowPicture(painter, area));
            area.setTop(room.bottom());
        }
        if (size.width() > room.width() || size.height() > room.height())
            size.scale(room.size(), Qt::KeepAspectRatio);
        const QRect place = QStyle::alignedRect(
            Qt::LeftToRight, alignment(m_look.PicturePosition), size.toSize(), room.toRect());
        painter.drawPixmap(place, picture);
        area = besidePicture(painter, area, place);
    }
    paintCaption(painter, area, state);
}

/// Where both want the same place, the caption goes below the picture. It takes up to half of the
/// room, and more where it couldn't be read otherwise.
double ButtonPainter::heightBelowPicture(QPainter &painter, const QRectF &area) const
{
    const auto heightIn = [&](const QFont &font) {
        painter.setFont(font);
        return painter.boundingRect(area, m_look.Caption, captionOption(7)).height();
    };
    const double half = area.height() / 2;
    const double wished = heightIn(m_look.Font);
    if (wished <= half)
        return wished;
    QFont small = m_look.Font;
    small.setPointSizeF(std::min(LeastReadable, small.pointSizeF()));
    return std::max(half, std::min(heightIn(small), area.height() - LeastPicture));
}

/// A caption that would run into a picture at a side gets the rest of the button.
QRectF ButtonPainter::besidePicture(
    QPainter &painter, const QRectF &area, const QRectF &picture) const
{
    painter.setFont(m_look.Font);
    const QRectF caption =
        painter.boundingRect(area, m_look.Caption, captionOption(m_look.CaptionAlign));
    const int side = m_look.PicturePosition % 3;
    if (side == 1 || picture.width() > area.width() / 2 || !caption.intersects(picture))
        return area;
    return side == 0 ? area.adjusted(picture.right() + Margin - area.left(), 0, 0, 0)
                     : area.adjusted(0, 0, picture.left() - Margin - area.right(), 0);
}

void ButtonPainter::paintFace(QPainter &painter, const QRectF &face, const ButtonState &state) const
{
    const double radius = std::min(8.0, face.height() / 4);
    if (m_look.ButtonStyle != ButtonLook::Form) {
        const FaceStyle &style = faceStyle(m_look.ButtonStyle);
        const QColor colour = faceColour(state);
        QLinearGradient fill(face.topLeft(), face.bottomLeft());
        fill.setColorAt(0, shaded(colour, state.pressed ? style.bottom : style.top));
        fill.setColorAt(1, shaded(colour, state.pressed ? style.top : style.bottom));
        const QColor border =
            m_look.BorderColor >= 0 ? toColour(m_look.BorderColor) : shaded(colour, style.border);
        painter.setPen(QPen(border, 1.5));
        painter.setBrush(fill);
        painter.drawRoundedRect(face, radius, radius);
    }
    if (state.focused) {
        const int width = m_look.BorderColor >= 0 ? 3 : 2; // A clear edge would hide a thin line.
        painter.setPen(QPen(QColor(0x2F, 0x7F, 0xE0), width));
        painter.setBrush(Qt::NoBrush);
        painter.drawRoundedRect(face, radius, radius);
    }
}

void ButtonPainter::paintCaption(
    QPainter &painter, const QRectF &area, const ButtonState &state) const
{
    const bool hasFace = m_look.ButtonStyle != ButtonLook::Form;
    const QColor stored = toColour(m_look.ForeColor);
    const QColor colour = hasFace ? readable(stored, faceColour(state)) : stored;
    // Of a caption that is too long the beginning is shown.
    const bool fits = setFittingFont(painter, area, m_look.Caption, m_look.Font);
    const QTextOption option = captionOption(fits ? m_look.CaptionAlign : m_look.CaptionAlign % 3);
    const auto draw = [&](const QColor &ink, int offset) {
        painter.setPen(ink);
        painter.drawText(area.translated(offset, offset), m_look.Caption, option);
    };
    // A shine is lost on a white button, a shadow on a black one.
    const auto drawEdges = [&draw](const QColor &above, const QColor &below) {
        draw(above, -1);
        draw(below, 1);
    };
    const QColor shadow(0, 0, 0, 70);
    const QColor shine(255, 255, 255, 150);
    if (m_look.CaptionEffect == ButtonLook::Shaded)
        draw(shadow, 1);
    else if (m_look.CaptionEffect == ButtonLook::Raised)
        drawEdges(shine, shadow);
    else if (m_look.CaptionEffect == ButtonLook::Sunken)
        drawEdges(shadow, shine);
    draw(colour, 0);
}
