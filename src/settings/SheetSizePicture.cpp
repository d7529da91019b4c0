#include "settings/SheetSizePicture.h"

#include "toolkit/TextShade.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {
constexpr QRect windowArea(2, 2, 240, 160);
constexpr int TitleHeight = 10;
constexpr int BannerHeight = 26;
constexpr int Arrow = 4;

/// A line with an arrow at both ends.
void drawWay(QPainter &painter, const QPoint &begin, const QPoint &end)
{
    const bool isAcross = begin.y() == end.y();
    const QPoint along = isAcross ? QPoint(Arrow, 0) : QPoint(0, Arrow);
    const QPoint aside = isAcross ? QPoint(0, Arrow) : QPoint(Arrow, 0);
    painter.drawLine(begin, end);
    for (const QPoint &side : {aside, -aside}) {
        painter.drawLine(begin, begin + along + side);
        painter.drawLine(end, end - along + side);
    }
}
} // namespace

SheetSizePicture::SheetSizePicture()
{
    const int text = fontMetrics().horizontalAdvance(u"00000"_s);
    setFixedSize(windowArea.right() + 3 * Arrow + text,
        windowArea.bottom() + 3 * Arrow + fontMetrics().height());
}

void SheetSizePicture::show(const QSize &sheet, const QSize &window)
{
    m_sheet = sheet;
    m_window = window;
    update();
}

void SheetSizePicture::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    const QRect inside = windowArea.adjusted(0, TitleHeight, 0, 0);
    const QRect banner(inside.topLeft(), QSize(inside.width(), BannerHeight));
    const QRect sheet(banner.bottomLeft(), inside.bottomRight());
    painter.setPen(palette().color(QPalette::Text));
    painter.fillRect(windowArea, palette().highlight());
    painter.fillRect(inside, palette().base());
    painter.fillRect(banner, textShade(palette(), 0.25F));
    painter.drawRect(windowArea);
    painter.drawText(banner, Qt::AlignCenter, u"BANNER"_s);

    const int line = fontMetrics().height();
    const QPoint centre = sheet.center();
    drawWay(painter, {sheet.left() + Arrow, sheet.bottom() - Arrow - line},
        {sheet.right() - Arrow, sheet.bottom() - Arrow - line});
    painter.drawText(QRect(sheet.left(), sheet.bottom() - line, sheet.width(), line),
        Qt::AlignCenter, QString::number(m_sheet.width()));
    drawWay(painter, {centre.x(), sheet.top() + Arrow},
        {centre.x(), sheet.bottom() - 3 * Arrow - line});
    painter.drawText(
        QRect(centre.x() + 2 * Arrow, sheet.top(), sheet.width() / 2, sheet.height() - line),
        Qt::AlignLeft | Qt::AlignVCenter, QString::number(m_sheet.height()));

    const int right = windowArea.right() + 2 * Arrow;
    const int below = windowArea.bottom() + 2 * Arrow;
    drawWay(painter, {windowArea.left(), below}, {windowArea.right(), below});
    painter.drawText(QRect(windowArea.left(), below + Arrow / 2, windowArea.width(), line),
        Qt::AlignCenter, QString::number(m_window.width()));
    drawWay(painter, {right, windowArea.top()}, {right, windowArea.bottom()});
    painter.drawText(
        QRect(right + Arrow, windowArea.top(), width() - right - Arrow, windowArea.height()),
        Qt::AlignVCenter | Qt::AlignLeft, QString::number(m_window.height()));
}
