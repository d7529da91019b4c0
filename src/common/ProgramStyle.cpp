#include "common/ProgramStyle.h"

#include "common/Program.h"
#include "common/ToolIcon.h"

#include <QStyleOptionButton>
#include <QWidget>

using namespace Qt::StringLiterals;

namespace {
constexpr int Finger = 40;

bool isForFingers(const QWidget *widget)
{
    return widget && widget->window()->windowType() == Qt::Dialog && !Program::mode().isDesign();
}
} // namespace

void ProgramStyle::polish(QPalette &colours)
{
    QProxyStyle::polish(colours);
    // What Qt 6.8 takes from GTK has no shades to draw lines and edges with.
    if (colours.mid() == colours.midlight())
        colours = standardPalette();
}

QSize ProgramStyle::sizeFromContents(ContentsType type, const QStyleOption *option,
    const QSize &contents, const QWidget *widget) const
{
    const QSize size = QProxyStyle::sizeFromContents(type, option, contents, widget);
    const bool isButton = type == CT_PushButton || type == CT_ToolButton;
    return isButton && isForFingers(widget) ? size.expandedTo({Finger, Finger}) : size;
}

int ProgramStyle::pixelMetric(
    PixelMetric metric, const QStyleOption *option, const QWidget *widget) const
{
    // What a tool bar has no room for opens from there.
    return metric == PM_ToolBarExtensionExtent && isForFingers(widget)
        ? Finger
        : QProxyStyle::pixelMetric(metric, option, widget);
}

void ProgramStyle::drawPrimitive(PrimitiveElement element, const QStyleOption *option,
    QPainter *painter, const QWidget *widget) const
{
    const auto *const box = qstyleoption_cast<const QStyleOptionButton *>(option);
    if (!box || (element != PE_IndicatorCheckBox && element != PE_IndicatorRadioButton))
        return QProxyStyle::drawPrimitive(element, option, painter, widget);
    // Qt 6.4 draws the rim in a darker shade of the window's colour, which suits only a light one.
    QStyleOptionButton seen = *box;
    seen.palette.setColor(QPalette::Window,
        std::ranges::max(
            {box->palette.color(QPalette::Window), box->palette.color(QPalette::WindowText)}, {},
            &QColor::lightness));
    QProxyStyle::drawPrimitive(element, &seen, painter, widget);
}

QIcon ProgramStyle::standardIcon(
    StandardPixmap icon, const QStyleOption *option, const QWidget *widget) const
{
    switch (icon) {
    case SP_ToolBarHorizontalExtensionButton:
        return toolIcon(u"moreRight"_s);
    case SP_ToolBarVerticalExtensionButton:
        return toolIcon(u"moreBelow"_s);
    case SP_TitleBarNormalButton:
        return toolIcon(u"paneLoose"_s);
    case SP_TitleBarCloseButton:
        return toolIcon(u"paneClose"_s);
    default:
        return QProxyStyle::standardIcon(icon, option, widget);
    }
}
