#pragma once

#include "common/Program.h"

#include <QProxyStyle>
#include <QWidget>

/// In a run the buttons of dialogs are as large as a finger needs. The style of the application.
class FingerStyle : public QProxyStyle
{
public:
    QSize sizeFromContents(ContentsType type, const QStyleOption *option, const QSize &contents,
        const QWidget *widget) const override
    {
        const QSize size = QProxyStyle::sizeFromContents(type, option, contents, widget);
        const bool isButton = type == CT_PushButton || type == CT_ToolButton;
        return isButton && isForFingers(widget) ? size.expandedTo({Finger, Finger}) : size;
    }

    int pixelMetric(
        PixelMetric metric, const QStyleOption *option, const QWidget *widget) const override
    {
        // What a tool bar has no room for opens from there.
        return metric == PM_ToolBarExtensionExtent && isForFingers(widget)
            ? Finger
            : QProxyStyle::pixelMetric(metric, option, widget);
    }

private:
    static constexpr int Finger = 40;

    static bool isForFingers(const QWidget *widget)
    {
        return widget && widget->window()->windowType() == Qt::Dialog
            && !Program::mode().isDesign();
    }
};
